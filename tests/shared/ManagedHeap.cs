using System;

namespace Stage.Tests;

/// <summary>What the program's objects take, measured so that two measurements can be compared.</summary>
internal static class ManagedHeap
{
    /// <summary>After a full collection. <see cref="GC.GetTotalMemory"/> can miss megabytes when that has moved objects.</summary>
    public static long Measure()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        GCMemoryInfo heap = GC.GetGCMemoryInfo(GCKind.FullBlocking);
        return heap.HeapSizeBytes - heap.FragmentedBytes;
    }
}
