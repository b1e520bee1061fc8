using System;

namespace CV.Core;

/// <summary>Tells which values scripts count as numbers, and brings them to the two kinds that scripts compute with.</summary>
public static class TypeMapExtensions
{
    public static bool IsNumeric(this object? value_, bool orNull_ = false, bool orBool_ = false) => value_.UnwrapGettable() switch
    {
        null => orNull_,
        bool => orBool_,
        FixedPointNumber => true,
        { } value => Type.GetTypeCode(value.GetType()) is >= TypeCode.SByte and <= TypeCode.Decimal,
    };

    /// <summary>A 64-bit integer or a <see cref="FixedPointNumber"/>; null when the value is neither.</summary>
    public static object? ToScriptNumber(this object? this_)
    {
        object? value = this_.UnwrapGettable();
        if (value is null or FixedPointNumber) return value;
        return Type.GetTypeCode(value.GetType()) switch
        {
            TypeCode.Boolean or (>= TypeCode.SByte and <= TypeCode.Int64) => Convert.ToInt64(value),
            TypeCode.Single or TypeCode.Double or TypeCode.Decimal => FixedPointNumber.Create(Convert.ToDouble(value)),
            _ => null,
        };
    }
}
