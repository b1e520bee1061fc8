using System;

namespace CV.Core;

public static class TypeMapExtensions
{
    /// <summary>True for numbers and enumerations, and for what gives one. The caller says how null and booleans count.</summary>
    public static bool IsNumeric(this object? value_, bool orNull_ = false, bool orBool_ = false) => value_ switch
    {
        null => orNull_,
        bool => orBool_,
        FixedPointNumber => true,
        IGettable gettable => IsNumeric(gettable.Get(), orNull_, orBool_),
        _ => Type.GetTypeCode(value_.GetType()) is >= TypeCode.SByte and <= TypeCode.Decimal,
    };
}
