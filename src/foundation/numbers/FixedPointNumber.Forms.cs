using System;
using System.Globalization;
using System.IO;

namespace CV.Core;

/// <remarks>Texts, the stored form, and what the platform's general conversion asks for.</remarks>
public partial struct FixedPointNumber : IConvertible
{
    /// <summary>Marks, in the first word of the stored form, that a second one follows.</summary>
    private const int Serialize64BitFlagInt32 = 1 << 30;

    /// <summary>The number whose raw value the text gives; zero for any other text.</summary>
    public static FixedPointNumber ParseRaw(string? val) =>
        new(long.TryParse(val, NumberStyles.Integer, CultureInfo.InvariantCulture, out long raw) ? raw : 0);

    /// <summary>
    /// Reads digits with an optional sign and point, exactly; the fraction is cut off after 24 bits. Overflows when the whole part is
    /// beyond the valid range.
    /// </summary>
    public static bool TryParse(string? val, out FixedPointNumber result)
    {
        result = Zero;
        if (string.IsNullOrEmpty(val)) return false;

        int start = val[0] is '+' or '-' ? 1 : 0;
        int point = val.IndexOf('.');
        int end = point < 0 ? val.Length : point;
        if (ContainsNonDigit(val, start, end) || ContainsNonDigit(val, end + 1, val.Length)) return false;

        long whole = 0;
        if (end > start && !long.TryParse(val.AsSpan(start, end - start), NumberStyles.None, CultureInfo.InvariantCulture, out whole))
            return false;

        long raw = 0;
        for (int i = val.Length - 1; i > end; i--) raw = (raw + (val[i] - '0') * OneL) / 10;
        raw += ToRaw(whole);
        result = new(val[0] == '-' ? -raw : raw);
        return true;
    }

    public static bool ContainsNonDigit(string val, int startIndex, int endIndex) =>
        startIndex < endIndex && val.AsSpan(startIndex, endIndex - startIndex).ContainsAnyExceptInRange('0', '9');

    public readonly override string ToString() => ToString("G15");

    public readonly string ToString(string? format) => ToDouble().ToString(format, CultureInfo.InvariantCulture);

    /// <summary>The text with so many decimals, or without the zeros at its end.</summary>
    public readonly string ToString(int precision, bool trim = false)
    {
        string text = ToString("F" + precision);
        return trim && text.Contains('.') ? text.TrimEnd('0').TrimEnd('.') : text;
    }

    /// <summary>Four bytes for magnitudes below 64, else eight: the upper word, marked, and then the lower one.</summary>
    public readonly void Serialize(BinaryWriter writer)
    {
        if (_raw is > -Serialize64BitFlagInt32 and < Serialize64BitFlagInt32)
        {
            writer.Write((int)(_raw < 0 ? _raw ^ Serialize64BitFlagInt32 : _raw));
            return;
        }

        if (this < MinValue || this > MaxValue)
            throw new InvalidOperationException("Attempting to serialize number out of serialization range for dynamic compression.");
        writer.Write((int)(_raw >> 32) | Serialize64BitFlagInt32);
        writer.Write((uint)_raw);
    }

    public void Deserialize(BinaryReader reader)
    {
        int word = reader.ReadInt32();
        bool isLong = (word & Serialize64BitFlagInt32) != 0;
        // In both forms the mark's bit is a copy of the sign.
        int signed = word < 0 ? word | Serialize64BitFlagInt32 : word & ~Serialize64BitFlagInt32;
        _raw = isLong ? (long)signed << 32 | reader.ReadUInt32() : signed;
    }

    readonly TypeCode IConvertible.GetTypeCode() => TypeCode.Object;
    readonly bool IConvertible.ToBoolean(IFormatProvider? provider) => _raw != 0;
    readonly char IConvertible.ToChar(IFormatProvider? provider) => (char)ToLong();
    readonly sbyte IConvertible.ToSByte(IFormatProvider? provider) => (sbyte)ToLong();
    readonly byte IConvertible.ToByte(IFormatProvider? provider) => (byte)ToLong();
    readonly short IConvertible.ToInt16(IFormatProvider? provider) => (short)ToLong();
    readonly ushort IConvertible.ToUInt16(IFormatProvider? provider) => (ushort)ToLong();
    readonly int IConvertible.ToInt32(IFormatProvider? provider) => ToInt();
    readonly uint IConvertible.ToUInt32(IFormatProvider? provider) => (uint)ToLong();
    readonly long IConvertible.ToInt64(IFormatProvider? provider) => ToLong();
    readonly ulong IConvertible.ToUInt64(IFormatProvider? provider) => (ulong)ToLong();
    readonly float IConvertible.ToSingle(IFormatProvider? provider) => ToFloat();
    readonly double IConvertible.ToDouble(IFormatProvider? provider) => ToDouble();
    readonly decimal IConvertible.ToDecimal(IFormatProvider? provider) => (decimal)ToDouble();
    readonly DateTime IConvertible.ToDateTime(IFormatProvider? provider) => Convert.ToDateTime(ToDouble());
    readonly string IConvertible.ToString(IFormatProvider? provider) =>
        ToDouble().ToString("G15", provider ?? CultureInfo.InvariantCulture);

    readonly object IConvertible.ToType(Type conversionType, IFormatProvider? provider) =>
        conversionType == typeof(FixedPointNumber) ? this : Convert.ChangeType(ToDouble(), conversionType, provider);
}
