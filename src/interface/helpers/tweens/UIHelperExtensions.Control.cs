/*
 * Controls running tweens, either one by one through a tween or all together through the component
 * or material they belong to. KillSafe and CompleteSafe ask the tween itself whether it is active.
 * The other methods ask IsLive about the target, and when it is there, gather its tweens with
 * Tween.Of and pass the command on to them. The component and the material methods mirror each
 * other, so a change to one usually belongs in its twin too. IsLive also guards the methods of
 * this class that start tweens, and it alone writes the warning about a dead target.
 */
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
    public static bool KillSafe(this Tween tween, bool complete = false)
    {
        // The default tween that a start method returns for a dead target ends here, so callers
        // needn't test it first. A tween that is complete but still active passes and is killed.
        if (!tween.IsActive) return false;
        tween.Kill(complete);
        return true;
    }

    /// <summary>Sends a tween to its end. False where it is there already, or isn't active any more.</summary>
    public static bool CompleteSafe(this Tween tween, bool withCallback = false)
    {
        // Unlike KillSafe, this also turns away a tween that is already complete, so its
        // completion isn't asked for twice. Activity is tested first, and IsComplete isn't read on
        // an inactive tween.
        if (!tween.IsActive || tween.IsComplete) return false;
        tween.Complete(withCallback);
        return true;
    }

    /// <summary>
    /// Tween.Of runs only after IsLive has returned true, so it never receives a null or destroyed
    /// target. The -1 can't be mistaken for a count, not even for a count of zero.
    /// </summary>
    public static int DOCompleteSafe(this Component? target, bool withCallbacks = false, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Complete(withCallbacks) : -1;

    public static int DOKillSafe(this Component? target, bool complete = false, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Kill(complete) : -1;

    public static int DOFlipSafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Flip() : -1;

    /// <summary>
    /// The position goes on without a range check. Unless andPlay is set, the call doesn't ask for
    /// the tweens to play on from there.
    /// </summary>
    public static int DOGotoSafe(this Component? target, float to, bool andPlay = false, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).GoTo(to, andPlay) : -1;

    public static int DOPauseSafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Pause() : -1;

    public static int DOPlaySafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Play() : -1;

    public static int DOPlayBackwardsSafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).PlayBackwards() : -1;

    public static int DOPlayForwardSafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).PlayForwards() : -1;

    public static int DOTogglePauseSafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).TogglePause() : -1;

    /// <summary>
    /// The delay is included by default, here and in DORewindSafe; pass false to leave it out.
    /// </summary>
    public static int DORestartSafe(this Component? target, bool includeDelay = true, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Restart(includeDelay) : -1;

    public static int DORewindSafe(this Component? target, bool includeDelay = true, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).Rewind(includeDelay) : -1;

    public static int DOSmoothRewindSafe(this Component? target, [Caller] string caller = "") =>
        IsLive(target, "Component", caller) ? Tween.Of(target).RewindSmoothly() : -1;

    /// <summary>
    /// From here on the same commands serve materials. The kind passed to IsLive differs, so that a
    /// warning shows which overload was called.
    /// </summary>
    public static int DOCompleteSafe(this Material? target, bool withCallbacks = false, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Complete(withCallbacks) : -1;

    public static int DOKillSafe(this Material? target, bool complete = false, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Kill(complete) : -1;

    public static int DOFlipSafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Flip() : -1;

    public static int DOGotoSafe(this Material? target, float to, bool andPlay = false, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).GoTo(to, andPlay) : -1;

    public static int DOPauseSafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Pause() : -1;

    public static int DOPlaySafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Play() : -1;

    public static int DOPlayBackwardsSafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).PlayBackwards() : -1;

    public static int DOPlayForwardSafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).PlayForwards() : -1;

    public static int DOTogglePauseSafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).TogglePause() : -1;

    public static int DORestartSafe(this Material? target, bool includeDelay = true, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Restart(includeDelay) : -1;

    public static int DORewindSafe(this Material? target, bool includeDelay = true, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).Rewind(includeDelay) : -1;

    public static int DOSmoothRewindSafe(this Material? target, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Of(target).RewindSmoothly() : -1;

    /// <summary>Tells of dead targets where tweens are to tell of harmless things too.</summary>
    private static bool IsLive([NotNullWhen(true)] EngineObject? target, string kind, string caller, [Caller] string wrapper = "")
    {
        // Null and destroyed objects fail alike. The attribute on the parameter lets the compiler
        // treat the target as not null wherever this returned true, so the callers need no further
        // check.
        if (target is { IsAlive: true }) return true;
        // The wrapper argument is filled in with the method that called IsLive, while caller was
        // filled in one level further out. If a method Open calls DOKillSafe on a destroyed
        // component, the text reads "DOKillSafe(Component): A null object was passed in from
        // Open". At other log levels nothing is written, and the return value is the only sign.
        if (Tween.Log == TweenLog.Verbose) Log.Warning($"{wrapper}({kind}): A null object was passed in from {caller}");
        return false;
    }
}
