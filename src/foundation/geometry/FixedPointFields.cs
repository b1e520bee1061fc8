using System;
using System.IO;

namespace CV.Core;

/// <summary>Hash codes, writing and reading for values made of several numbers.</summary>
internal static class FixedPointFields
{
    /// <summary>A hash code that is the same on every machine.</summary>
    public static int Hash<T>(params ReadOnlySpan<T> fields_) where T : struct
    {
        int hash = 17;
        foreach (T field in fields_) hash = hash * 29 + field.GetHashCode();
        return hash;
    }

    public static void WriteNumbers(this BinaryWriter writer_, params ReadOnlySpan<FixedPointNumber> numbers_)
    {
        foreach (FixedPointNumber number in numbers_) number.Serialize(writer_);
    }

    public static FixedPointNumber ReadNumber(this BinaryReader reader_)
    {
        FixedPointNumber number = default;
        number.Deserialize(reader_);
        return number;
    }
}
