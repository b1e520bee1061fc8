using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <remarks>How the body moves and sounds, and what it tells of fingers.</remarks>
public partial class ScriptableUXObject
{
    private static readonly Action<ScriptableUXObject> _updateTimeRate = static shown => shown.UpdateTimeRate();
    private static readonly Action<ScriptableUXObject> _updateActive = static shown => shown.UpdateActive();

    private ModelClips? _clips;
    private Animator? _animator;
    private AnimatorInspector? _scriptAnimator;
    private AnimParamsInspector? _animParams;

    /// <summary>The name of the animator's controller, in the definition or by its address.</summary>
    public string AnimControllerName { get; set; } = "default";

    /// <summary>The clip that plays while nothing else does.</summary>
    public GetterSetter<string?> IdleAnimName => field ??= new GetterSetter<string?>(() => _clips?.IdleName, SetIdle, "UX", true);

    /// <summary>Null until the object has started.</summary>
    public FXEffectHandler? FXHandler { get; protected set; }

    /// <summary>The first one of the body. Null where it has none.</summary>
    public Animator? Animator => _animator is { IsAlive: true } ? _animator : _animator = GameObject?.GetBelow<Animator>();

    public AnimatorInspector? ScriptAnimator => _scriptAnimator ??= Animator is { } animator ? new AnimatorInspector(animator) : null;

    public AnimParamsInspector? AnimParams => _animParams ??= Animator is null ? null : new AnimParamsInspector(this);

    public AnimatorController? CurrentAnimatorController =>
        AnimatorControllers?.GetValueOrDefault(Proto?.Model?.AnimatorControllers?.GetValueOrDefault(AnimControllerName) ?? AnimControllerName);

    /// <summary>The controllers that are loaded, by their addresses.</summary>
    private Dictionary<string, AnimatorController>? AnimatorControllers => _loads?.Controllers;

    /// <summary>A trigger always reads as false.</summary>
    public bool GetTrigger(string param) => false;

    // Without an animator, its parameters read as zero and take nothing.
    public bool GetBool(string param) => Animator?.GetBool(param) ?? false;

    public float GetFloat(string param) => Animator?.GetFloat(param) ?? 0;

    public int GetInteger(string param) => Animator?.GetInt(param) ?? 0;

    /// <param name="value">False resets the trigger.</param>
    public virtual void SetTrigger(string param, bool value) => Animator?.SetBool(param, value);

    public virtual void SetBool(string param, bool value) => Animator?.SetBool(param, value);

    public virtual void SetFloat(string param, float value) => Animator?.SetFloat(param, value);

    public virtual void SetInteger(string param, int value) => Animator?.SetInt(param, value);

    public virtual bool HasAnimation(string? name) => GetAnim(name) is not null;

    /// <param name="blend">In seconds. Below zero, the definition says it.</param>
    /// <param name="specificTime">Holds the clip at this time; -1 lets it play.</param>
    /// <param name="restart">Begins the clip anew if it plays already.</param>
    /// <param name="startTime">Above zero, the clip starts there.</param>
    public virtual void PlayAnimation(
        string? name, FixedPointNumber blend, FixedPointNumber specificTime, bool restart, FixedPointNumber startTime) =>
        _clips?.Play(name, blend, specificTime, restart, startTime);

    /// <summary>The moments of the clip that its definition names.</summary>
    public virtual IReadOnlyDictionary<string, FixedPointNumber>? GetAnimationEvents(string name, FixedPointNumber startTime) =>
        _clips?.Animations?.GetValueOrDefault(name)?.Info.Events;

    /// <summary>In seconds; zero where there is no such clip.</summary>
    public virtual FixedPointNumber GetAnimationDuration(string name) => (FixedPointNumber)(GetAnim(name)?.Length ?? 0);

    public ClipState? GetAnim(string? name) => _clips?.Find(name);

    /// <summary>In seconds.</summary>
    public float GetBlendTime(string? name, FixedPointNumber blend) =>
        _clips?.BlendTime(name, blend) ?? (blend >= FixedPointNumber.Zero ? (float)blend : Proto?.Model?.DefaultBlendTime ?? 0);

