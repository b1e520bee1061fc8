/*
 * Starts tweens that move, turn, scale, punch, shake or lead a Transform along a path. Each method
 * asks IsLive about the target and returns the default Tween if it is turned down; otherwise one
 * factory on Tween is called with a Properties entry and the arguments. World and local variants
 * differ only in that entry, for example Position against LocalPosition. The factory decides how
 * the value is read: To and Turn take an end value, By takes a change, and Punch and Shake take an
 * amount of movement. Nothing is remembered between calls.
 */
using System.Numerics;
using Stage;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of transforms. Punches and shakes are those of the local values.</remarks>
public static partial class UIHelperExtensions
{
    /// <summary>
    /// Moves through the Position entry, while DOLocalMoveSafe uses LocalPosition. For a child of a
    /// moved parent the same endValue therefore means two different places.
    /// </summary>
    public static Tween DOMoveSafe(
        this Transform? target, Vector3 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.Position, endValue, duration, snapping) : default;

    /// <summary>
    /// Hands over only the X component, so the caller need not know or restate Y and Z.
    /// </summary>
    public static Tween DOMoveXSafe(
        this Transform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.Position.X, endValue, duration, snapping) : default;

    public static Tween DOMoveYSafe(
        this Transform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.Position.Y, endValue, duration, snapping) : default;

    public static Tween DOMoveZSafe(
        this Transform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.Position.Z, endValue, duration, snapping) : default;

    /// <summary>
    /// endValue is read in the parent's space, which makes this the choice when the parent may
    /// itself be moving.
    /// </summary>
    public static Tween DOLocalMoveSafe(
        this Transform? target, Vector3 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalPosition, endValue, duration, snapping) : default;

    public static Tween DOLocalMoveXSafe(
        this Transform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalPosition.X, endValue, duration, snapping) : default;

    public static Tween DOLocalMoveYSafe(
        this Transform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalPosition.Y, endValue, duration, snapping) : default;

    public static Tween DOLocalMoveZSafe(
        this Transform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalPosition.Z, endValue, duration, snapping) : default;

