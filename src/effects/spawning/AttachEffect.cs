using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>Hangs an object on another one.</summary>
public class AttachEffect : Effect
{
    public Expression? Target, To;

    /// <summary>The object takes over where the other one is, how it is turned and how large it is.</summary>
    public bool Snap;

    public bool SnapPosition, SnapRotation, SnapScale;

    public static new readonly StoredMembers<AttachEffect> Stored = new(Effect.Stored)
    {
        { "Snap", effect => ref effect.Snap },
        { "SnapPosition", effect => ref effect.SnapPosition },
        { "SnapRotation", effect => ref effect.SnapRotation },
        { "SnapScale", effect => ref effect.SnapScale },
        { "Target", effect => ref effect.Target },
        { "To", effect => ref effect.To },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        SceneObject? target = SceneObjects.Find(Target.EvaluateAs<object>(context)), to = SceneObjects.Find(To?.Evaluate(context));
        if (target is null || to is null) return;
        if (target.Get<ObjectTracker>() is { } tracker)
        {
            tracker.target = to;
            return;
        }
        Transform transform = target.Transform;
        transform.SetParent(to.Transform, keepWorld: true);
        if (Snap || SnapPosition) transform.LocalPosition = Vector3.Zero;
        if (Snap || SnapRotation) transform.LocalRotation = Quaternion.Identity;
        if (Snap || SnapScale) transform.LocalScale = Vector3.One;
    }
}

/// <summary>Takes an object off the one that it hangs on.</summary>
public class DetachEffect : Effect
{
    public Expression? Target;

    public static new readonly StoredMembers<DetachEffect> Stored = new(Effect.Stored)
    {
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (SceneObjects.FindOrGone(Target.EvaluateAs<object>(context), Target, context) is not { } target) return;
        if (target.Get<ObjectTracker>() is { } tracker) tracker.target = null;
        else target.Transform.SetParent(null, keepWorld: true);
    }
}

/// <summary>Finds what stands in the scene for a value of a script.</summary>
internal static class SceneObjects
{
    /// <summary>The body of a shown object, or the scene object that the value is or belongs to. Null for one that is gone.</summary>
    public static SceneObject? Find(object? value)
    {
        SceneObject? found = ScriptConvert.ConvertOrDefault<ScriptableUXObject>(value) is { } shown
            ? shown.GameObject
            : ScriptConvert.ConvertOrDefault<SceneObject>(value) ?? ScriptConvert.ConvertOrDefault<Transform>(value)?.SceneObject;
        return found is { IsAlive: true } ? found : null;
    }

    /// <summary>
    /// Finds what an effect takes off or away. What has gone before, as with the object that it hung on, is no mistake: it is null, like
    /// what an optional expression doesn't find.
    /// </summary>
    public static SceneObject? FindOrGone(object? value, Expression? target, IScriptInspectable? context)
    {
        // A copy that was given back belongs to its pool.
        if (Find(value) is { } found) return found.Get<PoolOnRemove>() is { Prefab: null } ? null : found;
        return target is OptionalExpression || value.HasGone() || target.NamesGone(context)
            ? null
            : throw new InvalidOperationException($"Unable to find target: {target}");
    }
}
