using System;
using System.Buffers;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>
/// A short-lived list over a rented array: its maker disposes it once. It is a small value. A copy shares the array but not the count;
/// copies, spans and references taken before the list grows must not be used afterwards. Indexes are checked against
/// <see cref="Capacity"/> only.
/// </summary>
public partial struct ScratchList<T> : IDisposable
{
    public static readonly ScratchList<T> Empty = new(null, 0);

    private T[]? _buffer;
    private int _count;

    public ScratchList(int capacity) : this(Rent(capacity, 0), 0) { }

    /// <summary>Takes over an array that was rented from the shared pool.</summary>
    public ScratchList(T[]? array, int count)
    {
        _buffer = array ?? [];
        _count = count;
    }

    public static ScratchList<T> Create<C>(C? range) where C : IEnumerable<T>
    {
        var list = new ScratchList<T>();
        list.AddRange(range);
        return list;
    }

    public readonly int Count => _count;

    public readonly int Capacity => _buffer?.Length ?? 0;

    public readonly ref T this[int i] => ref _buffer![i];

    public readonly ref T Front => ref _buffer![0];

    public readonly ref T Back => ref _buffer![_count - 1];

    public ref T Add(T item) => ref AddByRef(in item);

    public ref T AddByRef(scoped in T item)
    {
        if (_count == Capacity) return ref AddRange(new ReadOnlySpan<T>(in item))[0];
        ref T slot = ref _buffer![_count++];
        slot = item;
        return ref slot;
    }

    /// <returns>The added slots.</returns>
    public Span<T> AddRange(scoped ReadOnlySpan<T> span)
    {
        if (span.IsEmpty) return [];
        T[]? outgrown = Grow(span.Length);
        Span<T> added = _buffer.AsSpan(_count, span.Length);
        span.CopyTo(added);
        _count += span.Length;
        GiveBack(outgrown);
        return added;
    }

    public Span<T> AddRange<C>(C? range) where C : IEnumerable<T>
    {
        int start = _count;
        if (range is ICollection<T> collection)
        {
            int count = collection.Count;
            if (count == 0) return [];
            GiveBack(Grow(count));
            collection.CopyTo(_buffer!, start);
            _count += count;
        }
        else if (range != null)
        {
            if (range is IReadOnlyCollection<T> counted) GiveBack(Grow(counted.Count));
            // The items count only when all of them are there: a sequence that fails adds nothing.
            ScratchList<T> longer = this;
            try
            {
                foreach (T item in range) longer.Add(item);
                _count = longer._count;
            }
            finally
            {
                _buffer = longer._buffer;
            }
        }
        return _buffer.AsSpan(start, _count - start);
    }

    public ref T Insert(int index, T item) => ref InsertRange(index, new ReadOnlySpan<T>(in item))[0];

    public ref T InsertByRef(int index, scoped in T item) => ref Insert(index, item);

    /// <returns>The inserted slots.</returns>
    public Span<T> InsertRange(int index, scoped ReadOnlySpan<T> span)
    {
        if (span.IsEmpty) return [];
        T[]? outgrown = Grow(span.Length);
        MoveTail(index, index + span.Length);
        Span<T> inserted = _buffer.AsSpan(index, span.Length);
        span.CopyTo(inserted);
        _count += span.Length;
        GiveBack(outgrown);
        return inserted;
    }

    public Span<T> InsertRange<C>(int index, C? range) where C : IEnumerable<T>
    {
        using ScratchList<T> items = Create(range);
        return InsertRange(index, items.AsReadOnlySpan());
    }

    public bool Remove(T item)
    {
        int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }

    /// <summary>An index past the end removes the last item.</summary>
    public void RemoveAt(int index) => RemoveRange(index, 1);

    public void RemoveRange(int index, int count)
    {
        if (count < 1) return;
        if (count < _count) MoveTail(index + count, index);
        Array.Clear(_buffer!, _count - count, count);
        _count -= count;
    }

    /// <summary>Takes an item out and puts the last one in its place.</summary>
    public T SwapBackAndRemove(int index)
    {
        T item = _buffer![index];
        _buffer[index] = Back;
        Back = default!;
        _count--;
        return item;
    }

    public void Clear()
    {
        AsSpan().Clear();
        _count = 0;
    }

    /// <summary>Makes room for as many items in all.</summary>
    public void Reserve(int capacity)
    {
        if (capacity > Capacity) GiveBack(Resize(capacity));
    }

    public readonly ScratchList<U> ConvertAll<U>(Func<T, U> converter)
    {
        Contract.RequiresNotNull(converter, nameof(converter));
        return ConvertAll(converter, static (converter, item) => converter(item));
    }

