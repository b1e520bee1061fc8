namespace Stage.UI;

/// <summary>Distances from the edges of a rectangle to the inside.</summary>
public readonly record struct Insets(float Left, float Right, float Top, float Bottom)
{
    /// <summary>What both ends of an axis take together.</summary>
    public float Along(Axis axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;
}
