namespace CV.Core;

/// <summary>Anything with a place, a rotation in Euler angles of degrees, and a scale.</summary>
public interface ITransform
{
    IVector3 Position { get; }
    IVector3 Rotation { get; }
    IVector3 Scale { get; }

    FTransform ToFTransform();
}
