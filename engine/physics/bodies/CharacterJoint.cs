using System.Numerics;

namespace Stage.Physics;

/// <summary>
/// Ties a limb to the body that it hangs on, at the origin of the limb's object. It swings and twists around the pose in which it woke.
/// The two don't collide.
/// </summary>
[Requires(typeof(RigidBody))]
public sealed class CharacterJoint : Component
{
    /// <summary>None for the nearest one above.</summary>
    [Authored]
    public RigidBody? ConnectedBody { get => Read(field) is { IsAlive: true } body ? body : null; set => Change(ref field, value); }

    /// <summary>The way along the limb, in its own space.</summary>
    [Authored]
    public Vector3 Axis { get => Read(field); set => Change(ref field, value); } = -Vector3.UnitY;

    /// <summary>How far it swings to each side, in degrees.</summary>
    [Authored]
    public float Swing { get => Read(field); set => Change(ref field, value); } = 40;

    /// <summary>How far it turns around its axis to each side, in degrees.</summary>
    [Authored]
    public float Twist { get => Read(field); set => Change(ref field, value); } = 20;

    /// <summary>Moves the middle of the swing, in degrees: a knee bends one way only.</summary>
    [Authored]
    public Vector3 Lean { get => Read(field); set => Change(ref field, value); }

    /// <summary>Puts a limb back to its place when a hard push has torn it off.</summary>
    [Authored]
    public bool Projects { get => Read(field); set => Change(ref field, value); }

    /// <summary>The limb's place and rotation in the space of the other body, as they were when it woke.</summary>
    internal (Vector3 Place, Quaternion Turn) Rest { get; private set; }

    protected override void WhenWoken()
    {
        ConnectedBody ??= Transform.Parent?.SceneObject.GetAbove<RigidBody>(includeInactive: true);
        if (ConnectedBody is { } body)
            Rest = (body.Transform.ToLocalPoint(Transform.Position), Quaternion.Inverse(body.Rotation) * Transform.Rotation);
    }

    private protected override void SwitchOn()
    {
        Engine.Current.Physics.Bodies.Invalidate();
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.Physics.Bodies.Invalidate();
        base.SwitchOff();
    }
}
