/*
 * Starts tweens that move, turn or lead 2D and 3D bodies along a path, provided the body is still
 * there. Each method first passes its target to IsLive, the check that the whole class shares.
 * Where that holds, the body, one of its properties and the goal go to Tween, which builds the
 * animation; otherwise the default tween comes back. Goals, durations and counts are handed on
 * unchecked. The compiler fills in the caller argument with the name of the calling member, so it
 * is normally left out.
 */
using System.Numerics;
using Stage;
using Stage.Physics;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of physical bodies.</remarks>
public static partial class UIHelperExtensions
{
    /// <summary>
    /// For a dead body the conditional skips Tween.To altogether. The default tween returned
    /// instead isn't active, so it can go straight to KillSafe or CompleteSafe, which then answer
    /// false.
    /// </summary>
    public static Tween DOMoveSafe(
        this RigidBody2D? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody2D", caller) ? Tween.To(target, Properties.BodyPosition2D, endValue, duration, snapping) : default;

    /// <summary>
    /// Names just the X part of the position as the property to change, which is why the goal is a
    /// single number.
    /// </summary>
    public static Tween DOMoveXSafe(
        this RigidBody2D? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody2D", caller) ? Tween.To(target, Properties.BodyPosition2D.X, endValue, duration, snapping) : default;

    public static Tween DOMoveYSafe(
        this RigidBody2D? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody2D", caller) ? Tween.To(target, Properties.BodyPosition2D.Y, endValue, duration, snapping) : default;

    /// <summary>
    /// A 2D body turns about one axis, so its rotation is one number and runs through Tween.To like
    /// a position, without a turn mode.
    /// </summary>
    public static Tween DORotateSafe(this RigidBody2D? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody2D", caller) ? Tween.To(target, Properties.BodyRotation2D, endValue, duration) : default;

    public static Tween DOJumpSafe(
        this RigidBody2D? target, Vector2 endValue, float jumpPower, int numJumps, float duration, bool snapping = false,
        [Caller] string caller = "") =>
        IsLive(target, "Rigidbody2D", caller)
            ? Tween.Jump(target, Properties.BodyPosition2D, endValue, jumpPower, numJumps, duration, snapping)
            : default;

    public static Tween DOMoveSafe(
        this RigidBody? target, Vector3 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller) ? Tween.To(target, Properties.BodyPosition, endValue, duration, snapping) : default;

    public static Tween DOMoveXSafe(
        this RigidBody? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller) ? Tween.To(target, Properties.BodyPosition.X, endValue, duration, snapping) : default;

    public static Tween DOMoveYSafe(
        this RigidBody? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller) ? Tween.To(target, Properties.BodyPosition.Y, endValue, duration, snapping) : default;

    public static Tween DOMoveZSafe(
        this RigidBody? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller) ? Tween.To(target, Properties.BodyPosition.Z, endValue, duration, snapping) : default;

    /// <summary>
    /// Goes through Tween.Turn rather than Tween.To, because a rotation in space can be reached by
    /// different ways and the mode has to choose between them.
    /// </summary>
    public static Tween DORotateSafe(
        this RigidBody? target, Vector3 endValue, float duration, TurnMode mode = TurnMode.ShortWay, [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller) ? Tween.Turn(target, Properties.BodyRotation, endValue, duration, mode) : default;

    /// <summary>
    /// Needs the position beside the rotation, since the direction towards a point depends on where
    /// the body is. A null up is passed on as it is.
    /// </summary>
    public static Tween DOLookAtSafe(
        this RigidBody? target, Vector3 towards, float duration, TurnAxis axisConstraint = TurnAxis.Any, Vector3? up = null,
        [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller)
            ? Tween.LookAt(target, Properties.BodyRotation, Properties.BodyPosition, towards, duration, axisConstraint, up)
            : default;

    public static Tween DOJumpSafe(
        this RigidBody? target, Vector3 endValue, float jumpPower, int numJumps, float duration, bool snapping = false,
        [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller)
            ? Tween.Jump(target, Properties.BodyPosition, endValue, jumpPower, numJumps, duration, snapping)
            : default;

    /// <summary>
    /// The check covers the body alone: the array of points is handed on as it comes, whether null
    /// or empty.
    /// </summary>
    public static Tween DOPathSafe(
        this RigidBody? target, Vector3[] path, float duration, bool isSmooth = false, PathMode pathMode = PathMode.Full,
        [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller)
            ? Tween.Follow(target, Properties.BodyPosition, path, duration, isSmooth, pathMode)
            : default;

    /// <summary>
    /// Differs from DOPathSafe in the property alone: the points are local positions, so the same
    /// array can lead to another place in the world when the body has a parent.
    /// </summary>
    public static Tween DOLocalPathSafe(
        this RigidBody? target, Vector3[] path, float duration, bool isSmooth = false, PathMode pathMode = PathMode.Full,
        [Caller] string caller = "") =>
        IsLive(target, "Rigidbody", caller)
            ? Tween.Follow(target, Properties.BodyLocalPosition, path, duration, isSmooth, pathMode)
            : default;
}
