using System;
using System.Collections.Generic;

namespace Stage.Tweens;

/// <summary>
/// All tweens that move one object: a component or material stands for itself, a scene object for all its components. Each method
/// says how many it reached. Parts of a sequence aren't among them.
/// </summary>
public readonly struct TweensOf(EngineObject? target)
{
    public int Play() => Each(tween => tween.Play());

    public int Pause() => Each(tween => tween.Pause());

    public int TogglePause() => Each(tween => tween.TogglePause());

    public int PlayForwards() => Each(tween => tween.PlayForwards());

    public int PlayBackwards() => Each(tween => tween.PlayBackwards());

    public int Flip() => Each(tween => tween.Flip());

    public int GoTo(float time, bool play = false) => Each(tween => tween.GoTo(time, play));

    public int Rewind(bool includeDelay = true) => Each(tween => tween.Rewind(includeDelay));

    public int RewindSmoothly() => Each(tween => tween.RewindSmoothly());

    public int Restart(bool includeDelay = true) => Each(tween => tween.Restart(includeDelay));

    public int Complete(bool withCalls = false) => Each(tween => tween.Complete(withCalls));

    public int Kill(bool complete = false) => Each(tween => tween.Kill(complete));

    private int Each(Action<Tween> order)
    {
        if (target is null || Engine.Running is not { } engine) return 0;
        List<Tween> found = engine.Tweens.Find(target);
        found.ForEach(order);
        return found.Count;
    }
}
