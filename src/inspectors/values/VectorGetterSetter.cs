using System;
using System.Numerics;
using CV.Core;

namespace CV.Praxel;

/// <summary>Keys other than those of its components are asked of the vector itself.</summary>
public abstract class VectorGetterSetter<T>(Func<T> get_, Action<T> set_, string? scope_, bool strictSet_)
    : PartedGetterSetter<T>(get_, set_, scope_, strictSet_)
{
    /// <summary>Components that were handed out before get it too.</summary>
    public override string? Scope
    {
        get => base.Scope;
        set
        {
            base.Scope = value;
            foreach (object? part in Parts)
            {
                if (part is IScoped component) component.Scope = value;
            }
        }
    }

    protected override bool TryGet(object? key_, out object? result_) => Get().ScriptTryGet(key_, out result_);
}

public class Vector2GetterSetter(Func<Vector2> get_, Action<Vector2> set_, string? scope_ = null, bool strictSet_ = true)
    : VectorGetterSetter<Vector2>(get_, set_, scope_, strictSet_)
{
    private static readonly ScriptMembers<Vector2GetterSetter> _members = new ScriptMembers<Vector2GetterSetter>(CommonMembers)
        .Kept("x", it => it.Part(v => v.X, VectorExtensions.WithX))
        .Kept("y", it => it.Part(v => v.Y, VectorExtensions.WithY));

    protected override ScriptMembers Members => _members;
}

public class Vector3GetterSetter(Func<Vector3> get_, Action<Vector3> set_, string? scope_ = null, bool strictSet_ = true)
    : VectorGetterSetter<Vector3>(get_, set_, scope_, strictSet_)
{
    private static readonly ScriptMembers<Vector3GetterSetter> _members = new ScriptMembers<Vector3GetterSetter>(CommonMembers)
        .Kept("x", it => it.Part(v => v.X, VectorExtensions.WithX))
        .Kept("y", it => it.Part(v => v.Y, VectorExtensions.WithY))
        .Kept("z", it => it.Part(v => v.Z, VectorExtensions.WithZ));

    protected override ScriptMembers Members => _members;
}
