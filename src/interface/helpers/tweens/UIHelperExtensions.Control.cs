using System.Diagnostics.CodeAnalysis;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>
/// Tweens of objects that may be gone: an inactive tween comes back then, or -1 for a count. The methods start their tweens, and no more.
/// The methods in this file reach all tweens of a component or material.
/// </remarks>
public static partial class UIHelperExtensions
{
    /// <summary>Ends a tween, at its end where asked to. False where it isn't active any more.</summary>
    public static bool KillSafe(this Tween tween_, bool complete_ = false)
    {
        if (!tween_.IsActive) return false;
        tween_.Kill(complete_);
        return true;
    }

    /// <summary>Sends a tween to its end. False where it is there already, or isn't active any more.</summary>
    public static bool CompleteSafe(this Tween tween_, bool withCallback_ = false)
    {
        if (!tween_.IsActive || tween_.IsComplete) return false;
        tween_.Complete(withCallback_);
        return true;
    }

    public static int DOCompleteSafe(this Component? target_, bool withCallbacks_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Complete(withCallbacks_) : -1;

    public static int DOKillSafe(this Component? target_, bool complete_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Kill(complete_) : -1;

    public static int DOFlipSafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Flip() : -1;

    public static int DOGotoSafe(this Component? target_, float to_, bool andPlay_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).GoTo(to_, andPlay_) : -1;

    public static int DOPauseSafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Pause() : -1;

    public static int DOPlaySafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Play() : -1;

    public static int DOPlayBackwardsSafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).PlayBackwards() : -1;

    public static int DOPlayForwardSafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).PlayForwards() : -1;

    public static int DOTogglePauseSafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).TogglePause() : -1;

    public static int DORestartSafe(this Component? target_, bool includeDelay_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Restart(includeDelay_) : -1;

    public static int DORewindSafe(this Component? target_, bool includeDelay_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).Rewind(includeDelay_) : -1;

    public static int DOSmoothRewindSafe(this Component? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Component", caller_) ? Tween.Of(target_).RewindSmoothly() : -1;

    public static int DOCompleteSafe(this Material? target_, bool withCallbacks_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Complete(withCallbacks_) : -1;

    public static int DOKillSafe(this Material? target_, bool complete_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Kill(complete_) : -1;

    public static int DOFlipSafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Flip() : -1;

    public static int DOGotoSafe(this Material? target_, float to_, bool andPlay_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).GoTo(to_, andPlay_) : -1;

    public static int DOPauseSafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Pause() : -1;

    public static int DOPlaySafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Play() : -1;

    public static int DOPlayBackwardsSafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).PlayBackwards() : -1;

    public static int DOPlayForwardSafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).PlayForwards() : -1;

    public static int DOTogglePauseSafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).TogglePause() : -1;

    public static int DORestartSafe(this Material? target_, bool includeDelay_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Restart(includeDelay_) : -1;

    public static int DORewindSafe(this Material? target_, bool includeDelay_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).Rewind(includeDelay_) : -1;

    public static int DOSmoothRewindSafe(this Material? target_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Of(target_).RewindSmoothly() : -1;

    /// <summary>Tells of dead targets where tweens are to tell of harmless things too.</summary>
    private static bool IsLive([NotNullWhen(true)] EngineObject? target, string kind, string caller, [Caller] string wrapper = "")
    {
        if (target is { IsAlive: true }) return true;
        if (Tween.Log == TweenLog.Verbose) Log.Warning($"{wrapper}({kind}): A null object was passed in from {caller}");
        return false;
    }
}
