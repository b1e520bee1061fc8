using System;
using System.Buffers;

namespace CV.Core.Collections;

/// <summary>
/// A short-lived stack over rented storage. A value: it is changed by reference through <see cref="ScratchStack"/>, never copied, and
/// disposed once. A <c>using</c> variable can't be passed by reference, so it takes a <c>finally</c>.
/// </summary>
public struct ScratchStack<T> : IDisposable
{
    private T[] _buffer;

    public readonly int Count;

    public ScratchStack(int capacity) : this(ArrayPool<T>.Shared.Rent(capacity), 0)
    {
    }

    private ScratchStack(T[] buffer, int count)
    {
        _buffer = buffer;
        Count = count;
    }

    /// <summary>An empty stack that rents nothing before the first push.</summary>
    public static ScratchStack<T> Create() => new([], 0);

    public readonly Span<T> AsSpan() => _buffer.AsSpan(0, Count);

    public readonly Memory<T> AsMemory() => _buffer.AsMemory(0, Count);

    public readonly ref T Peek()
    {
        if (Count <= 0) throw new InvalidOperationException("Attempt to peek into an empty stack");
        return ref _buffer[Count - 1];
    }

    /// <summary>Gives the storage back as it is: what is still on the stack stays in it.</summary>
    public void Dispose()
    {
        if (_buffer is not null) ArrayPool<T>.Shared.Return(_buffer);
        _buffer = null!;
    }

    internal static ref T Push(ref ScratchStack<T> stack, in T item)
    {
        T pushed = item;
        stack = new(EnsureCapacity(ref stack, stack.Count + 1), stack.Count + 1);
        ref T top = ref stack.Peek();
        top = pushed;
        return ref top;
    }

    internal static void Pop(ref ScratchStack<T> stack, int numToPop)
    {
        int left = Math.Max(stack.Count - numToPop, 0);
        stack._buffer.AsSpan(left, stack.Count - left).Clear();
        stack = new(stack._buffer, left);
    }

    private static T[] EnsureCapacity(ref ScratchStack<T> stack, int desiredSize)
    {
        T[] buffer = stack._buffer;
        if (buffer.Length >= desiredSize) return buffer;
        T[] larger = ArrayPool<T>.Shared.Rent(Math.Max(2 * buffer.Length, desiredSize));
        stack.AsSpan().CopyTo(larger);
        ArrayPool<T>.Shared.Return(buffer, clearArray: true);
        return larger;
    }
}

/// <summary>Changes a scratch stack in its place.</summary>
public static class ScratchStack
{
    /// <summary>Gives the new top, which may be written to.</summary>
    public static ref T Push<T>(ref ScratchStack<T> stack, in T item) => ref ScratchStack<T>.Push(ref stack, item);

    public static T Pop<T>(ref ScratchStack<T> stack)
    {
        T top = stack.Peek();
        ScratchStack<T>.Pop(ref stack, 1);
        return top;
    }

    public static void PopSeveral<T>(ref ScratchStack<T> stack, int numToPop) => ScratchStack<T>.Pop(ref stack, numToPop);

    public static void Clear<T>(ref ScratchStack<T> stack) => ScratchStack<T>.Pop(ref stack, stack.Count);
}
