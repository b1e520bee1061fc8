/*
 * Makes a BitSet usable as a collection, and gives enumerators over all its bits or over the
 * places of the set or clear ones. Both enumerators are structs that note the last index and the
 * version of the set when they are made, start before the first bit, and share RequireStarted for
 * the checks behind Current. The version is compared in Reset, through RequireVersion, and not in
 * MoveNext. Interface members that would add, remove or look for a single bit raise
 * NotSupportedException.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Threading;

namespace CV.Core;

/// <remarks>As a collection a set holds its bits, and counts those that are set.</remarks>
public partial class BitSet : ICollection<bool>, ICollection
{
    /// <summary>
    /// Made on the first use of SyncRoot.
    /// </summary>
    private object? _syncRoot;

    /// <summary>The places of the set bits, in order.</summary>
    public EnumeratorWrapper<int, StateFilterEnumerator> SetBitIndices => new(new StateFilterEnumerator(this, true));

    /// <summary>The places of the clear bits, in order.</summary>
    public EnumeratorWrapper<int, StateFilterEnumerator> ClearBitIndices => new(new StateFilterEnumerator(this, false));

    /// <summary>
    /// A foreach over a BitSet takes this struct directly; the interface versions below box it.
    /// </summary>
    public StateEnumerator GetEnumerator() => new(this);

    IEnumerator<bool> IEnumerable<bool>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Writes every bit, so the array needs room for the whole length, not for the Count of the
    /// collection: a set of 10 bits with 3 set counts 3 and writes 10.
    /// </summary>
    public void CopyTo(bool[] array, int arrayIndex)
    {
        foreach (bool bit in this) array[arrayIndex++] = bit;
    }

    /// <summary>Copies bits into booleans, and whole words into words or into bytes, the lowest first.</summary>
    public void CopyTo(Array array, int arrayIndex)
    {
        switch (array)
        {
            case bool[] booleans: CopyTo(booleans, arrayIndex); break;
            case ulong[]: Array.Copy(_words, 0, array, arrayIndex, LengthInWords); break;
            // BlockCopy counts in bytes, hence the product. The target offset is in bytes as well,
            // which for a byte array equals the index.
            case byte[]: Buffer.BlockCopy(_words, 0, array, arrayIndex, LengthInWords * UnderlyingWordSize); break;
            default: throw new ArgumentException($"Array type unsupported {array.GetType().Name}");
        }
    }

    int ICollection<bool>.Count => Cardinality;
    int ICollection.Count => Cardinality;
    bool ICollection<bool>.IsReadOnly => false;
    bool ICollection.IsSynchronized => false;
    /// <summary>
    /// Threads that ask at the same time all get the same object.
    /// </summary>
    public object SyncRoot => LazyInitializer.EnsureInitialized(ref _syncRoot, static () => new object());
    void ICollection<bool>.Add(bool item) => throw new NotSupportedException();
    bool ICollection<bool>.Remove(bool item) => throw new NotSupportedException();
    bool ICollection<bool>.Contains(bool item) => throw new NotSupportedException();

    /// <summary>
    /// An index of -1 means not started, and one behind the last means finished. The order matters
    /// for an empty set, whose last index is -1 too: it counts as not started until MoveNext puts
    /// the index at 0.
    /// </summary>
    private static T RequireStarted<T>(int bitIndex, int lastIndex, T current) =>
        bitIndex < 0 ? throw new InvalidOperationException("Enumeration has not started")
        : bitIndex > lastIndex ? throw new InvalidOperationException("Enumeration already finished")
        : current;

    private void RequireVersion(int version)
    {
        if (version != _version)
            throw new InvalidOperationException("Collection was modified; enumeration operation may not execute.");
    }

    /// <summary>Walks over all bits. Changes are noticed by <see cref="Reset"/> alone.</summary>
    public struct StateEnumerator(BitSet set) : IEnumerator<bool>
    {
        private readonly int _lastIndex = set._length - 1;
        private readonly int _version = set._version;
        private int _bitIndex = -1;
        private bool _current;

        public readonly bool Current => RequireStarted(_bitIndex, _lastIndex, _current);

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (_bitIndex >= _lastIndex)
            {
                // With an unchanged length this is one behind the last index, so Current raises an
                // exception and further calls land here again.
                _bitIndex = set._length;
                return false;
            }

            _current = set[++_bitIndex];
            return true;
        }

        public void Reset()
        {
            // Raises an exception if the set has changed since this enumerator was made, so a walk
            // can be repeated only over the same bits.
            set.RequireVersion(_version);
            _bitIndex = -1;
        }

        public readonly void Dispose()
        {
        }
    }

    /// <summary>Walks over the places of the set or of the clear bits. Changes are noticed by <see cref="Reset"/> alone.</summary>
    public struct StateFilterEnumerator(BitSet set, bool stateFilter) : IEnumerator<int>
    {
        private readonly int _lastIndex = set._length - 1;
        private readonly int _version = set._version;
        /// <summary>
        /// Matches still to come. With only bits 3 and 7 set among 1000, the third MoveNext ends
        /// without searching the other 992 places.
        /// </summary>
        private int _remaining = stateFilter ? set.Cardinality : set.CardinalityZeros;
        private int _bitIndex = -1;

        public readonly int Current => RequireStarted(_bitIndex, _lastIndex, _bitIndex);

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            // The tests come first, so the search starts no further than the last index. A
            // negative result means that no match is left.
            int next = _remaining > 0 && _bitIndex < _lastIndex ? set.NextBitIndexUnsafe(_bitIndex + 1, stateFilter) : -1;
            _bitIndex = next < 0 ? set._length : next;
            // Falls below zero when MoveNext is called after the end, which the test above also
            // takes as finished.
            _remaining--;
            return next >= 0;
        }

        public void Reset()
        {
            set.RequireVersion(_version);
            // Replaces the whole struct, which counts the matches afresh and puts the index back
            // to -1.
            this = new(set, stateFilter);
        }

        public readonly void Dispose()
        {
        }
    }
}
