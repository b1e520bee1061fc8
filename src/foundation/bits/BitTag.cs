using System;
using System.Collections.Generic;
using System.Numerics;

namespace CV.Core;

/// <summary>A handle on one bit of a word of 32. Its version tells it from later handles on the same bit.</summary>
public readonly record struct BitTag(uint BitMask, int Version)
{
    public int BitIndex => MaskToIndex(BitMask);

    /// <summary>The position of the one bit that is set; -1 for any other mask.</summary>
    public static int MaskToIndex(uint mask) => BitOperations.IsPow2(mask) ? BitOperations.Log2(mask) : -1;

    public bool Exists(uint bits) => (bits & BitMask) == BitMask;

    public uint Apply(uint bits) => bits | BitMask;

    public uint Remove(uint bits) => bits & ~BitMask;

    /// <summary>False when the bit was set already.</summary>
    public bool TryApply(uint bits, out uint result) => (result = Apply(bits)) != bits;

    /// <summary>False when the bit wasn't set.</summary>
    public bool TryRemove(uint bits, out uint result) => (result = Remove(bits)) != bits;

    /// <summary>Hands out the 32 bits of a word and takes them back. What was given back longest ago goes first.</summary>
    public class Generator
    {
        private readonly Queue<int> _availableIndexes = new(System.Linq.Enumerable.Range(0, 32));
        private readonly int[] _versions = new int[32];
        private uint _activeMask;

        public BitTag Create() => Create(out _);

        public BitTag Create(out int bitIndex)
        {
            if (!_availableIndexes.TryDequeue(out bitIndex))
                throw new InvalidOperationException("unable to assign more than 32 tags simultaneously");
            _versions[bitIndex]++;
            _activeMask |= 1u << bitIndex;
            return Get(bitIndex);
        }

        public bool TryGet(int index, out BitTag tag)
        {
            bool isActive = index is >= 0 and < 32 && (_activeMask >> index & 1) != 0;
            tag = isActive ? new(1u << index, _versions[index]) : default;
            return isActive;
        }

        public BitTag Get(int index) =>
            TryGet(index, out BitTag tag) ? tag : throw new ArgumentException("not a currently assigned bit index", nameof(index));

        /// <summary>False for a tag that is out of date.</summary>
        public bool Return(BitTag tag)
        {
            if (!Valid(tag)) return false;
            _availableIndexes.Enqueue(tag.BitIndex);
            _activeMask &= ~tag.BitMask;
            return true;
        }

        public bool Valid(BitTag tag) => TryGet(tag.BitIndex, out BitTag current) && current == tag;
    }
}
