/*
 * Converts a BitSet to and from text, JSON and two binary forms. Save writes the length and then
 * the words, either plain or as runs of equal kind; Load reads the length, resizes the set, fills
 * its words and restores what depends on them. The stream doesn't tell which form it holds, so
 * Save and Load must be given the same useRle.
 */
using System;
using System.IO;
using System.Linq;
using System.Text.Json.Nodes;

namespace CV.Core;

/// <remarks>Texts of zeros and ones, and the two binary forms. Saved games hold the one with runs.</remarks>
public partial class BitSet
{
    /// <summary>More bits than any saved set has, and few enough to make room for.</summary>
    public const int MaxLoadedLength = 1 << 24;

    /// <summary>
    /// These numbers are written to the stream, so changing them makes saved sets unreadable.
    /// LoadRuns also relies on cRleRandom being the highest.
    /// </summary>
    private const byte cRleZeros = 0, cRleOnes = 1, cRleRandom = 2;

    /// <summary>
    /// The first character is bit 0: four bits with 0 and 2 set give 1010.
    /// </summary>
    public string ToBinaryString() => string.Create(_length, this, static (text, set) =>
    {
        for (int i = 0; i < text.Length; i++) text[i] = set[i] ? '1' : '0';
    });

    /// <summary>A set of fixed length; everything but "1" is a clear bit.</summary>
    public static BitSet FromBinaryString(string? text) =>
        string.IsNullOrEmpty(text) ? new BitSet(0, false, true) : new BitSet(text.Select(c => c == '1').ToArray());

    public void ToJson(JsonObject json, string key) => json[key] = ToBinaryString();

    /// <summary>
    /// A missing key gives an empty set of fixed length.
    /// </summary>
    public static BitSet FromJson(JsonObject json, string key) => FromBinaryString(json[key]?.GetValue<string>());

    public void Save(BinaryWriter writer, bool useRle)
    {
        // Leaves out spare words of the array. Their number isn't written, as it follows from the
        // length.
        ReadOnlySpan<ulong> words = _words.AsSpan(0, LengthInWords);
        if (!useRle)
        {
            SerializationHelpers.Write7BitEncodedInt32(writer, _length);
            foreach (ulong word in words) writer.Write(word);
            return;
        }

        SerializationHelpers.Write7BitEncodedUInt32(writer, (uint)_length);
        while (words.Length > 0)
        {
            byte mode = Mode(words[0]);
            // The first word always belongs to its own run, so each round takes at least one word.
            // The words 0, 0, 5 become mode 0 with count 2, then mode 2 with count 1 and the 5.
            int count = 1;
            while (count < words.Length && Mode(words[count]) == mode) count++;
            writer.Write(mode);
            SerializationHelpers.Write7BitEncodedUInt32(writer, (uint)count);
            // Runs of zeros or ones are complete with mode and count; only mixed words follow one
            // by one.
            if (mode == cRleRandom)
            {
                foreach (ulong word in words[..count]) SerializationHelpers.Write7BitEncodedUInt64(writer, word);
            }

            words = words[count..];
        }

        static byte Mode(ulong word) => word switch { 0 => cRleZeros, ulong.MaxValue => cRleOnes, _ => cRleRandom };
    }

    /// <summary>Takes length and bits of a saved set, even when the length is fixed. After a failure the bits may be anything.</summary>
    public void Load(BinaryReader reader, bool useRle, int maxLength = MaxLoadedLength)
    {
        long start = useRle ? Position(reader) : 0;
        int length = useRle ? (int)SerializationHelpers.Read7BitEncodedUInt32(reader) : SerializationHelpers.Read7BitEncodedInt32(reader);
        // An unsigned length above int.MaxValue has turned negative in the cast and is refused
        // here too, before room is made for it.
        if (length < 0 || length > maxLength) throw new InvalidDataException($"A bit set of {length} bits is longer than {maxLength}.");

        (bool isFixed, FixedLength) = (FixedLength, false);
        // FixedLength is off just for this assignment, so that a fixed set can take the saved
        // length.
        Length = length;
        FixedLength = isFixed;
        // Both ways of reading fill the whole array, so spare words must be gone by now, or more
        // would be read than was saved.
        TrimExcess();

        if (useRle) LoadRuns(reader, start);
        else foreach (ref ulong word in _words.AsSpan()) word = reader.ReadUInt64();
        // A run of ones fills whole words: for 70 bits it sets 128. The surplus has to go before
        // the bits are counted.
        ClearAlignmentOnlyBits();
        CountBits();
    }

    private void LoadRuns(BinaryReader reader, long start)
    {
        // Ends when all words are filled; the stream has no end mark.
        for (Span<ulong> rest = _words; rest.Length > 0;)
        {
            long blockStart = Position(reader);
            byte mode = reader.ReadByte();
            if (mode > cRleRandom)
                throw new InvalidDataException($"Bad RLE bitstream starting at {start}. RLE block at {blockStart} has invalid mode {mode}");

            uint count = SerializationHelpers.Read7BitEncodedUInt32(reader);
            // Compared before the cast, so a count too large for int is refused as well.
            if (count > rest.Length) throw new IndexOutOfRangeException();
            Span<ulong> run = rest[..(int)count];
            if (mode == cRleRandom) foreach (ref ulong word in run) word = SerializationHelpers.Read7BitEncodedUInt64(reader);
            else run.Fill(mode == cRleOnes ? ulong.MaxValue : 0);
            rest = rest[run.Length..];
        }
    }

    /// <summary>
    /// Serves only the error message; 0 stands for a stream that can't seek.
    /// </summary>
    private static long Position(BinaryReader reader) => reader.BaseStream.CanSeek ? reader.BaseStream.Position : 0;
}
