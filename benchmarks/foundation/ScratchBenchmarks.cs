/*
 * Compares scratch collections with List and HashSet over a whole short life. All four benchmarks
 * add 0 to 99 and return the sum, 4950, which gives the walk a result that can't be dropped.
 */
using System.Collections.Generic;
using BenchmarkDotNet.Attributes;
using CV.Core.Collections;

namespace Lyrra.Benchmarks;

/// <summary>Make one, add 100 items, walk over them, drop it.</summary>
[MemoryDiagnoser]
public class ScratchBenchmarks
{
    [Benchmark]
    public int NewList()
    {
        var list = new List<int>();
        // No capacity is given, so the growth of the list is measured too; the same goes for the
        // set in NewSet.
        for (int i = 0; i < 100; i++) list.Add(i);
        int sum = 0;
        foreach (int item in list) sum += item;
        return sum;
    }

    [Benchmark]
    public int ScratchList()
    {
        using ScratchList<int> list = CV.Core.Collections.ScratchList.Create<int>();
        for (int i = 0; i < 100; i++) list.Add(i);
        int sum = 0;
        foreach (int item in list) sum += item;
        return sum;
    }

    [Benchmark]
    public int NewSet()
    {
        var set = new HashSet<int>();
        for (int i = 0; i < 100; i++) set.Add(i);
        int sum = 0;
        foreach (int item in set) sum += item;
        return sum;
    }

    [Benchmark]
    public int ScratchSet()
    {
        using ScratchSet<int> set = CV.Core.Collections.ScratchSet.Create<int>();
        for (int i = 0; i < 100; i++) set.Add(i);
        int sum = 0;
        foreach (int item in set) sum += item;
        return sum;
    }
}
