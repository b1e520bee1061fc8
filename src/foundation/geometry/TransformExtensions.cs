namespace CV.Core;

public static class TransformExtensions
{
    public static FTransform WithPosition(this ITransform tx, IVector3 position) =>
        tx.ToFTransform() with { Position = position.ToFVector3() };

    /// <summary>Moves the transform by the place that its position counts from.</summary>
    public static FTransform WithOrigin(this ITransform tx, IVector3 origin)
    {
        FTransform moved = tx.ToFTransform();
        moved.Position += origin.ToFVector3();
        return moved;
    }
}
