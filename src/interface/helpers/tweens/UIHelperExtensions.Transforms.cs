using System.Numerics;
using Stage;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of transforms. Punches and shakes are those of the local values.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOMoveSafe(
        this Transform? target_, Vector3 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.Position, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveXSafe(
        this Transform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.Position.X, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveYSafe(
        this Transform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.Position.Y, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveZSafe(
        this Transform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.Position.Z, endValue_, duration_, snapping_) : default;

    public static Tween DOLocalMoveSafe(
        this Transform? target_, Vector3 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalPosition, endValue_, duration_, snapping_) : default;

    public static Tween DOLocalMoveXSafe(
        this Transform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalPosition.X, endValue_, duration_, snapping_) : default;

    public static Tween DOLocalMoveYSafe(
        this Transform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalPosition.Y, endValue_, duration_, snapping_) : default;

    public static Tween DOLocalMoveZSafe(
        this Transform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalPosition.Z, endValue_, duration_, snapping_) : default;

    public static Tween DORotateSafe(
        this Transform? target_, Vector3 endValue_, float duration_, TurnMode mode_ = TurnMode.ShortWay, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.Turn(target_, Properties.Rotation, endValue_, duration_, mode_) : default;

    public static Tween DOLocalRotateSafe(
        this Transform? target_, Vector3 endValue_, float duration_, TurnMode mode_ = TurnMode.ShortWay, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.Turn(target_, Properties.LocalRotation, endValue_, duration_, mode_) : default;

    public static Tween DORotateQuaternionSafe(
        this Transform? target_, Quaternion endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.Rotation, endValue_, duration_) : default;

    public static Tween DOLocalRotateQuaternionSafe(
        this Transform? target_, Quaternion endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalRotation, endValue_, duration_) : default;

    public static Tween DOScaleSafe(this Transform? target_, Vector3 endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalScale, endValue_, duration_) : default;

    public static Tween DOScaleSafe(this Transform? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalScale, new Vector3(endValue_), duration_) : default;

    public static Tween DOScaleXSafe(this Transform? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalScale.X, endValue_, duration_) : default;

    public static Tween DOScaleYSafe(this Transform? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalScale.Y, endValue_, duration_) : default;

    public static Tween DOScaleZSafe(this Transform? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.To(target_, Properties.LocalScale.Z, endValue_, duration_) : default;

    public static Tween DOLookAtSafe(
        this Transform? target_, Vector3 towards_, float duration_, TurnAxis axisConstraint_ = TurnAxis.Any, Vector3? up_ = null,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.LookAt(target_, Properties.Rotation, Properties.Position, towards_, duration_, axisConstraint_, up_)
            : default;

    public static Tween DOPunchPositionSafe(
        this Transform? target_, Vector3 punch_, float duration_, int vibrato_ = 10, float elasticity_ = 1, bool snapping_ = false,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Punch(target_, Properties.LocalPosition, punch_, duration_, vibrato_, elasticity_, snapping_)
            : default;

    public static Tween DOPunchScaleSafe(
        this Transform? target_, Vector3 punch_, float duration_, int vibrato_ = 10, float elasticity_ = 1,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Punch(target_, Properties.LocalScale, punch_, duration_, vibrato_, elasticity_)
            : default;

    public static Tween DOPunchRotationSafe(
        this Transform? target_, Vector3 punch_, float duration_, int vibrato_ = 10, float elasticity_ = 1,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Punch(target_, Properties.LocalRotation, punch_, duration_, vibrato_, elasticity_)
            : default;

    public static Tween DOBlendablePunchRotationSafe(
        this Transform? target_, Vector3 punch_, float duration_, int vibrato_ = 10, float elasticity_ = 1,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Punch(target_, Properties.LocalRotation, punch_, duration_, vibrato_, elasticity_, add: true)
            : default;

    public static Tween DOShakePositionSafe(
        this Transform? target_, float duration_, float strength_ = 1, int vibrato_ = 10, float randomness_ = 90,
        bool snapping_ = false, bool fadeOut_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Shake(target_, Properties.LocalPosition, duration_, new Vector3(strength_), vibrato_, randomness_, snapping_, fadeOut_)
            : default;

    public static Tween DOShakePositionSafe(
        this Transform? target_, float duration_, Vector3 strength_, int vibrato_ = 10, float randomness_ = 90,
        bool snapping_ = false, bool fadeOut_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Shake(target_, Properties.LocalPosition, duration_, strength_, vibrato_, randomness_, snapping_, fadeOut_)
            : default;

    public static Tween DOShakeRotationSafe(
        this Transform? target_, float duration_, float strength_ = 90, int vibrato_ = 10, float randomness_ = 90,
        bool fadeOut_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Shake(target_, Properties.LocalRotation, duration_, new Vector3(strength_), vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOShakeRotationSafe(
        this Transform? target_, float duration_, Vector3 strength_, int vibrato_ = 10, float randomness_ = 90, bool fadeOut_ = true,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Shake(target_, Properties.LocalRotation, duration_, strength_, vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOShakeScaleSafe(
        this Transform? target_, float duration_, float strength_ = 1, int vibrato_ = 10, float randomness_ = 90,
        bool fadeOut_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Shake(target_, Properties.LocalScale, duration_, new Vector3(strength_), vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOShakeScaleSafe(
        this Transform? target_, float duration_, Vector3 strength_, int vibrato_ = 10, float randomness_ = 90, bool fadeOut_ = true,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Shake(target_, Properties.LocalScale, duration_, strength_, vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOJumpSafe(
        this Transform? target_, Vector3 endValue_, float jumpPower_, int numJumps_, float duration_, bool snapping_ = false,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Jump(target_, Properties.Position, endValue_, jumpPower_, numJumps_, duration_, snapping_)
            : default;

    public static Tween DOLocalJumpSafe(
        this Transform? target_, Vector3 endValue_, float jumpPower_, int numJumps_, float duration_, bool snapping_ = false,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Jump(target_, Properties.LocalPosition, endValue_, jumpPower_, numJumps_, duration_, snapping_)
            : default;

    public static Tween DOPathSafe(
        this Transform? target_, Vector3[] path_, float duration_, bool isSmooth_ = false, PathMode pathMode_ = PathMode.Full,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Follow(target_, Properties.Position, path_, duration_, isSmooth_, pathMode_)
            : default;

    public static Tween DOPathSafe(
        this Transform? target_, Route path_, float duration_, PathMode pathMode_ = PathMode.Full, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.Follow(target_, Properties.Position, path_, duration_, pathMode_) : default;

    public static Tween DOLocalPathSafe(
        this Transform? target_, Vector3[] path_, float duration_, bool isSmooth_ = false, PathMode pathMode_ = PathMode.Full,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_)
            ? Tween.Follow(target_, Properties.LocalPosition, path_, duration_, isSmooth_, pathMode_)
            : default;

    public static Tween DOLocalPathSafe(
        this Transform? target_, Route path_, float duration_, PathMode pathMode_ = PathMode.Full, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.Follow(target_, Properties.LocalPosition, path_, duration_, pathMode_) : default;

    public static Tween DOBlendableMoveBySafe(
        this Transform? target_, Vector3 byValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.By(target_, Properties.Position, byValue_, duration_, snapping_) : default;

    public static Tween DOBlendableLocalMoveBySafe(
        this Transform? target_, Vector3 byValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.By(target_, Properties.LocalPosition, byValue_, duration_, snapping_) : default;

    public static Tween DOBlendableRotateBySafe(this Transform? target_, Vector3 byValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.By(target_, Properties.Rotation, byValue_, duration_) : default;

    public static Tween DOBlendableLocalRotateBySafe(
        this Transform? target_, Vector3 byValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.By(target_, Properties.LocalRotation, byValue_, duration_) : default;

    public static Tween DOBlendableScaleBySafe(this Transform? target_, Vector3 byValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Transform", caller_) ? Tween.By(target_, Properties.LocalScale, byValue_, duration_) : default;
}
