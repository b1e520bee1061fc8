using System;

namespace Stage.Drawing;

/// <summary>Sorts what a camera sees. What has the same rank keeps the order in which it was added.</summary>
internal sealed class DrawOrder
{
    private (ulong Rank, int Item)[] _entries = new (ulong, int)[256];
    private (ulong Rank, int Item)[] _sorted = new (ulong, int)[256];
    private int _count;

    public void Clear() => _count = 0;

    /// <summary>By queue, then by sorting order, then solid things from near to far and transparent ones from far to near.</summary>
    public void Add(int item, int queue, int sortingOrder, float distance)
    {
        if (_count == _entries.Length)
        {
            Array.Resize(ref _entries, _count * 2);
            Array.Resize(ref _sorted, _count * 2);
        }

        uint bits = BitConverter.SingleToUInt32Bits(distance);
        uint nearToFar = (bits & 0x8000_0000) == 0 ? bits | 0x8000_0000 : ~bits;
        ulong rank = (ulong)(ushort)Math.Clamp(queue, 0, ushort.MaxValue) << 48
            | (ulong)(ushort)(Math.Clamp(sortingOrder, short.MinValue, short.MaxValue) - short.MinValue) << 32
            | (queue < RenderQueue.FarToNear ? nearToFar : ~nearToFar);
        _entries[_count++] = (rank, item);
    }

    /// <summary>The items, first those that are drawn first. Holds until the next change.</summary>
    public ReadOnlySpan<(ulong Rank, int Item)> Sort()
    {
        // Byte by byte from the last: each pass keeps the order of the one before. Most bytes are the same for all.
        Span<int> offsets = stackalloc int[256];
        for (int shift = 0; shift < 64; shift += 8)
        {
            offsets.Clear();
            for (int i = 0; i < _count; i++) offsets[(byte)(_entries[i].Rank >> shift)]++;
            if (_count == 0 || offsets[(byte)(_entries[0].Rank >> shift)] == _count) continue;
            for (int i = 0, next = 0; i < 256; i++) (offsets[i], next) = (next, next + offsets[i]);
            for (int i = 0; i < _count; i++) _sorted[offsets[(byte)(_entries[i].Rank >> shift)]++] = _entries[i];
            (_entries, _sorted) = (_sorted, _entries);
        }

        return _entries.AsSpan(0, _count);
    }
}
