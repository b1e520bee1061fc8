using System;
using System.Diagnostics.CodeAnalysis;
using CV.Core;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>Tells others what happens to its scene object: first the shown object that it belongs to, then callbacks.</summary>
public class OnEngineEventComponent : ScriptBehaviour, IEngineEventDispatcher, IResetOnPool
{
    private CallbackToken? _token;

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
    public void RaiseEvent(string? eventName_) => throw Missing(nameof(RaiseEvent));

    /// <summary>Calls back when the clip doesn't play any more.</summary>
    public void OnAnimationComplete(ClipState state_, Action callback_) => throw Missing(nameof(OnAnimationComplete));

    // A template binds these in an EventTrigger, so that the shown object hears of fingers.
    public void Press() => Handler?.Press();

    public void Tap() => Handler?.Tap();

    public void Touch() => Handler?.Touch();

    public void Reset()
    {
        Handler = null;
        OnStart = OnUpdate = OnLateUpdate = OnDisable = OnDestroy = OnParticleSystemStopped = null;
    }

    private static NotSupportedException Missing(string member) => new($"OnEngineEventComponent.{member} is missing");
}

/// <summary>What happens to a scene object.</summary>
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
    /// <summary>What tells of the object, added where it has none.</summary>
    [return: NotNullIfNotNull(nameof(object_))]
    public static OnEngineEventComponent? GetEventDispatcher(this SceneObject? object_) =>
        object_?.Get<OnEngineEventComponent>() ?? object_?.Add<OnEngineEventComponent>();

    public static void ResetEventDispatcher(this SceneObject? object_) => object_?.Get<OnEngineEventComponent>()?.Reset();
}
