namespace CV.Core;

/// <summary>Anything that can be read as a point in space.</summary>
public interface IVector3
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }
    FixedPointNumber z { get; }

    IVector3 Add(IVector3 v);

    IVector3 Sub(IVector3 v);

    FVector3 ToFVector3();
}