    /// <summary>
    /// A Vector3 goes through Tween.Turn and not Tween.To, because a turn given as angles also
    /// needs a mode saying how to get there. The default is TurnMode.ShortWay; pass another mode
    /// when the path of the turn matters and not just where it ends.
    /// </summary>
    public static Tween DORotateSafe(
        this Transform? target, Vector3 endValue, float duration, TurnMode mode = TurnMode.ShortWay, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.Turn(target, Properties.Rotation, endValue, duration, mode) : default;

    /// <summary>
    /// Same as DORotateSafe except for LocalRotation, so the turn is relative to the parent.
    /// </summary>
    public static Tween DOLocalRotateSafe(
        this Transform? target, Vector3 endValue, float duration, TurnMode mode = TurnMode.ShortWay, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.Turn(target, Properties.LocalRotation, endValue, duration, mode) : default;

    /// <summary>
    /// Animates the same Rotation entry as DORotateSafe but through Tween.To, so there is no
    /// TurnMode to choose. The type of endValue alone does not select between them, as the two
    /// methods have different names.
    /// </summary>
    public static Tween DORotateQuaternionSafe(
        this Transform? target, Quaternion endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.Rotation, endValue, duration) : default;

    public static Tween DOLocalRotateQuaternionSafe(
        this Transform? target, Quaternion endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalRotation, endValue, duration) : default;

    public static Tween DOScaleSafe(this Transform? target, Vector3 endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalScale, endValue, duration) : default;

    /// <summary>
    /// Builds a uniform scale from one number: 2 becomes (2, 2, 2), after which the call is the
    /// same as in the Vector3 overload. An object with uneven scale ends up even on all axes.
    /// </summary>
    public static Tween DOScaleSafe(this Transform? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalScale, new Vector3(endValue), duration) : default;

    /// <summary>
    /// Animates one component of LocalScale, which keeps the proportions of an unevenly scaled
    /// object out of the call.
    /// </summary>
    public static Tween DOScaleXSafe(this Transform? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalScale.X, endValue, duration) : default;

    public static Tween DOScaleYSafe(this Transform? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalScale.Y, endValue, duration) : default;

    public static Tween DOScaleZSafe(this Transform? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.To(target, Properties.LocalScale.Z, endValue, duration) : default;

    /// <summary>
    /// Needs two entries, since the rotation to reach depends on where the target stands: Rotation
    /// is the value animated and Position gives the place to look from. A null up is passed on as
    /// it is, leaving the choice of up direction to Tween.LookAt.
    /// </summary>
    public static Tween DOLookAtSafe(
        this Transform? target, Vector3 towards, float duration, TurnAxis axisConstraint = TurnAxis.Any, Vector3? up = null,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.LookAt(target, Properties.Rotation, Properties.Position, towards, duration, axisConstraint, up)
            : default;

    /// <summary>
    /// punch is an amount of movement and not a destination, so the method has no end value. It
    /// precedes duration, the opposite of the order in the shakes.
    /// </summary>
    public static Tween DOPunchPositionSafe(
        this Transform? target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1, bool snapping = false,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Punch(target, Properties.LocalPosition, punch, duration, vibrato, elasticity, snapping)
            : default;

    /// <summary>
    /// Has no snapping parameter, so Tween.Punch falls back on its own default for that argument.
    /// </summary>
    public static Tween DOPunchScaleSafe(
        this Transform? target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Punch(target, Properties.LocalScale, punch, duration, vibrato, elasticity)
            : default;

    public static Tween DOPunchRotationSafe(
        this Transform? target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Punch(target, Properties.LocalRotation, punch, duration, vibrato, elasticity)
            : default;

    /// <summary>
    /// Differs from DOPunchRotationSafe only in add: true. It is named because the snapping flag of
    /// Tween.Punch comes directly after elasticity, and a bool given by position would set that
    /// instead.
    /// </summary>
    public static Tween DOBlendablePunchRotationSafe(
        this Transform? target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Punch(target, Properties.LocalRotation, punch, duration, vibrato, elasticity, add: true)
            : default;

    /// <summary>
    /// The sixth argument here is snapping, while in the Camera method of the same name it is
    /// fadeOut. Passing false there turns snapping off for a Transform but fading off for a Camera,
    /// so naming the argument avoids the mix-up. The default strength of 1 becomes (1, 1, 1).
    /// </summary>
    public static Tween DOShakePositionSafe(
        this Transform? target, float duration, float strength = 1, int vibrato = 10, float randomness = 90,
        bool snapping = false, bool fadeOut = true, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Shake(target, Properties.LocalPosition, duration, new Vector3(strength), vibrato, randomness, snapping, fadeOut)
            : default;

    /// <summary>
    /// strength is required, which keeps calls that omit it from being ambiguous between the two
    /// overloads.
    /// </summary>
    public static Tween DOShakePositionSafe(
        this Transform? target, float duration, Vector3 strength, int vibrato = 10, float randomness = 90,
        bool snapping = false, bool fadeOut = true, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Shake(target, Properties.LocalPosition, duration, strength, vibrato, randomness, snapping, fadeOut)
            : default;

    /// <summary>
    /// The defaults for strength and randomness are both 90 but are independent: strength becomes
    /// (90, 90, 90), while randomness is passed as a plain number. With no snapping parameter in
    /// between, fadeOut has to be named in the call to Tween.Shake.
    /// </summary>
    public static Tween DOShakeRotationSafe(
        this Transform? target, float duration, float strength = 90, int vibrato = 10, float randomness = 90,
        bool fadeOut = true, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Shake(target, Properties.LocalRotation, duration, new Vector3(strength), vibrato, randomness, fadeOut: fadeOut)
            : default;

    public static Tween DOShakeRotationSafe(
        this Transform? target, float duration, Vector3 strength, int vibrato = 10, float randomness = 90, bool fadeOut = true,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Shake(target, Properties.LocalRotation, duration, strength, vibrato, randomness, fadeOut: fadeOut)
            : default;

    /// <summary>
    /// Spreads strength evenly, so the default 1 becomes (1, 1, 1). For uneven shaking, such as (0,
    /// 1, 0), use the Vector3 overload.
    /// </summary>
    public static Tween DOShakeScaleSafe(
        this Transform? target, float duration, float strength = 1, int vibrato = 10, float randomness = 90,
        bool fadeOut = true, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Shake(target, Properties.LocalScale, duration, new Vector3(strength), vibrato, randomness, fadeOut: fadeOut)
            : default;

    public static Tween DOShakeScaleSafe(
        this Transform? target, float duration, Vector3 strength, int vibrato = 10, float randomness = 90, bool fadeOut = true,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Shake(target, Properties.LocalScale, duration, strength, vibrato, randomness, fadeOut: fadeOut)
            : default;

    /// <summary>
    /// jumpPower and duration are both floats on either side of the int count, so a swap of the two
    /// compiles. After the end value, 2, 3, 1 means a power of 2, three jumps and a duration of 1.
    /// </summary>
    public static Tween DOJumpSafe(
        this Transform? target, Vector3 endValue, float jumpPower, int numJumps, float duration, bool snapping = false,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Jump(target, Properties.Position, endValue, jumpPower, numJumps, duration, snapping)
            : default;

    /// <summary>
    /// Jumps through LocalPosition, so endValue is a place relative to the parent, unlike in
    /// DOJumpSafe.
    /// </summary>
    public static Tween DOLocalJumpSafe(
        this Transform? target, Vector3 endValue, float jumpPower, int numJumps, float duration, bool snapping = false,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Jump(target, Properties.LocalPosition, endValue, jumpPower, numJumps, duration, snapping)
            : default;

    /// <summary>
    /// The points are used as world positions, since the entry is Position. isSmooth is false
    /// unless asked for, and neither an empty nor a null array is checked before Tween.Follow
    /// receives it.
    /// </summary>
    public static Tween DOPathSafe(
        this Transform? target, Vector3[] path, float duration, bool isSmooth = false, PathMode pathMode = PathMode.Full,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Follow(target, Properties.Position, path, duration, isSmooth, pathMode)
            : default;

    /// <summary>
    /// Takes a Route and has no isSmooth parameter, so the argument after duration is the PathMode
    /// here but a bool in the array overload.
    /// </summary>
    public static Tween DOPathSafe(
        this Transform? target, Route path, float duration, PathMode pathMode = PathMode.Full, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.Follow(target, Properties.Position, path, duration, pathMode) : default;

    /// <summary>
    /// Reads the points relative to the parent, so the whole path moves along when the parent does.
    /// </summary>
    public static Tween DOLocalPathSafe(
        this Transform? target, Vector3[] path, float duration, bool isSmooth = false, PathMode pathMode = PathMode.Full,
        [Caller] string caller = "") =>
        IsLive(target, "Transform", caller)
            ? Tween.Follow(target, Properties.LocalPosition, path, duration, isSmooth, pathMode)
            : default;

    public static Tween DOLocalPathSafe(
        this Transform? target, Route path, float duration, PathMode pathMode = PathMode.Full, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.Follow(target, Properties.LocalPosition, path, duration, pathMode) : default;

    /// <summary>
    /// byValue is a change and not a destination: (0, 1, 0) asks for one unit along Y, while the
    /// same vector given to DOMoveSafe names a point in the world.
    /// </summary>
    public static Tween DOBlendableMoveBySafe(
        this Transform? target, Vector3 byValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.By(target, Properties.Position, byValue, duration, snapping) : default;

    public static Tween DOBlendableLocalMoveBySafe(
        this Transform? target, Vector3 byValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.By(target, Properties.LocalPosition, byValue, duration, snapping) : default;

    /// <summary>
    /// Takes the turn as a Vector3 through Tween.By, so unlike DORotateSafe it offers no TurnMode.
    /// </summary>
    public static Tween DOBlendableRotateBySafe(this Transform? target, Vector3 byValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.By(target, Properties.Rotation, byValue, duration) : default;

    public static Tween DOBlendableLocalRotateBySafe(
        this Transform? target, Vector3 byValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.By(target, Properties.LocalRotation, byValue, duration) : default;

    /// <summary>
    /// byValue is a change of scale, so (1, 1, 1) is not "normal size" as it would be for
    /// DOScaleSafe, and a zero vector asks for no change.
    /// </summary>
    public static Tween DOBlendableScaleBySafe(this Transform? target, Vector3 byValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Transform", caller) ? Tween.By(target, Properties.LocalScale, byValue, duration) : default;
}
