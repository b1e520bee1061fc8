using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>
/// The components or transforms that a list had when the walk began: hooks may change the list meanwhile. All walks share one
/// stack, so that walking allocates nothing.
/// </summary>
internal readonly ref struct Snapshot
{
    private static Component[] _stack = new Component[256];
    private static int _top;

    private readonly int _start;

    private Snapshot(ReadOnlySpan<Component> items)
    {
        _start = _top;
        _top += items.Length;
        if (_top > _stack.Length) Array.Resize(ref _stack, Math.Max(_stack.Length * 2, _top));
        Items = _stack.AsSpan(_start, items.Length);
        items.CopyTo(Items);
    }

    /// <summary>Stays good when the stack grows: the old one is kept as long as it is needed.</summary>
    public Span<Component> Items { get; }

    public static Snapshot Of<T>(List<T>? items) where T : Component =>
        new(ReadOnlySpan<Component>.CastUp<T>(CollectionsMarshal.AsSpan(items)));

    public void Dispose()
    {
        _stack.AsSpan(_start, Items.Length).Clear();
        _top = _start;
    }
}
