using System;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// A character that scripts direct: where it looks, whether it talks, what it plays. A flat one faces the camera and is mirrored towards
/// its target; any other turns to it.
/// </summary>
public class ActorController : InspectableBehaviour
{
    protected static readonly ScriptMembers<ActorController> ActorMembers = new ScriptMembers<ActorController>()
        .Settable("facing_target", actor => actor.FacingTarget, (actor, target) => actor.FacingTarget = target)
        .Settable("game_object", actor => actor.ScriptGameObject, (actor, value) => actor.ScriptGameObject = value)
        .Value("get_all_animations", actor => actor.GetAllAnimations)
        .Settable("is_talking", actor => actor.IsTalking, (actor, talks) => actor.IsTalking = talks)
        .Function("play_animation", actor => (Action<string?>)actor.PlayAnimation);

    private Transform? _facingTarget;

    /// <summary>Outlives the targets that come after it, and counts again when they are gone.</summary>
    private string? _facingTargetString;

    private bool _isTalking;

    /// <summary>The camera that was the main one when the actor woke.</summary>
    public Transform? MainCamera { get; private set; }

    public Transform? ThisTransform { get; private set; }

    /// <summary>A scene object, "Camera", "left" or "right". A scene object reads as its transform.</summary>
    public object? FacingTarget
    {
        get => _facingTarget is { IsAlive: true } ? _facingTarget : _facingTargetString;
        set
        {
            _facingTarget = null;
            object? wanted = value.UnwrapGettable();
            if (wanted is "Camera") _facingTarget = MainCamera;
            else if (wanted is string word) _facingTargetString = word;
            else if (wanted is SceneObject { IsAlive: true } target) _facingTarget = target.Transform;
            SetFacingDirection();
        }
    }

    public bool IsTalking
    {
        get => _isTalking;
        set
        {
            if (value == _isTalking) return;
            if (value) PlayTalkingAnimation();
            else EndTalkingAnimation();
            _isTalking = value;
        }
    }

    /// <summary>Scripts can write it, and nothing happens.</summary>
    public SceneObject? ScriptGameObject
    {
        get => SceneObject;
        set { }
    }

    public virtual bool Is2D => true;

    /// <summary>Whether the art faces left.</summary>
    public virtual bool MirrorFlipping => false;

    public virtual string[] GetAllAnimations => [];

    protected override ScriptMembers Members => ActorMembers;

    public virtual void PlayAnimation(string? name)
    {
    }

    public virtual void SetFacingDirection()
    {
        if (!Is2D)
        {
            LookAtTarget();
            return;
        }
        Billboard();
        PickFacingFlip();
    }

    /// <summary>Turns a flat character to face the way that the camera does, upright.</summary>
    public void Billboard()
    {
        if (MainCamera is { IsAlive: true } camera) Turn(camera.Forward with { Y = 0 });
    }

    public void PickFacingFlip()
    {
        if (Target is not null && ThisTransform is { } own)
        {
            if (TargetDirection is var direction && direction != Vector3.Zero) SetFlip(Vector3.Dot(direction, own.Right) < 0 != MirrorFlipping);
            return;
        }
        if (string.Equals(_facingTargetString, "left", StringComparison.OrdinalIgnoreCase)) SetFlip(!MirrorFlipping);
        else if (string.Equals(_facingTargetString, "right", StringComparison.OrdinalIgnoreCase)) SetFlip(MirrorFlipping);
    }

    protected virtual void PlayTalkingAnimation()
    {
    }

    protected virtual void EndTalkingAnimation()
    {
    }

    protected virtual void SetFlip(bool flip)
    {
    }

    /// <summary>Turns to the target without looking up or down.</summary>
    protected virtual void LookAtTarget()
    {
        Turn(TargetDirection with { Y = 0 });
    }

    protected override void WhenWoken()
    {
        // A camera that wakes later in the same scene isn't the main camera yet, but has its tag.
        MainCamera = Camera.Main?.Transform ?? Stage.Engine.Current.Scenes.FindTagged("MainCamera")?.Transform;
        ThisTransform = Transform;
        SetFacingDirection();
    }

    protected override void AfterFrame() => SetFacingDirection();

    /// <summary>The object that the actor looks at, if not in a direction that a word names.</summary>
    protected Transform? Target => _facingTarget is { IsAlive: true } ? _facingTarget : null;

    /// <summary>Zero without a target, and for one at the actor's own place.</summary>
    protected Vector3 TargetDirection => Target is { } target && ThisTransform is { } own ? (target.Position - own.Position).Normalized() : default;

    protected string? TargetWord => _facingTargetString;

    /// <summary>Any write marks the actor as moved, and all that follows it is worked out again: the same direction isn't written.</summary>
    private void Turn(Vector3 direction)
    {
        if (ThisTransform is not { } own || direction.Normalized() is var forward && forward == Vector3.Zero) return;
        Quaternion rotation = own.Rotation;
        if (Differ(Vector3.Transform(Vector3.UnitZ, rotation), forward) || Differ(Vector3.Transform(Vector3.UnitY, rotation), Vector3.UnitY))
            own.Forward = forward;

        static bool Differ(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) > 1e-10f;
    }
}
