using System.IO;

namespace CV.Core;

/// <summary>Integers of variable length: seven bits a byte, the lowest first, the high bit set on every byte but the last.</summary>
public static class SerializationHelpers
{
    private const int MostBytes32 = 5;
    private const int MostBytes64 = 10;

    /// <summary>The sign bit of a signed integer's last byte.</summary>
    private const int c7BitIntSign = 0x40;

    public static void Write7BitEncodedInt32(BinaryWriter writer, int value)
    {
        while (true)
        {
            int group = value & 0x7F;
            value >>= 7;
            if (value == ((group & c7BitIntSign) == 0 ? 0 : -1))
            {
                writer.Write((byte)group);
                return;
            }
            writer.Write((byte)(group | 0x80));
        }
    }

    public static int Read7BitEncodedInt32(BinaryReader reader)
    {
        ulong value = ReadGroups(reader, MostBytes32, "int", out int bits);
        bool isNegative = (value >> (bits - 1)) != 0;
        return (int)(isNegative ? value | ulong.MaxValue << bits : value);
    }

    public static void Write7BitEncodedUInt32(BinaryWriter writer, uint value) => Write7BitEncodedUInt64(writer, value);

    public static uint Read7BitEncodedUInt32(BinaryReader reader) => (uint)ReadGroups(reader, MostBytes32, "uint32", out _);

    public static void Write7BitEncodedUInt64(BinaryWriter writer, ulong value)
    {
        for (; value > 0x7F; value >>= 7) writer.Write((byte)(value | 0x80));
        writer.Write((byte)value);
    }

    public static ulong Read7BitEncodedUInt64(BinaryReader reader) => ReadGroups(reader, MostBytes64, "uint64", out _);

    /// <summary>Bits beyond the integer's width are dropped, a byte too many is an error.</summary>
    private static ulong ReadGroups(BinaryReader reader, int most, string kind, out int bits)
    {
        ulong value = 0;
        for (bits = 7; ; bits += 7)
        {
            byte group = reader.ReadByte();
            value |= (ulong)(group & 0x7F) << (bits - 7);
            if (group < 0x80) return value;
            if (bits == most * 7) throw new InvalidDataException($"Invalid 7bit encoded {kind}.");
        }
    }
}
