using System;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace CV.Core.Collections;

/// <summary>
/// A stack whose pushes give a handle. Ending it pops back to the depth before that push; a handle whose push is already gone ends
/// without effect. Slots are used again, so that a push after a pop allocates nothing.
/// </summary>
public class ScopedStack<T> : IReadOnlyCollection<T>
{
    private readonly List<StackItem> _data;

    public ScopedStack() => _data = [];

    public ScopedStack(int capacity) => _data = new List<StackItem>(capacity);

    public int Count { get; private set; }

    public ScopeContext Push(T value)
    {
        var context = new ScopeContext(this);
        var item = new StackItem { Value = value, Version = context.Version };
        if (Count < _data.Count) _data[Count] = item;
        else _data.Add(item);
        Count++;
        return context;
    }

    public void UnwindStack(int count)
    {
        if (count < 0 || count > Count) throw new ArgumentOutOfRangeException(nameof(count));
        if (count > 0) UnwindStackTo(Count - count);
    }

    public void Clear() => UnwindStackTo(0);

    public Enumerator GetEnumerator() => new(this);

    protected virtual void UnwindStackTo(int index)
    {
        Span<StackItem> items = CollectionsMarshal.AsSpan(_data);
        for (int i = Count - 1; i >= index; i--) ClearValue(ref items[i].Value);
        Count = index;
    }

    protected virtual void ClearValue(ref T value) => value = default!;

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private struct StackItem
    {
        public T Value;

        /// <summary>How often the slot was used before: tells a live handle from one of an earlier push.</summary>
        public int Version;
    }

    public readonly struct ScopeContext
    {
        private readonly ScopedStack<T>? _stack;

        internal ScopeContext(ScopedStack<T>? stack)
        {
            _stack = stack;
            if (stack is null) return;
            Index = stack.Count;
            Version = Index < stack._data.Count ? stack._data[Index].Version + 1 : 0;
        }

        public int Index { get; }

        public int Version { get; }

        public void End()
        {
            if (_stack is not null && Index < _stack.Count && _stack._data[Index].Version == Version) _stack.UnwindStackTo(Index);
        }
    }

    /// <summary>Walks from the top to the bottom.</summary>
    public struct Enumerator(ScopedStack<T>? stack) : IEnumerator<T>
    {
        private int _index = stack?.Count ?? -1;

        public readonly T Current => _index < (stack?.Count ?? 0)
            ? stack!._data[_index].Value
            : throw new InvalidOperationException("collection modified; index no longer valid");

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => _index >= 0 && --_index >= 0;

        public void Reset() => _index = stack?.Count ?? -1;

        public readonly void Dispose()
        {
        }
    }
}
