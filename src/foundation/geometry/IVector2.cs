namespace CV.Core;

/// <summary>Anything that can be read as a point in the plane.</summary>
public interface IVector2
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }

    IVector2 Add(IVector2 v);

    IVector2 Sub(IVector2 v);

    FVector2 ToFVector2();
}
