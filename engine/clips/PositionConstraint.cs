using System.Collections.Generic;
using System.Numerics;

namespace Stage.Animation;

/// <summary>Keeps its object at the mean position of others, after all animation of the frame.</summary>
public sealed class PositionConstraint : Behaviour, IMover
{
    /// <summary>Heavier ones count for more; dead ones don't count.</summary>
    public List<Source> Sources = [];

    /// <summary>Whether it moves its object: a constraint can be prepared first, and take hold later.</summary>
    public bool Active;

    void IMover.Move()
    {
        if (!Active) return;
        Vector3 sum = default;
        float weight = 0;
        foreach (Source source in Sources)
        {
            if (source.Transform == null) continue;
            sum += source.Transform.Position * source.Weight;
            weight += source.Weight;
        }

        if (weight > 0) Transform.Position = sum / weight;
    }

    protected override void WhenEnabled() => Engine.Current.Movers.Add(MoveOrder.Constraints, this);

    protected override void WhenDisabled() => Engine.Current.Movers.Remove(MoveOrder.Constraints, this);

    [Authored]
    public sealed class Source
    {
        public Transform? Transform;
        public float Weight = 1;
    }
}
