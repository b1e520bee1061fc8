using System;
using static CV.Core.Bits;

namespace CV.Core;

/// <summary>
/// A row of bits of any length that knows how many of them are set. Bit 0 is the highest one of the first word, and what a word holds
/// beyond the length is always clear.
/// </summary>
public partial class BitSet : IComparable<BitSet>, IEquatable<BitSet>, ICloneable
{
    private ulong[] _words = [];
    private int _length;
    private int _version;

    public BitSet()
    {
    }

    public BitSet(int length, bool defaultValue = false, bool fixedLength = false)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(length);
        _length = length;
        _words = new ulong[LengthInWords];
        if (defaultValue)
        {
            _words.AsSpan().Fill(ulong.MaxValue);
            ClearAlignmentOnlyBits();
            Cardinality = length;
        }

        FixedLength = fixedLength;
    }

    public BitSet(bool[] values) : this(values, 0, values?.Length ?? 0, true)
    {
    }

    public BitSet(bool[] values, int index, int length, bool fixedLength = false) : this(RequireSection(values, index, length))
    {
        for (int i = 0; i < length; i++) this[i] = values[index + i];
        (FixedLength, _version) = (fixedLength, 0);
    }

    public BitSet(byte[] bytes) : this(bytes, 0, bytes?.Length ?? 0, true)
    {
    }

    /// <summary>Takes the bytes of words as they lie in memory, lowest byte first. The last word may be a short one.</summary>
    public BitSet(byte[] bytes, int index, int length, bool fixedLength = false) : this(RequireSection(bytes, index, length) * 8)
    {
        for (int i = 0; i < length; i++)
        {
            int bytesInWord = Math.Min(8, length - i / 8 * 8);
            _words[i / 8] |= (ulong)bytes[index + i] << 8 * (i % 8 + 8 - bytesInWord);
        }

        CountBits();
        FixedLength = fixedLength;
    }

    public BitSet(BitSet set)
    {
        ArgumentNullException.ThrowIfNull(set);
        (_words, _length, _version) = ([.. set._words], set._length, set._version);
        (Cardinality, FixedLength) = (set.Cardinality, set.FixedLength);
    }

    public object Clone() => new BitSet(this);

    /// <summary>Number of bits. Room that a shorter length leaves free stays until <see cref="TrimExcess"/>.</summary>
    public int Length
    {
        get => _length;
        set
        {
            if (FixedLength) throw new InvalidOperationException("The length is fixed.");
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            if (value == _length) return;

            bool isShorter = value < _length;
            _length = value;
            _version++;
            if (_words.Length < LengthInWords) Array.Resize(ref _words, LengthInWords);
            if (!isShorter) return;
            _words.AsSpan(LengthInWords).Clear();
            ClearAlignmentOnlyBits();
            CountBits();
        }
    }

    /// <summary>Keeps the length as it is.</summary>
    public bool FixedLength { get; set; }

    public int LengthInWords => VectorLengthInInt64(_length);

    /// <summary>Bytes of a word.</summary>
    public int UnderlyingWordSize => sizeof(ulong);

    public int UnderlyingWordCount => _words.Length;

    /// <summary>Number of set bits.</summary>
    public int Cardinality { get; set; }

    public int CardinalityZeros => _length - Cardinality;

    public bool IsAllClear => Cardinality == 0;

    public bool IsAllSet => Cardinality == _length;

    public bool this[int bitIndex]
    {
        get => (_words[VectorIndexInInt64(Require(bitIndex))] & VectorElementBitMaskInInt64BE(bitIndex)) != 0;
        set
        {
            if (this[bitIndex] != value) Toggle(bitIndex);
        }
    }

    /// <summary>Whether any bit from the first index up to the second is set; writing sets them all.</summary>
    public bool this[int fromBitIndex, int toBitIndex]
    {
        get => TestBits(fromBitIndex, RequireEnd(fromBitIndex, toBitIndex) - fromBitIndex);
        set
        {
            int count = RequireEnd(fromBitIndex, toBitIndex) - fromBitIndex;
            if (value) SetBits(fromBitIndex, count);
            else ClearBits(fromBitIndex, count);
        }
    }

    public bool Get(int bitIndex) => this[bitIndex];

    public void Set(int bitIndex, bool value) => this[bitIndex] = value;

    /// <summary>Gives the bit's new value.</summary>
    public bool Toggle(int bitIndex)
    {
        _words[VectorIndexInInt64(Require(bitIndex))] ^= VectorElementBitMaskInInt64BE(bitIndex);
        _version++;
        bool value = this[bitIndex];
        Cardinality += value ? 1 : -1;
        return value;
    }

    public void SetBits(int start, int count) => Change(start, count, static (word, mask) => word | mask);

    public void ClearBits(int start, int count) => Change(start, count, static (word, mask) => word & ~mask);

    public void ToggleBits(int start, int count) => Change(start, count, static (word, mask) => word ^ mask);

    /// <summary>Whether any bit of the range is set. The range may reach beyond the length, but not beyond the words.</summary>
    public bool TestBits(int start, int count)
    {
        bool isAnySet = false;
        for (int word = start / 64; count > 0 && word <= (start + count - 1) / 64; word++)
            isAnySet |= (_words[word] & RangeMask(word, start, start + count)) != 0;
        return isAnySet;
    }

    public void SetAll(bool value)
    {
        if (value ? IsAllSet : IsAllClear) return;
        _words.AsSpan(0, LengthInWords).Fill(value ? ulong.MaxValue : 0);
        ClearAlignmentOnlyBits();
        Cardinality = value ? _length : 0;
        _version++;
    }

    public void Clear() => SetAll(false);

    public BitSet Not()
    {
        for (int i = 0; i < LengthInWords; i++) _words[i] = ~_words[i];
        ClearAlignmentOnlyBits();
        Cardinality = CardinalityZeros;
        _version++;
        return this;
    }

    /// <summary>Removes the bits that the other set lacks. Beyond the other set's last word all bits stay as they are.</summary>
    public BitSet And(BitSet value) => Combine(value, value?.Length == 0 || value == this, static (a, b) => a & b);

    public BitSet Or(BitSet value) => Combine(value, value?.Cardinality == 0 || value == this, static (a, b) => a | b);

    public BitSet Xor(BitSet value) => Combine(value, value?.Cardinality == 0, static (a, b) => a ^ b);

    public BitSet AndNot(BitSet value) => Combine(value, value?.Cardinality == 0, static (a, b) => a & ~b);

    /// <summary>Whether the other set begins with exactly these bits.</summary>
    public bool IsSubsetOf(BitSet other)
    {
        ArgumentNullException.ThrowIfNull(other);
        return other._length >= _length && BitwiseEquals(other, _length);
    }

    /// <summary>Whether this set begins with exactly the bits of the other one.</summary>
    public bool IsSupersetOf(BitSet other)
    {
        ArgumentNullException.ThrowIfNull(other);
        return other.IsSubsetOf(this);
    }

    /// <summary>Whether any place is alike in both sets, set or clear. What the last words have to spare counts as well.</summary>
    public bool Overlaps(BitSet other) => AnyCommon(other, static (a, b) => ~(a ^ b));

    /// <summary>Whether any place is set in both sets.</summary>
    public bool OverlapsSansZeros(BitSet other) => AnyCommon(other, static (a, b) => a & b);

    /// <summary>The first place of that state from the given one on; -1 when there is none.</summary>
    public int NextBitIndex(int startBitIndex, bool stateFilter) => NextBitIndexUnsafe(Require(startBitIndex), stateFilter);

    public int NextSetBitIndex(int startBitIndex) => NextBitIndex(startBitIndex, true);

    public int NextClearBitIndex(int startBitIndex) => NextBitIndex(startBitIndex, false);

    private int NextBitIndexUnsafe(int startBitIndex, bool stateFilter)
    {
        ulong flip = stateFilter ? 0 : ulong.MaxValue;
        int word = VectorIndexInInt64(startBitIndex);
        ulong candidate = (_words[word] ^ flip) & VectorElementSectionBitMaskInInt64BE(startBitIndex);
        while (candidate == 0)
        {
            if (++word >= _words.Length) return -1;
            candidate = _words[word] ^ flip;
        }

        int index = VectorBitIndexInInt64(word, LeadingZerosCount(candidate));
        return index < _length ? index : -1;
    }

    /// <summary>Gives the room back that a greater length has left.</summary>
    public void TrimExcess() => Array.Resize(ref _words, LengthInWords);

    /// <summary>Longer sets come last, and fuller ones among those of the same length.</summary>
    public int CompareTo(BitSet? other)
    {
        ArgumentNullException.ThrowIfNull(other);
        return _length != other._length ? _length - other._length : Cardinality - other.Cardinality;
    }

    public bool Equals(BitSet? other) => CompareTo(other) == 0 && BitwiseEquals(other!, _length);

    public override bool Equals(object? obj) => obj is BitSet other && Equals(other);

    public override int GetHashCode() => (17 * 23 + _length) * 23 + Cardinality;

    private int Require(int bitIndex) =>
        (uint)bitIndex < (uint)_length ? bitIndex : throw new ArgumentOutOfRangeException(nameof(bitIndex));

    private int RequireEnd(int fromBitIndex, int toBitIndex) =>
        toBitIndex >= Require(fromBitIndex) && toBitIndex <= _length
            ? toBitIndex
            : throw new ArgumentOutOfRangeException(nameof(toBitIndex));

    private static int RequireSection(Array values, int index, int length)
    {
        ArgumentNullException.ThrowIfNull(values);
        if (index < 0 || index >= values.Length) throw new ArgumentOutOfRangeException(nameof(index));
        return length >= 0 && length <= values.Length - index ? length : throw new ArgumentOutOfRangeException(nameof(length));
    }

    private void Change(int start, int count, Func<ulong, ulong, ulong> change)
    {
        if (count > _length - Require(start)) throw new ArgumentOutOfRangeException(nameof(count));
        for (int word = start / 64; count > 0 && word <= (start + count - 1) / 64; word++)
        {
            ulong changed = change(_words[word], RangeMask(word, start, start + count));
            Cardinality += BitCount(changed) - BitCount(_words[word]);
            _words[word] = changed;
        }
    }

    private BitSet Combine(BitSet? value, bool isUnchanged, Func<ulong, ulong, ulong> combine)
    {
        ArgumentNullException.ThrowIfNull(value);
        if (isUnchanged) return this;
        for (int i = 0; i < Math.Min(LengthInWords, value.LengthInWords); i++) _words[i] = combine(_words[i], value._words[i]);
        ClearAlignmentOnlyBits();
        CountBits();
        _version++;
        return this;
    }

    private bool AnyCommon(BitSet other, Func<ulong, ulong, ulong> common)
    {
        ArgumentNullException.ThrowIfNull(other);
        bool isAny = other == this;
        for (int i = 0; !isAny && i < Math.Min(LengthInWords, other.LengthInWords); i++) isAny = common(_words[i], other._words[i]) != 0;
        return isAny;
    }

    private bool BitwiseEquals(BitSet other, int length)
    {
        if (length == 0) return true;
        int last = (length - 1) / 64;
        return _words.AsSpan(0, last).SequenceEqual(other._words.AsSpan(0, last))
            && ((_words[last] ^ other._words[last]) & GetCabooseRetainedBitsMask(length)) == 0;
    }

    private void CountBits()
    {
        Cardinality = 0;
        foreach (ulong word in _words.AsSpan(0, LengthInWords)) Cardinality += BitCount(word);
    }

    private void ClearAlignmentOnlyBits()
    {
        if (_length > 0) _words[LengthInWords - 1] &= GetCabooseRetainedBitsMask(_length);
    }

    /// <summary>The bits of a word that belong to a range.</summary>
    private static ulong RangeMask(int word, int start, int end) =>
        (word == start / 64 ? VectorElementSectionBitMaskInInt64BE(start) : ulong.MaxValue)
        & (word == (end - 1) / 64 ? GetCabooseRetainedBitsMask(end) : ulong.MaxValue);

    /// <summary>The bits of the last word that belong to a length.</summary>
    private static ulong GetCabooseRetainedBitsMask(int length) => ulong.MaxValue << (-length & kUInt64BitMod);
}
