using System;
using System.IO;

namespace CV.Core;

/// <summary>Hash codes, writing and reading for values made of several numbers.</summary>
internal static class FixedPointFields
{
    /// <summary>A hash code that is the same on every machine.</summary>
    public static int Hash<T>(params ReadOnlySpan<T> fields) where T : struct
    {
        int hash = 17;
        foreach (T field in fields) hash = hash * 29 + field.GetHashCode();
        return hash;
    }

    public static void WriteNumbers(this BinaryWriter writer, params ReadOnlySpan<FixedPointNumber> numbers)
    {
        foreach (FixedPointNumber number in numbers) number.Serialize(writer);
    }

    public static FixedPointNumber ReadNumber(this BinaryReader reader)
    {
        FixedPointNumber number = default;
        number.Deserialize(reader);
        return number;
    }
}
