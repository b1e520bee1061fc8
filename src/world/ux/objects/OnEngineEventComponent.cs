using System;
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using CV.Core;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>Tells others what happens to its scene object: first the shown object that it belongs to, then callbacks.</summary>
public class OnEngineEventComponent : ScriptBehaviour, IEngineEventDispatcher, IResetOnPool
{
    private CallbackToken? _token;

    /// <summary>The player for the clips of the object, or of an object below it.</summary>
    private ClipPlayer? _animation;

    /// <summary>The shown object whose body this is.</summary>
    public ScriptableUXObject? Handler { get; set; }

    // These are told of what happens as long as the object isn't given back to a pool.
    public Action? OnStart { get; set; }
    public Action? OnUpdate { get; set; }
    public Action? OnLateUpdate { get; set; }
    public Action? OnDisable { get; set; }
    public Action? OnDestroy { get; set; }
    public Action? OnParticleSystemStopped { get; set; }

    /// <summary>Stays true in the object's later lives.</summary>
    public bool Started { get; private set; }

    /// <summary>Fires once, when the object is destroyed, even if it was never active.</summary>
    public CallbackToken Token
    {
        get
        {
            if (_token is null) SceneObject.Destroyed += (_token = new CallbackToken()).Invoke;
            return _token;
        }
    }

    /// <summary>Publishes an event of that name to the shown object. Clips and animators call it.</summary>
    public void RaiseEvent(string eventName) => Handler?.Manager.Publish(new NamedEvent(eventName), Handler);

    /// <summary>Calls back when the clip doesn't play any more.</summary>
    public void OnAnimationComplete(ClipState state_, Action callback_)
    {
        ArgumentNullException.ThrowIfNull(state_);
        ArgumentNullException.ThrowIfNull(callback_);
        if (_animation is not { IsAlive: true } animation) throw new InvalidOperationException("_animation == null");
        if (animation[state_.Name] != state_) throw new InvalidOperationException("_animation[state_.name] != state_");
        StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (animation.IsPlaying(state_.Name)) yield return null;
            callback_();
        }
    }

    // A template binds these in an EventTrigger, so that the shown object hears of fingers.
    public void Press() => Handler?.Press();

    public void Tap() => Handler?.Tap();

    public void Touch() => Handler?.Touch();

    public void Reset()
    {
        Handler = null;
        OnStart = OnUpdate = OnLateUpdate = OnDisable = OnDestroy = OnParticleSystemStopped = null;
    }

    protected override void WhenStarted()
    {
        Started = true;
        _animation = SceneObject.GetBelow<ClipPlayer>();
        if (Handler is not null) Guarded.Run(static handler => handler.Start(), Handler);
        Guarded.Raise(OnStart);
    }

    protected override void EachFrame()
    {
        if (Handler is not null) Guarded.Run(static handler => handler.Update(), Handler);
        Guarded.Raise(OnUpdate);
    }

    protected override void AfterFrame()
    {
        if (Handler is not null) Guarded.Run(static handler => handler.LateUpdate(), Handler);
        Guarded.Raise(OnLateUpdate);
    }

    protected override void WhenDisabled() => Guarded.Raise(OnDisable);

    protected override void WhenDestroyed() => Guarded.Raise(OnDestroy);

    protected override void WhenParticlesEnded() => Guarded.Raise(OnParticleSystemStopped);
}

/// <summary>The moments in the life of a scene object.</summary>
public interface IEngineEventDispatcher
{
    Action? OnStart { get; set; }

    Action? OnUpdate { get; set; }

    Action? OnLateUpdate { get; set; }

    Action? OnDisable { get; set; }

    Action? OnDestroy { get; set; }

    Action? OnParticleSystemStopped { get; set; }

    CallbackToken Token { get; }
}

public static class EngineEventDispatcherExtensions
{
    /// <summary>The object's dispatcher of events, added where it has none.</summary>
    [return: NotNullIfNotNull(nameof(sceneObject))]
    public static OnEngineEventComponent? GetEventDispatcher(this SceneObject? sceneObject) =>
        sceneObject?.Get<OnEngineEventComponent>() ?? sceneObject?.Add<OnEngineEventComponent>();

    public static void ResetEventDispatcher(this SceneObject? sceneObject) => sceneObject?.Get<OnEngineEventComponent>()?.Reset();
}
