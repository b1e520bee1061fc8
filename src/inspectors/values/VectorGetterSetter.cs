/*
 * Binds a native vector to scripts through two delegates, with components that can be bound
 * singly. PartedGetterSetter looks a key up in the member table first, so "x" gives a bindable
 * float. What the table lacks, such as "magnitude", falls through to TryGet.
 */
using System;
using System.Numerics;
using CV.Core;

namespace CV.Praxel;

/// <summary>Keys other than those of its components are asked of the vector itself.</summary>
public abstract class VectorGetterSetter<T>(Func<T> get, Action<T> set, string? scope, bool strictSet)
    : PartedGetterSetter<T>(get, set, scope, strictSet)
{
    /// <summary>Components that were handed out before get it too.</summary>
    public override string? Scope
    {
        get => base.Scope;
        set
        {
            base.Scope = value;
            // Parts is empty until a component is asked for, and may hold nulls for those that
            // weren't; the type test skips them. Components made later take the scope from Part.
            foreach (object? part in Parts)
            {
                if (part is IScoped component) component.Scope = value;
            }
        }
    }

    /// <summary>
    /// Reads the vector now and answers from that, so the result doesn't follow later changes.
    /// </summary>
    protected override bool TryGet(object? key, out object? result) => Get().ScriptTryGet(key, out result);
}

public class Vector2GetterSetter(Func<Vector2> get, Action<Vector2> set, string? scope = null, bool strictSet = true)
    : VectorGetterSetter<Vector2>(get, set, scope, strictSet)
{
    private static readonly ScriptMembers<Vector2GetterSetter> _members = new ScriptMembers<Vector2GetterSetter>(CommonMembers)
        .Kept("x", it => it.Part(v => v.X, VectorExtensions.WithX))
        .Kept("y", it => it.Part(v => v.Y, VectorExtensions.WithY));

    protected override ScriptMembers Members => _members;
}

public class Vector3GetterSetter(Func<Vector3> get, Action<Vector3> set, string? scope = null, bool strictSet = true)
    : VectorGetterSetter<Vector3>(get, set, scope, strictSet)
{
    /// <summary>
    /// Writing z of (1, 2, 3) as 9 sets the whole vector to (1, 2, 9).
    /// </summary>
    private static readonly ScriptMembers<Vector3GetterSetter> _members = new ScriptMembers<Vector3GetterSetter>(CommonMembers)
        .Kept("x", it => it.Part(v => v.X, VectorExtensions.WithX))
        .Kept("y", it => it.Part(v => v.Y, VectorExtensions.WithY))
        .Kept("z", it => it.Part(v => v.Z, VectorExtensions.WithZ));

    protected override ScriptMembers Members => _members;
}
