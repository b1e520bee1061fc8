/*
 * Gives read access to four fixed-point numbers and a conversion to the concrete FRectangle.
 */
namespace CV.Core;

public interface IRectangle
{
    FixedPointNumber x { get; }
    FixedPointNumber y { get; }
    FixedPointNumber w { get; }
    FixedPointNumber h { get; }

    FRectangle ToFRectangle();
}
