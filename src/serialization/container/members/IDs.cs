using System;

namespace CV.Core;

/// <summary>
/// The type ids that mean the same in every container. All ids below <see cref="RESERVED"/> are places in the container's own table.
/// </summary>
public static class IDs
{
    public const ushort REFERENCE = 0xFFFF;
    public const ushort BOOLEAN = 0xFFFE;
    public const ushort BYTE = 0xFFFD;
    public const ushort CHAR = 0xFFFC;
    public const ushort DECIMAL = 0xFFFB;
    public const ushort DOUBLE = 0xFFFA;
    public const ushort INT16 = 0xFFF9;
    public const ushort INT32 = 0xFFF8;
    public const ushort INT64 = 0xFFF7;
    public const ushort SBYTE = 0xFFF6;
    public const ushort SINGLE = 0xFFF5;
    public const ushort UINT16 = 0xFFF4;
    public const ushort UINT32 = 0xFFF3;
    public const ushort UINT64 = 0xFFF2;
    public const ushort STRING = 0xFFF1;
    public const ushort NULL = 0xFFF0;
    public const ushort TIMESPAN = 0xFFEF;
    public const ushort DATETIME = 0xFFEE;
    public const ushort AVAILABLE = 0xFFED;
    public const ushort BYTE_ARRAY = 0xFFEC;

    /// <summary>The type id follows in the data.</summary>
    public const ushort UNKNOWN = 0xFFEB;

    /// <summary>The lowest reserved id.</summary>
    public const ushort RESERVED = 0xFFEB;

    /// <summary>Null for a type that needs a place in the container's table. Enumerations always do.</summary>
    public static ushort? ReservedTypeID(Type type_)
    {
        ArgumentNullException.ThrowIfNull(type_);
        if (type_.IsEnum) return null;
        if (type_ == typeof(TimeSpan)) return TIMESPAN;
        if (type_ == typeof(byte[])) return BYTE_ARRAY;
        return TypeIDFromTypeCode(Type.GetTypeCode(type_));
    }

    public static ushort? TypeIDFromTypeCode(TypeCode kind) => kind switch
    {
        TypeCode.Boolean => BOOLEAN,
        TypeCode.Char => CHAR,
        TypeCode.SByte => SBYTE,
        TypeCode.Byte => BYTE,
        TypeCode.Int16 => INT16,
        TypeCode.UInt16 => UINT16,
        TypeCode.Int32 => INT32,
        TypeCode.UInt32 => UINT32,
        TypeCode.Int64 => INT64,
        TypeCode.UInt64 => UINT64,
        TypeCode.Single => SINGLE,
        TypeCode.Double => DOUBLE,
        TypeCode.Decimal => DECIMAL,
        TypeCode.DateTime => DATETIME,
        TypeCode.String => STRING,
        _ => null,
    };
}
