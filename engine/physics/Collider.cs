using System.Collections.Generic;

namespace Stage.Physics;

/// <summary>A part of an object that rays hit and triggers feel. It follows the object's position, rotation and scale.</summary>
public abstract class Collider : Component
{
    [Authored]
    public bool Enabled { get => IsSwitchedOn; set => IsSwitchedOn = value; }

    /// <summary>Tells the components of both objects who touches it and who leaves.</summary>
    [Authored]
    public bool IsTrigger
    {
        get => Read(field);
        set
        {
            if (!Change(ref field, value) || !IsOn) return;
            Engine.Current.Physics.Bodies.Invalidate();
            if (!value) Engine.Current.Physics.DropPlain(this);
        }
    }

    /// <summary>The layer of its object.</summary>
    public int Layer => SceneObject.Layer;

    /// <summary>The smallest upright box in the world around it.</summary>
    public Bounds Bounds => IsAlive ? Box.Bounds : default;

    internal Box Box => new(LocalBounds, Transform.LocalToWorld);

    /// <summary>The others that it touches, where one of the two is a trigger.</summary>
    internal List<Collider> Touched { get; } = [];

    /// <summary>In the object's own space.</summary>
    internal abstract Bounds LocalBounds { get; }

    private protected sealed override void SwitchOn()
    {
        Engine.Current.Physics.Add(this);
        base.SwitchOn();
    }

    private protected sealed override void SwitchOff()
    {
        Engine.Current.Physics.Remove(this);
        base.SwitchOff();
    }
}
