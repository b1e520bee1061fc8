/*
 * Keeps a list of bits in 64-bit words inside a container of type T, with bit i in word i >> 6.
 * The indexer is the way in for writes: it makes room through Reserve, flips the bit, and keeps
 * the length and the number of set bits up to date. Reads go through Word, which gives zero behind
 * the last word, so that lists of different lengths can be compared and hashed as numbers with
 * leading zeros.
 */
using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A growing list of bits that compares as one large number, bit 0 being the lowest. Copies share a container that is a class: write to
/// one of them only.
/// </summary>
public struct BitField<T> : ICollection<bool>, ICollection, IComparable<BitField<T>>, IEquatable<BitField<T>>
    where T : IContainer<ulong>, new()
{
    /// <summary>
    /// Null until the first write, so a default BitField is a valid empty list.
    /// </summary>
    private T? _values;
    /// <summary>
    /// Lies in the struct, not in the container. A write through one copy therefore leaves this
    /// number and the length of another copy as they were, even where both share the words.
    /// </summary>
    private int _setCount;
    private int _count;

    public readonly int Count => _count;

    public readonly int SetCount => _setCount;

    private readonly int WordCount => _values is null ? 0 : _values.Count;

    /// <summary>Reads false beyond the end. Writing there makes the list longer.</summary>
    public bool this[int index]
    {
        readonly get
        {
            if (index < 0) throw new IndexOutOfRangeException("index_");
            // A shift of a ulong uses only the low six bits of its count, so the whole index can
            // be given: bit 70 is in word 1, shifted by 70 & 63 = 6.
            return index < _count && (Word(index >> 6) >> index & 1) != 0;
        }
        set
        {
            if (index < 0) throw new IndexOutOfRangeException();
            // Needed even when a clear bit is written, as the length may grow. Writing bit 130 of
            // an empty list makes three words and a length of 131.
            Reserve(index >> 6);
            if (this[index] != value)
            {
                // The bit is known to differ here, so flipping it sets it right, and the number of
                // set bits changes by exactly one.
                _values![index >> 6] ^= 1UL << index;
                _setCount += value ? 1 : -1;
            }

            _count = Math.Max(_count, index + 1);
        }
    }

    /// <summary>The places of the set bits.</summary>
    public readonly IEnumerable<int> Indexes
    {
        get
        {
            for (int word = 0; word < WordCount; word++)
            {
                // Each step removes the lowest set bit: 1100 & 1011 leaves 1000, so places 2 and 3
                // come out in turn. Bit 5 of word 1 gives 64 | 5 = 69.
                for (ulong rest = Word(word); rest != 0; rest &= rest - 1) yield return word << 6 | Bits.TrailingZerosCount(rest);
            }
        }
    }

    public void Add(bool value) => this[_count] = value;

    public void Clear()
    {
        _values?.Clear();
        _setCount = _count = 0;
    }

    /// <summary>
    /// Looks at the two counts only: a clear bit exists when fewer bits are set than the list is
    /// long.
    /// </summary>
    public readonly bool Contains(bool value) => value ? _setCount != 0 : _setCount != _count;

    public readonly void CopyTo(bool[] array_, int index) => CopyTo((Array)array_, index);

    public readonly void CopyTo(Array array_, int index_)
    {
        ArgumentNullException.ThrowIfNull(array_);
        if (index_ < 0 || index_ >= array_.Length) throw new ArgumentOutOfRangeException(nameof(index_));
        if (array_.Length - index_ < _count) throw new ArgumentException("The destination is not large enough");
        foreach (bool bit in this) array_.SetValue(bit, index_++);
    }

    public readonly IEnumerator<bool> GetEnumerator()
    {
        // An iterator of a struct works on a copy of it, so the walk ends at the length the list
        // had when it began.
        for (int i = 0; i < _count; i++) yield return this[i];
    }

    /// <summary>The bits of a word, the lowest first.</summary>
    public static IEnumerable<bool> GetBits(ulong field, int count = 64)
    {
        // Without the test for 64 the shift would wrap around, and place 64 would repeat bit 0.
        // Places from 64 on give false.
        for (int i = 0; i < count; i++) yield return i < 64 && (field >> i & 1) != 0;
    }

    public readonly int CompareTo(BitField<T> other)
    {
        // Starts at the highest word of the longer list, since the first difference from the top
        // decides. A list with only bit 64 set is larger than one with bits 0 to 63 set.
        for (int word = Math.Max(WordCount, other.WordCount) - 1; word >= 0; word--)
        {
            if (Word(word) != other.Word(word)) return Word(word).CompareTo(other.Word(word));
        }

        return 0;
    }

    /// <summary>True when the same bits are set, whatever the lengths.</summary>
    public readonly bool Equals(BitField<T> other) => _setCount == other._setCount && CompareTo(other) == 0;

    public readonly override bool Equals(object? obj) => obj is BitField<T> other && Equals(other);

    /// <summary>
    /// Skips zero words at the top, because lists that differ only in those are equal and must hash
    /// alike: the words 5 and 5, 0 both give 17 * 31 + 5 = 532. The hash changes with the bits, so
    /// don't write to a list that serves as a key.
    /// </summary>
    public readonly override int GetHashCode()
    {
        int hash = 17;
        bool hasStarted = false;
        for (int i = WordCount - 1; i >= 0; i--)
        {
            ulong word = Word(i);
            hasStarted |= word != 0;
            if (hasStarted) hash = hash * 31 + ((int)word ^ (int)(word >> 32));
        }

        return hash;
    }

    public static bool operator ==(BitField<T> a, BitField<T> b) => a.Equals(b);
    public static bool operator !=(BitField<T> a, BitField<T> b) => !a.Equals(b);
    public static bool operator <(BitField<T> a, BitField<T> b) => a.CompareTo(b) < 0;
    public static bool operator >(BitField<T> a, BitField<T> b) => a.CompareTo(b) > 0;
    public static bool operator <=(BitField<T> a, BitField<T> b) => a.CompareTo(b) <= 0;
    public static bool operator >=(BitField<T> a, BitField<T> b) => a.CompareTo(b) >= 0;

    readonly bool ICollection<bool>.IsReadOnly => false;
    readonly bool ICollection.IsSynchronized => false;
    readonly object ICollection.SyncRoot => null!;
    readonly bool ICollection<bool>.Remove(bool item) => throw new NotSupportedException();
    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private readonly ulong Word(int index) => index < WordCount ? _values![index] : 0;

    /// <summary>
    /// Adds zero words until the given one exists. A fixed-size container that is too short raises
    /// an exception instead.
    /// </summary>
    private void Reserve(int word)
    {
        _values ??= new T();
        while (_values.Count <= word)
        {
            if (_values.IsFixedSize) throw new InvalidOperationException("Unable to resize fixed-size container");
            _values.Add(0);
        }
    }

    /// <summary>The place of a bit: its word, and the bit in that word.</summary>
    public struct BitIndex(int field, int bit)
    {
        public int Field = field;
        public int Bit = bit;

        public BitIndex(int index) : this(0, 0) => Index = index;

        public int Index
        {
            readonly get => GetIndex(Field, Bit);
            set => GetBitIndex(value, out Field, out Bit);
        }

        /// <summary>
        /// Index 70 becomes word 1, bit 6.
        /// </summary>
        public static void GetBitIndex(int index, out int field, out int bit) => (field, bit) = (index >> 6, index & 63);

        /// <summary>
        /// Undoes GetBitIndex. The parts are joined by OR, so the bit has to be within 0 to 63.
        /// </summary>
        public static int GetIndex(int field, int bit) => bit | field << 6;
    }
}
