/*
 * Forwards plain numbers to FixedPointNumber.Create, which throws OverflowException for int and
 * long values outside the whole-number range.
 */
namespace CV.Core;

public static class ToFixedPointNumberExtensions
{
    public static FixedPointNumber ToFixedPointNumber(this int number) => FixedPointNumber.Create((long)number);

    public static FixedPointNumber ToFixedPointNumber(this long number) => FixedPointNumber.Create(number);

    /// <summary>Goes through single precision, so that large integers lose their low digits.</summary>
    public static FixedPointNumber ToFixedPointNumber(this ulong number) => FixedPointNumber.Create((float)(double)number);

    public static FixedPointNumber ToFixedPointNumber(this float number) => FixedPointNumber.Create(number);

    /// <summary>
    /// Rounds to the nearest raw step: 0.1 * 2^24 is 1677721.6 and becomes 1677722. NaN throws.
    /// </summary>
    public static FixedPointNumber ToFixedPointNumber(this double number) => FixedPointNumber.Create(number);
}
