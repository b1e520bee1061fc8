using System.Numerics;
using Stage;
using Stage.Physics;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of physical bodies.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOMoveSafe(
        this RigidBody2D? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody2D", caller_) ? Tween.To(target_, Properties.BodyPosition2D, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveXSafe(
        this RigidBody2D? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody2D", caller_) ? Tween.To(target_, Properties.BodyPosition2D.X, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveYSafe(
        this RigidBody2D? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody2D", caller_) ? Tween.To(target_, Properties.BodyPosition2D.Y, endValue_, duration_, snapping_) : default;

    public static Tween DORotateSafe(this RigidBody2D? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody2D", caller_) ? Tween.To(target_, Properties.BodyRotation2D, endValue_, duration_) : default;

    public static Tween DOJumpSafe(
        this RigidBody2D? target_, Vector2 endValue_, float jumpPower_, int numJumps_, float duration_, bool snapping_ = false,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody2D", caller_)
            ? Tween.Jump(target_, Properties.BodyPosition2D, endValue_, jumpPower_, numJumps_, duration_, snapping_)
            : default;

    public static Tween DOMoveSafe(
        this RigidBody? target_, Vector3 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_) ? Tween.To(target_, Properties.BodyPosition, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveXSafe(
        this RigidBody? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_) ? Tween.To(target_, Properties.BodyPosition.X, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveYSafe(
        this RigidBody? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_) ? Tween.To(target_, Properties.BodyPosition.Y, endValue_, duration_, snapping_) : default;

    public static Tween DOMoveZSafe(
        this RigidBody? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_) ? Tween.To(target_, Properties.BodyPosition.Z, endValue_, duration_, snapping_) : default;

    public static Tween DORotateSafe(
        this RigidBody? target_, Vector3 endValue_, float duration_, TurnMode mode_ = TurnMode.ShortWay, [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_) ? Tween.Turn(target_, Properties.BodyRotation, endValue_, duration_, mode_) : default;

    public static Tween DOLookAtSafe(
        this RigidBody? target_, Vector3 towards_, float duration_, TurnAxis axisConstraint_ = TurnAxis.Any, Vector3? up_ = null,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_)
            ? Tween.LookAt(target_, Properties.BodyRotation, Properties.BodyPosition, towards_, duration_, axisConstraint_, up_)
            : default;

    public static Tween DOJumpSafe(
        this RigidBody? target_, Vector3 endValue_, float jumpPower_, int numJumps_, float duration_, bool snapping_ = false,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_)
            ? Tween.Jump(target_, Properties.BodyPosition, endValue_, jumpPower_, numJumps_, duration_, snapping_)
            : default;

    public static Tween DOPathSafe(
        this RigidBody? target_, Vector3[] path_, float duration_, bool isSmooth_ = false, PathMode pathMode_ = PathMode.Full,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_)
            ? Tween.Follow(target_, Properties.BodyPosition, path_, duration_, isSmooth_, pathMode_)
            : default;

    public static Tween DOLocalPathSafe(
        this RigidBody? target_, Vector3[] path_, float duration_, bool isSmooth_ = false, PathMode pathMode_ = PathMode.Full,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Rigidbody", caller_)
            ? Tween.Follow(target_, Properties.BodyLocalPosition, path_, duration_, isSmooth_, pathMode_)
            : default;
}
