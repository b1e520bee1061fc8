using System.IO;

namespace CV.Core;

/// <summary>Integers of variable length: seven bits a byte, the lowest first, the high bit set on every byte but the last.</summary>
public static class SerializationHelpers
{
    private const int MostBytes32 = 5;
    private const int MostBytes64 = 10;

    /// <summary>The sign bit of a signed integer's last byte.</summary>
    private const int c7BitIntSign = 0x40;

    public static void Write7BitEncodedInt32(BinaryWriter writer_, int value_)
    {
        while (true)
        {
            int group = value_ & 0x7F;
            value_ >>= 7;
            if (value_ == ((group & c7BitIntSign) == 0 ? 0 : -1))
            {
                writer_.Write((byte)group);
                return;
            }
            writer_.Write((byte)(group | 0x80));
        }
    }

    public static int Read7BitEncodedInt32(BinaryReader reader_)
    {
        ulong value = ReadGroups(reader_, MostBytes32, "int", out int bits);
        bool isNegative = (value >> (bits - 1)) != 0;
        return (int)(isNegative ? value | ulong.MaxValue << bits : value);
    }

    public static void Write7BitEncodedUInt32(BinaryWriter writer_, uint value_) => Write7BitEncodedUInt64(writer_, value_);

    public static uint Read7BitEncodedUInt32(BinaryReader reader_) => (uint)ReadGroups(reader_, MostBytes32, "uint32", out _);

    public static void Write7BitEncodedUInt64(BinaryWriter writer_, ulong value_)
    {
        for (; value_ > 0x7F; value_ >>= 7) writer_.Write((byte)(value_ | 0x80));
        writer_.Write((byte)value_);
    }

    public static ulong Read7BitEncodedUInt64(BinaryReader reader_) => ReadGroups(reader_, MostBytes64, "uint64", out _);

    /// <summary>Bits beyond the integer's width are dropped, a byte too many is an error.</summary>
    private static ulong ReadGroups(BinaryReader reader_, int most_, string kind_, out int bits_)
    {
        ulong value = 0;
        for (bits_ = 7; ; bits_ += 7)
        {
            byte group = reader_.ReadByte();
            value |= (ulong)(group & 0x7F) << (bits_ - 7);
            if (group < 0x80) return value;
            if (bits_ == most_ * 7) throw new InvalidDataException($"Invalid 7bit encoded {kind_}.");
        }
    }
}
