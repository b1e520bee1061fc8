using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <remarks>How the body moves and sounds, and what it tells of fingers.</remarks>
public partial class ScriptableUXObject
{
    /// <summary>The name of the animator's controller.</summary>
    public string AnimControllerName { get; set; } = "default";

    /// <summary>The clip that plays while nothing else does.</summary>
    public GetterSetter<string?> IdleAnimName => throw Missing(nameof(IdleAnimName));

    /// <summary>Null until the object has started.</summary>
    public FXEffectHandler? FXHandler { get; protected set; }

    /// <summary>The first one of the body. Null where it has none.</summary>
    public Animator? Animator => throw Missing(nameof(Animator));

    public AnimatorInspector? ScriptAnimator => throw Missing(nameof(ScriptAnimator));

    public IScriptInspectable? AnimParams => throw Missing(nameof(AnimParams));

    public AnimatorController? CurrentAnimatorController => throw Missing(nameof(CurrentAnimatorController));

    /// <summary>Set by the loading when the model is there.</summary>
    internal ClipPlayer? Anim { get; set; }

    /// <summary>The controllers that are loaded, by their addresses.</summary>
    internal Dictionary<string, AnimatorController> AnimatorControllers { get; } = [];

    /// <summary>A trigger always reads as false.</summary>
    public bool GetTrigger(string param_) => false;

    // Without an animator, its parameters read as zero and take nothing.
    public bool GetBool(string param_) => false;

    public float GetFloat(string param_) => 0;

    public int GetInteger(string param_) => 0;

    /// <param name="value_">False resets the trigger.</param>
    public virtual void SetTrigger(string param_, bool value_)
    {
    }

    public virtual void SetBool(string param_, bool value_)
    {
    }

    public virtual void SetFloat(string param_, float value_)
    {
    }

    public virtual void SetInteger(string param_, int value_)
    {
    }

    public virtual bool HasAnimation(string? name_) => throw Missing(nameof(HasAnimation));

    /// <param name="blend_">In seconds. Below zero, the definition says it.</param>
    /// <param name="specificTime_">Holds the clip at this time; -1 lets it play.</param>
    /// <param name="restart_">Also where the clip plays already.</param>
    /// <param name="startTime_">Above zero, the clip starts there.</param>
    public virtual void PlayAnimation(
        string? name_, FixedPointNumber blend_, FixedPointNumber specificTime_, bool restart_, FixedPointNumber startTime_) =>
        throw Missing(nameof(PlayAnimation));

    /// <summary>The moments of the clip that its definition names.</summary>
    public virtual IReadOnlyDictionary<string, FixedPointNumber>? GetAnimationEvents(string name_, FixedPointNumber startTime_) =>
        throw Missing(nameof(GetAnimationEvents));

    /// <summary>In seconds; zero where there is no such clip.</summary>
    public virtual FixedPointNumber GetAnimationDuration(string name_) => throw Missing(nameof(GetAnimationDuration));

    public ClipState? GetAnim(string? name_) => throw Missing(nameof(GetAnim));

    /// <summary>In seconds.</summary>
    public float GetBlendTime(string? name_, FixedPointNumber blend_) => throw Missing(nameof(GetBlendTime));

    /// <summary>Whether nothing plays but the idle clip and those that begin with these names.</summary>
    public bool IsIdling(List<string>? exceptions_ = null) => throw Missing(nameof(IsIdling));

    /// <summary>Whether it idles, or lies dead.</summary>
    public bool UXComplete(List<string>? validAnims_ = null) => throw Missing(nameof(UXComplete));

    public bool LoopingDeath(string deathAnim_ = "die") => throw Missing(nameof(LoopingDeath));

    public virtual void StartFX(string? id_, string? path_, string? attach_, bool child_, FXEffect.FXDescriptor fxDesc_) =>
        throw Missing(nameof(StartFX));

    public virtual void StartFX(string? id_, string? path_, FVector3 position_, FXEffect.FXDescriptor fxDesc_) => throw Missing(nameof(StartFX));

    public virtual void StopFX(string? id_, bool immediate_) => throw Missing(nameof(StopFX));

    // Each tells scripts of a finger on the object.
    public virtual void Press() => throw Missing(nameof(Press));

    public virtual void Tap() => throw Missing(nameof(Tap));

    public virtual void Touch() => throw Missing(nameof(Touch));

    protected override void InitializeSoundHandler() => throw Missing(nameof(InitializeSoundHandler));

    /// <summary>Finds the clips of the definition, and lets the idle one play. The object's start calls it.</summary>
    private void StartAnimations() => throw Missing(nameof(StartAnimations));

    /// <summary>Gives all that plays clips or has an animator below the object what their events call for. The loading calls it.</summary>
    private void ListenToAnimations(SceneObject root) => throw Missing(nameof(ListenToAnimations));

    /// <summary>Follows the object's clock. Its start subscribes it.</summary>
    private void UpdateTimeRate() => throw Missing(nameof(UpdateTimeRate));

    /// <summary>Follows <see cref="Active"/>. The object's start subscribes it, and calls it once.</summary>
    private void UpdateActive() => throw Missing(nameof(UpdateActive));

    private static ScriptMembers<ScriptableUXObject> AddMotion(ScriptMembers<ScriptableUXObject> members) => members
        .Value("idle_anim", shown => shown.IdleAnimName)
        .Value("animator", shown => shown.ScriptAnimator)
        .Value("anim_params", shown => shown.AnimParams)
        .Value("animator_controllers", shown => shown.AnimatorControllers)
        .Value("anim_controller", shown => shown.CurrentAnimatorController)
        .Settable("anim_controller_name", shown => shown.AnimControllerName, (shown, name) => shown.AnimControllerName = name)
        .Function("is_idling", shown => shown.IsIdling)
        .Function("ux_complete", shown => shown.UXComplete)
        .Function("looping_death", shown => shown.LoopingDeath)
        .Value("fx", shown => shown.FXHandler);
}