    /// <summary>A new list, for the caller to dispose.</summary>
    public readonly ScratchList<U> ConvertAll<P1, U>(P1 param1, Func<P1, T, U> converter)
    {
        Contract.RequiresNotNull(converter, nameof(converter));
        if (_count == 0) return ScratchList<U>.Empty;
        var converted = new ScratchList<U>(_count);
        foreach (ref readonly T item in AsSpan()) converted.Add(converter(param1, item));
        return converted;
    }

    public readonly void CopyTo(T[] array, int arrayIndex = 0) => CopyTo(0, array, arrayIndex, _count);

    public readonly void CopyTo(int index, T[] array, int arrayIndex, int count)
    {
        Contract.RequiresNotNull(array, nameof(array));
        if (count > 0) Array.Copy(_buffer!, index, array, arrayIndex, count);
    }

    public readonly T[] ToArray() => AsSpan().ToArray();

    public readonly Span<T> AsSpan() => new(_buffer, 0, _count);

    public readonly ReadOnlySpan<T> AsReadOnlySpan() => new(_buffer, 0, _count);

    public readonly Memory<T> AsMemory() => new(_buffer, 0, _count);

    public readonly ReadOnlyMemory<T> AsReadOnlyMemory() => new(_buffer, 0, _count);

    public readonly Enumerator GetEnumerator() => new(this);

    public readonly void Sort() => Sort(0, _count);

    public readonly void Sort(int index, int count) => Sort(index, count, Comparer<T>.Default);

    /// <summary>Equal items may change places. Without a comparer nothing is sorted.</summary>
    public readonly void Sort(IComparer<T>? comparer) => Sort(0, _count, comparer);

    public readonly void Sort(int index, int count, IComparer<T>? comparer)
    {
        if (index < _count && comparer != null) Array.Sort(_buffer!, index, Math.Min(_count - index, count), comparer);
    }

    /// <summary>Gives the array back. The list is then empty and can be used again.</summary>
    public void Dispose()
    {
        GiveBack(_buffer);
        _buffer = [];
        _count = 0;
    }

    /// <summary>Makes room for more items. Returns the old array untouched, since what is to be added may lie in it.</summary>
    private T[]? Grow(int more)
    {
        int needed = _count + more;
        return needed > Capacity ? Resize(Math.Max(2 * Capacity, needed)) : null;
    }

    private T[]? Resize(int capacity)
    {
        T[]? outgrown = _buffer;
        _buffer = Rent(capacity, _count);
        outgrown.AsSpan(0, _count).CopyTo(_buffer);
        return outgrown;
    }

    private readonly void MoveTail(int from, int to)
    {
        if (from < 0 || to < 0) throw new IndexOutOfRangeException();
        if (from < _count) Array.Copy(_buffer!, from, _buffer!, to, _count - from);
    }

    /// <summary>Other users of the shared pool leave their values behind: free slots hold the default here.</summary>
    private static T[] Rent(int capacity, int used)
    {
        T[] buffer = ArrayPool<T>.Shared.Rent(capacity);
        Array.Clear(buffer, used, buffer.Length - used);
        return buffer;
    }

    private static void GiveBack(T[]? buffer)
    {
        if (buffer != null) ArrayPool<T>.Shared.Return(buffer, clearArray: true);
    }

    public struct Enumerator(ScratchList<T> list) : IEnumerator<T>
    {
        private readonly T[]? _data = list._buffer;
        private readonly int _count = list._count;
        private int _index = -1;

        public readonly T Current => _data![_index];

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => _index < _count && ++_index < _count;

        public void Reset() => _index = -1;

        public readonly void Dispose() { }
    }
}

public static class ScratchList
{
    /// <summary>Rents nothing until something is added.</summary>
    public static ScratchList<T> Create<T>() => ScratchList<T>.Empty;

    public static ScratchList<T> Create<T>(int minCapacity) => new(minCapacity);

    public static ScratchList<T> Create<T>(ReadOnlySpan<T> span)
    {
        var list = new ScratchList<T>(span.Length);
        list.AddRange(span);
        return list;
    }

    /// <summary>The items of a sequence as an array of exactly their number.</summary>
    public static TValue[] CreateArray<TList, TValue>(TList collection, int capacity = 0) where TList : IEnumerable<TValue> =>
        CreateArray<TList, TValue, TValue>(collection, static item => item, capacity);

    public static TResult[] CreateArray<TList, TValue, TResult>(TList collection, Func<TValue, TResult> convert, int capacity = 0)
        where TList : IEnumerable<TValue>
    {
        ScratchList<TResult> items = Create<TResult>(capacity);
        try
        {
            foreach (TValue item in collection) items.Add(convert(item));
            return items.ToArray();
        }
        finally
        {
            items.Dispose();
        }
    }

    public static object?[] CreateObjectArray<TList>(TList collection, int capacity = 0) where TList : IEnumerable
    {
        ScratchList<object?> items = Create<object?>(capacity);
        try
        {
            foreach (object? item in collection) items.Add(item);
            return items.ToArray();
        }
        finally
        {
            items.Dispose();
        }
    }
}
