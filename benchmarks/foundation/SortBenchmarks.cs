/*
 * Compares List.Sort with StableSort on the same shuffled numbers. Shuffle runs once with a fixed
 * seed, and Refill brings that order back before each sort, as otherwise later runs would sort a
 * sorted list.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;

namespace Lyrra.Benchmarks;

/// <summary>10,000 integers with a comparison. Each run copies them first.</summary>
[MemoryDiagnoser]
public class SortBenchmarks
{
    private static readonly Comparison<int> _comparison = (a, b) => a.CompareTo(b);

    private readonly int[] _shuffled = [.. Enumerable.Range(0, 10_000)];
    private readonly List<int> _list = [.. Enumerable.Range(0, 10_000)];

    [GlobalSetup]
    public void Shuffle() => new System.Random(1).Shuffle(_shuffled);

    [Benchmark(Baseline = true)]
    public void ListSort()
    {
        Refill();
        _list.Sort(_comparison);
    }

    [Benchmark]
    public void StableSort()
    {
        Refill();
        _list.StableSort(_comparison);
    }

    /// <summary>
    /// Writes straight over the list's storage, which needs the list to keep at least as many items
    /// as the array.
    /// </summary>
    private void Refill() => _shuffled.CopyTo(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_list));
}
