using System;
using System.Numerics;
using CV.Core;
using Source.Praxel.UX;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>Loads the templates of particle effects, and brings them on stage.</summary>
public static class FXManager
{
    private static SceneObject? _root_;

    /// <summary>The effects stand below it, where the scene has one.</summary>
    private static Transform? Root => (_root_ is { IsAlive: true } ? _root_ : _root_ = Stage.Engine.Current.Scenes.Find("Dungeon"))?.Transform;

    /// <param name="callback">Gets null where there is no such effect.</param>
    public static void GetFX(string? fxName, Action<SceneObject?> callback)
    {
        if (string.IsNullOrEmpty(fxName) || fxName == "null") callback(null);
        else EffectAssets.Load($"FX/{fxName}", fxName, callback);
    }

    /// <summary>Copies an effect to a place in the world.</summary>
    public static SceneObject SpawnFX(SceneObject template, Vector3 position)
    {
        SceneObject fx = template.Copy(template.Transform.Position + position, template.Transform.LocalRotation);
        if (Root is { } root) fx.Transform.SetParent(root);
        return fx;
    }

    /// <summary>Copies an effect to a part of an object; to the object itself where it has no such part. Null where there is no object.</summary>
    /// <param name="child">Whether the effect follows the part.</param>
    public static SceneObject? SpawnFX(SceneObject template, SceneObject? parent, string? attachPoint, bool child)
    {
        if (parent is not { IsAlive: true }) return null;
        SceneObject anchor = parent;
        if (!string.IsNullOrEmpty(attachPoint))
            anchor = parent.GetNamedChild(attachPoint) ?? parent.GetNamedChild($"Bone_{attachPoint.UCFirst()}") ?? parent;
        SceneObject fx = SpawnFX(template, anchor.Transform.Position);
        if (!child) return fx;
        fx.GetOrAddComponent<CVParticleSystem>().Follow = anchor;
        fx.SetLayers(parent.Layer);
        return fx;
    }

    /// <summary>Whether they begin anew, and whether they emit at all.</summary>
    public static void SetAllParticleSystemsLoopValue(SceneObject obj, bool loop)
    {
        foreach (ParticleSystem system in obj.DepthFirstPreTraversal<ParticleSystem>(includeInactive: true))
            (system.Loop, system.Emits) = (loop, loop);
    }
}

public static class EffectHelpers
{
    /// <inheritdoc cref="OnParticleSystemsDead(SceneObject, Action, bool)"/>
    public static void OnParticleSystemsDead(this ParticleSystem particleSystem, Action? onComplete, bool destroyOnComplete) =>
        particleSystem.SceneObject.OnParticleSystemsDead(onComplete, destroyOnComplete);

    /// <summary>Calls back when all particles of the object are gone.</summary>
    public static void OnParticleSystemsDead(this SceneObject particleSystem, Action? onComplete, bool destroyOnComplete) =>
        particleSystem.GetOrAddComponent<WaitUntilParticleSystemsDead>().Setup(onComplete, destroyOnComplete);
}
