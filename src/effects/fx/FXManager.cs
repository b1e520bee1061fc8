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

    /// <param name="callback_">Gets null where there is no such effect.</param>
    public static void GetFX(string? fxName_, Action<SceneObject?> callback_)
    {
        if (string.IsNullOrEmpty(fxName_) || fxName_ == "null") callback_(null);
        else EffectAssets.Load($"FX/{fxName_}", fxName_, callback_);
    }

    /// <summary>Copies an effect to a place in the world.</summary>
    public static SceneObject SpawnFX(SceneObject template_, Vector3 position_)
    {
        SceneObject fx = template_.Copy(template_.Transform.Position + position_, template_.Transform.LocalRotation);
        if (Root is { } root) fx.Transform.SetParent(root);
        return fx;
    }

    /// <summary>Copies an effect to a part of an object; to the object itself where it has no such part. Null where there is no object.</summary>
    /// <param name="child_">Whether the effect follows the part.</param>
    public static SceneObject? SpawnFX(SceneObject template_, SceneObject? parent_, string? attachPoint_, bool child_)
    {
        if (parent_ is not { IsAlive: true }) return null;
        SceneObject anchor = parent_;
        if (!string.IsNullOrEmpty(attachPoint_))
            anchor = parent_.GetNamedChild(attachPoint_) ?? parent_.GetNamedChild($"Bone_{attachPoint_.UCFirst()}") ?? parent_;
        SceneObject fx = SpawnFX(template_, anchor.Transform.Position);
        if (!child_) return fx;
        fx.GetOrAddComponent<CVParticleSystem>().Follow = anchor;
        fx.SetLayers(parent_.Layer);
        return fx;
    }

    /// <summary>Whether they begin anew, and whether they emit at all.</summary>
    public static void SetAllParticleSystemsLoopValue(SceneObject obj_, bool loop_)
    {
        foreach (ParticleSystem system in obj_.DepthFirstPreTraversal<ParticleSystem>(includeInactive_: true))
            (system.Loop, system.Emits) = (loop_, loop_);
    }
}

public static class EffectHelpers
{
    /// <inheritdoc cref="OnParticleSystemsDead(SceneObject, Action, bool)"/>
    public static void OnParticleSystemsDead(this ParticleSystem particleSystem_, Action? onComplete_, bool destroyOnComplete_) =>
        particleSystem_.SceneObject.OnParticleSystemsDead(onComplete_, destroyOnComplete_);

    /// <summary>Calls back when all particles of the object are gone.</summary>
    public static void OnParticleSystemsDead(this SceneObject particleSystem_, Action? onComplete_, bool destroyOnComplete_) =>
        particleSystem_.GetOrAddComponent<WaitUntilParticleSystemsDead>().Setup(onComplete_, destroyOnComplete_);
}
