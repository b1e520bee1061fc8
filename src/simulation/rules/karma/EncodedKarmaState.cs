/*
 * Packs a karma state into an array of ids and a block of bytes, and turns it back into a live
 * state. The constructor copies the state's contents, so later changes to it don't show here until
 * it is packed again. Serialize and Deserialize must keep the same order of fields, and the
 * weights stay packed through both until Decode is called.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

public partial class KarmaDatastore
{
    /// <summary>A state as it is saved. Its weights are unpacked when a table needs them.</summary>
    public struct EncodedKarmaState(KarmaState state) : ICVSerializableValue
    {
        /// <summary>
        /// Written first, so that Deserialize can refuse data with a higher version before it reads
        /// the rest.
        /// </summary>
        public const int VERSION = 0;

        private int[]? _encodedSeenEntries = [.. state.SeenEntries];
        private byte[]? _encodedWeights = EncodeWeights(state.Weights);

        public readonly int[] EncodedSeenEntries => _encodedSeenEntries ?? [];

        /// <summary>
        /// A default struct has null fields. The fallback is an encoded empty map, not an empty
        /// array, because DecodeWeights needs a count to read.
        /// </summary>
        public readonly byte[] EncodedWeights => _encodedWeights ?? EncodeWeights([]);

        public static byte[] EncodeWeights(Dictionary<int, int> weights)
        {
            // The exact size: a count, then an id and a weight for each entry, so three weights
            // take 4 + 2 * 4 * 3 = 28 bytes.
            using var stream = new MemoryStream(sizeof(int) + 2 * sizeof(int) * weights.Count);
            using var writer = new BinaryWriter(stream);
            writer.Write(weights.Count);
            foreach ((int id, int weight) in weights)
            {
                writer.Write(id);
                writer.Write(weight);
            }
            return stream.ToArray();
        }

        public readonly Dictionary<int, int> DecodeWeights()
        {
            using var reader = new BinaryReader(new MemoryStream(EncodedWeights));
            int count = ReadCount(reader, 2 * sizeof(int));
            var weights = new Dictionary<int, int>(count);
            // The arguments are read from left to right, so the id comes first, as it was written.
            // An id that occurs twice makes Add throw.
            for (int i = 0; i < count; i++) weights.Add(reader.ReadInt32(), reader.ReadInt32());
            return weights;
        }

        public readonly KarmaState Decode(string key) => new(key, [.. EncodedSeenEntries], DecodeWeights());

        public readonly void Serialize(BinaryWriter writer)
        {
            SerializationHelpers.Write7BitEncodedInt32(writer, VERSION);
            writer.Write(EncodedSeenEntries.Length);
            foreach (int id in EncodedSeenEntries) writer.Write(id);
            // This length is in bytes, not in weights.
            writer.Write(EncodedWeights.Length);
            writer.Write(EncodedWeights);
        }

        public void Deserialize(BinaryReader reader)
        {
            int version = SerializationHelpers.Read7BitEncodedInt32(reader);
            if (version > VERSION)
            {
                throw new InvalidDataException(
                    $"Cannot read karma state with version greater than version {VERSION}, found version {version}");
            }
            _encodedSeenEntries = new int[ReadCount(reader, sizeof(int))];
            for (int i = 0; i < _encodedSeenEntries.Length; i++) _encodedSeenEntries[i] = reader.ReadInt32();
            _encodedWeights = reader.ReadBytes(ReadCount(reader, 1));
        }

        /// <summary>A damaged count must not make room for what isn't there.</summary>
        private static int ReadCount(BinaryReader reader, int size)
        {
            // The count is checked against the bytes left after it, so the stream must know its
            // length. With 20 bytes left and 8 for each entry, 20 / 8 gives 2, and a count of 3
            // throws.
            int count = reader.ReadInt32();
            Stream stream = reader.BaseStream;
            return count >= 0 && count <= (stream.Length - stream.Position) / size
                ? count
                : throw new EndOfStreamException($"A karma state claims {count} entries, which aren't there");
        }
    }
}
