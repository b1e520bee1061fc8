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
    private static Component[] s_stack = new Component[256];
    private static int s_top;

    private readonly int _start;

    private Snapshot(ReadOnlySpan<Component> items)
    {
        _start = s_top;
        s_top += items.Length;
        if (s_top > s_stack.Length) Array.Resize(ref s_stack, Math.Max(s_stack.Length * 2, s_top));
        Items = s_stack.AsSpan(_start, items.Length);
        items.CopyTo(Items);
    }

    /// <summary>Stays good when the stack grows: the old one is kept as long as it is needed.</summary>
    public Span<Component> Items { get; }

    public static Snapshot Of<T>(List<T>? items) where T : Component =>
        new(ReadOnlySpan<Component>.CastUp<T>(CollectionsMarshal.AsSpan(items)));

    public void Dispose()
    {
        s_stack.AsSpan(_start, Items.Length).Clear();
        s_top = _start;
    }
}
