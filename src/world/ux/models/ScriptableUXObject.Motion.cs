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
    public bool GetTrigger(string param_) => false;

    // Without an animator, its parameters read as zero and take nothing.
    public bool GetBool(string param_) => Animator?.GetBool(param_) ?? false;

    public float GetFloat(string param_) => Animator?.GetFloat(param_) ?? 0;

    public int GetInteger(string param_) => Animator?.GetInt(param_) ?? 0;

    /// <param name="value_">False resets the trigger.</param>
    public virtual void SetTrigger(string param_, bool value_) => Animator?.SetBool(param_, value_);

    public virtual void SetBool(string param_, bool value_) => Animator?.SetBool(param_, value_);

    public virtual void SetFloat(string param_, float value_) => Animator?.SetFloat(param_, value_);

    public virtual void SetInteger(string param_, int value_) => Animator?.SetInt(param_, value_);

    public virtual bool HasAnimation(string? name_) => GetAnim(name_) is not null;

    /// <param name="blend_">In seconds. Below zero, the definition says it.</param>
    /// <param name="specificTime_">Holds the clip at this time; -1 lets it play.</param>
    /// <param name="restart_">Begins the clip anew if it plays already.</param>
    /// <param name="startTime_">Above zero, the clip starts there.</param>
    public virtual void PlayAnimation(
        string? name_, FixedPointNumber blend_, FixedPointNumber specificTime_, bool restart_, FixedPointNumber startTime_) =>
        _clips?.Play(name_, blend_, specificTime_, restart_, startTime_);

    /// <summary>The moments of the clip that its definition names.</summary>
    public virtual IReadOnlyDictionary<string, FixedPointNumber>? GetAnimationEvents(string name_, FixedPointNumber startTime_) =>
        _clips?.Animations?.GetValueOrDefault(name_)?.Info.Events;

    /// <summary>In seconds; zero where there is no such clip.</summary>
    public virtual FixedPointNumber GetAnimationDuration(string name_) => (FixedPointNumber)(GetAnim(name_)?.Length ?? 0);

    public ClipState? GetAnim(string? name_) => _clips?.Find(name_);

    /// <summary>In seconds.</summary>
    public float GetBlendTime(string? name_, FixedPointNumber blend_) =>
        _clips?.BlendTime(name_, blend_) ?? (blend_ >= FixedPointNumber.Zero ? (float)blend_ : Proto?.Model?.DefaultBlendTime ?? 0);

    /// <summary>Whether nothing plays but the idle clip and those that begin with these names.</summary>
    public bool IsIdling(List<string>? exceptions_ = null) => _clips?.IsIdling(exceptions_) ?? true;

    /// <summary>Whether it idles, or lies dead.</summary>
    public bool UXComplete(List<string>? validAnims_ = null) => IsIdling(validAnims_) || LoopingDeath();

    public bool LoopingDeath(string deathAnim_ = ModelClips.Death) => _clips?.LiesDead(deathAnim_) ?? false;

    public virtual void StartFX(string? id_, string? path_, string? attach_, bool child_, FXEffect.FXDescriptor fxDesc_)
    {
        if (GameObject is not null) FXHandler?.StartFX(id_, path_, attach_, child_, fxDesc_);
    }

    public virtual void StartFX(string? id_, string? path_, FVector3 position_, FXEffect.FXDescriptor fxDesc_) =>
        FXHandler?.StartFX(id_, path_, position_, fxDesc_);

    public virtual void StopFX(string? id_, bool immediate_)
    {
        if (GameObject is not null) FXHandler?.StopFX(id_, immediate_);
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
