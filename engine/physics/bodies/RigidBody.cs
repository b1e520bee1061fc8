using System;
using System.Numerics;

namespace Stage.Physics;

/// <summary>
/// Makes an object a body that is moved as a whole, with the colliders on it and below it, down to the next body. It falls, unless it is
/// kinematic.
/// </summary>
public sealed class RigidBody : Component
{
    private const float LeastMass = 0.001f;

    /// <summary>In the world.</summary>
    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }

    /// <inheritdoc cref="Position"/>
    public Quaternion Rotation { get => Transform.Rotation; set => Transform.Rotation = value; }

    [Authored]
    public float Mass
    {
        get => Read(field);
        set
        {
            if (Change(ref field, Math.Max(value, LeastMass))) Invalidate();
        }
    } = 1;

    /// <summary>Moved by animations and code alone. Forces leave it where it is.</summary>
    [Authored]
    public bool IsKinematic
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) Settle();
        }
    }

    /// <summary>Whether other bodies collide with this one. Otherwise they fall through it.</summary>
    [Authored]
    public bool DetectsCollisions
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) Invalidate();
        }
    } = true;

    /// <summary>In units a second.</summary>
    public Vector3 Velocity { get => Read(field); internal set; }

    /// <summary>Around each axis of the world, in radians a second.</summary>
    public Vector3 Spin { get => Read(field); internal set; }

    /// <summary>Whether the simulation moves the body.</summary>
    internal bool IsFree { get; private set; }

    /// <summary>
    /// The forces on the body during the next fixed step. Forces at a point turn it around its position here, because only the simulation
    /// knows its centre of mass: their sum is kept to put that right.
    /// </summary>
    internal (Vector3 Force, Vector3 Torque, Vector3 AtPoints) Push { get; set; }

    /// <summary>Pushes the body during the next fixed step.</summary>
    /// <param name="at">A point of the world; without one, nothing turns.</param>
    public void AddForce(Vector3 force, Vector3? at = null)
    {
        if (!IsFree) return;
        Push = Push with { Force = Push.Force + force };
        if (at is { } point) Push = Push with { Torque = Push.Torque + Vector3.Cross(point - Position, force), AtPoints = Push.AtPoints + force };
    }

    /// <summary>Turns the body during the next fixed step.</summary>
    public void AddTorque(Vector3 torque)
    {
        if (IsFree) Push = Push with { Torque = Push.Torque + torque };
    }

    /// <summary>Pushes the body away from a centre: less, the farther away it is, and not at all from the radius on.</summary>
    /// <param name="upwards">So far below the centre the push seems to come from, which lifts what stands beside it.</param>
    public void AddExplosionForce(float force, Vector3 centre, float radius, float upwards = 0)
    {
        float distance = Vector3.Distance(Position, centre);
        if (!(distance < radius)) return;
        Vector3 way = Position - (centre - new Vector3(0, upwards, 0));
        AddForce(way.Normalized() * force * (1 - distance / radius));
    }

    private protected override void SwitchOn()
    {
        Settle();
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Settle();
        base.SwitchOff();
    }

    private void Settle()
    {
        bool isFree = IsOn && !IsKinematic;
        if (isFree == IsFree) return;
        IsFree = isFree;
        (Velocity, Spin, Push) = (default, default, default);
        if (isFree) Engine.Current.Physics.Bodies.Add(this);
        else Engine.Current.Physics.Bodies.Remove(this);
    }

    private void Invalidate()
    {
        if (IsOn) Engine.Current.Physics.Bodies.Invalidate();
    }
}
