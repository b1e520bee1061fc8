/*
 * Gives read access to four fixed-point components and a conversion to the concrete FQuaternion.
 */
namespace CV.Core;

public interface IQuaternion
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }
    FixedPointNumber z { get; }
    FixedPointNumber w { get; }

    FQuaternion ToFQuaternion();
}