    /// <summary>Whether nothing plays but the idle clip and those that begin with these names.</summary>
    public bool IsIdling(List<string>? exceptions = null) => _clips?.IsIdling(exceptions) ?? true;

    /// <summary>Whether it idles, or lies dead.</summary>
    public bool UXComplete(List<string>? validAnims = null) => IsIdling(validAnims) || LoopingDeath();

    public bool LoopingDeath(string deathAnim = ModelClips.Death) => _clips?.LiesDead(deathAnim) ?? false;

    public virtual void StartFX(string? id, string? path, string? attach, bool child, FXEffect.FXDescriptor fxDesc)
    {
        if (GameObject is not null) FXHandler?.StartFX(id, path, attach, child, fxDesc);
    }

    public virtual void StartFX(string? id, string? path, FVector3 position, FXEffect.FXDescriptor fxDesc) =>
        FXHandler?.StartFX(id, path, position, fxDesc);

    public virtual void StopFX(string? id, bool immediate)
    {
        if (GameObject is not null) FXHandler?.StopFX(id, immediate);
    }

    // Each tells scripts of a finger on the object.
    public virtual void Press() => Tell("ux_pressed");

    public virtual void Tap() => Tell("ux_tapped");

    public virtual void Touch() => Tell("ux_touched");

    /// <summary>Runs again when the body is there, which makes the sounds from then on.</summary>
    protected override void InitializeSoundHandler()
    {
        var handler = new SoundEffectHandler(GameObject, Proto?.Sounds, Proto?.AudioEvents);
        handler.TakeOver(SoundHandler);
        SoundHandler = handler;
        Context.Set("play_sound_handler", handler);
    }

    private static ScriptMembers<ScriptableUXObject> AddMotion(ScriptMembers<ScriptableUXObject> members) => members
        .Value("animations", shown => shown._clips?.Animations)
        .Value("idle_anim", shown => shown.IdleAnimName)
        .Value("animator", shown => shown.ScriptAnimator)
        .Value("anim_params", shown => shown.AnimParams)
        .Value("animator_controllers", shown => shown.AnimatorControllers)
        .Value("anim_controller", shown => shown.CurrentAnimatorController)
        .Settable("anim_controller_name", shown => shown.AnimControllerName, (shown, name) => shown.AnimControllerName = name ?? "")
        .Function("is_idling", shown => shown.IsIdling)
        .Function("ux_complete", shown => shown.UXComplete)
        .Function("looping_death", shown => shown.LoopingDeath)
        .Value("fx", shown => shown.FXHandler);

    private void Tell(string name) => Manager.Publish(new NamedEvent(name, "ux", this), this, ScriptedObject);

    /// <summary>Gives each player of clips below the body a listener, for the sounds that clips call for.</summary>
    private void ListenToAnimations()
    {
        using Pool<List<Behaviour>>.Returner _ = ListPool<Behaviour>.Use(out List<Behaviour> behaviours);
        GameObject!.GetAllBelow(behaviours, includeInactive: true);
        foreach (Behaviour behaviour in behaviours)
        {
            if (behaviour is ClipPlayer or Stage.Animation.Animator) behaviour.SceneObject.GetOrAddComponent<AnimListener>();
        }
        using Pool<List<AnimListener>>.Returner __ = ListPool<AnimListener>.Use(out List<AnimListener> listeners);
        GameObject.GetAllBelow(listeners, includeInactive: true);
        foreach (AnimListener listener in listeners) listener.SetSoundHandler(SoundHandler, Proto?.Name);
    }

    /// <summary>Clips and animators go with the object's clock.</summary>
    private void UpdateTimeRate()
    {
        float rate = (float)(Time?.GlobalRate ?? FixedPointNumber.One);
        foreach (ClipState state in _clips?.Player.States ?? []) state.Speed = rate;
        if (Animator is { } animator) animator.Speed = rate;
    }

    private void SetIdle(string? name)
    {
        if (_clips is not null) _clips.IdleName = name;
    }

    private void UpdateActive()
    {
        bool isShown = Active.Get();
        if (!isShown) _clips?.Rest();
        GameObject?.SetActive(isShown);
        FXHandler?.SetActive(isShown);
        if (isShown) _clips?.Resume();
    }
}
