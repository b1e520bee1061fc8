namespace CV.Core;

/// <summary>A matrix, row by row. Vectors are rows and stand on its left.</summary>
public struct FMatrix2x2(FixedPointNumber m11, FixedPointNumber m12, FixedPointNumber m21, FixedPointNumber m22)
{
    public FixedPointNumber m11 = m11, m12 = m12, m21 = m21, m22 = m22;

    public static FMatrix2x2 Zero => default;
    public static FMatrix2x2 One => new(FixedPointNumber.One, FixedPointNumber.One, FixedPointNumber.One, FixedPointNumber.One);
    public static FMatrix2x2 Identity => new(FixedPointNumber.One, FixedPointNumber.Zero, FixedPointNumber.Zero, FixedPointNumber.One);

    /// <summary>Turns clockwise where y points up.</summary>
    public static FMatrix2x2 BuildRotationMatrix(FixedPointNumber radians)
    {
        FixedPointNumber sine = FixedPointNumber.Sin(radians), cosine = FixedPointNumber.Cos(radians);
        return new(cosine, -sine, sine, cosine);
    }

    public readonly FVector2 Multiply(FVector2 v) => new(v.x * m11 + v.y * m21, v.x * m12 + v.y * m22);

    public readonly override string ToString() => $"[ [{m11}, {m12}], [{m21}, {m22}] ]";
}
