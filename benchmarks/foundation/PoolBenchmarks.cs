/*
 * Compares pooled collections and objects with newly allocated ones. Each category has a baseline
 * of its own, so a ratio relates a pooled benchmark to the new one of the same kind. The pooled
 * ones borrow in a using statement, which gives the object back on leaving, so later runs can get
 * it again.
 */
using System.Collections.Generic;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using CV.Core.CollectionPool;

namespace Lyrra.Benchmarks;

/// <summary>Objects that a pool hands out and takes back, beside a new one each time.</summary>
[MemoryDiagnoser]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory), CategoriesColumn]
public class PoolBenchmarks
{
    private static readonly string[] _keys = ["a", "b", "c", "d", "e"];

    private readonly Pool<object> _pool = new(() => new object());

    [Benchmark(Baseline = true), BenchmarkCategory("Lists")]
    public int NewLists() => Fill(new List<string>());

    [Benchmark, BenchmarkCategory("Lists")]
    public int Lists()
    {
        using (ListPool<string>.Use(out List<string> list)) return Fill(list);
    }

    [Benchmark(Baseline = true), BenchmarkCategory("Arrays")]
    public object NewArrays() => new object[3];

    [Benchmark, BenchmarkCategory("Arrays")]
    public object Arrays()
    {
        // The result is returned to keep the work from being optimized away. By then the using has
        // ended the loan, so the caller isn't to use the array.
        using (ArrayPool<object>.Use(3, out object[] array)) return array;
    }

    [Benchmark(Baseline = true), BenchmarkCategory("Dictionaries")]
    public int NewDictionaries() => Fill(new Dictionary<string, object>());

    [Benchmark, BenchmarkCategory("Dictionaries")]
    public int Dictionaries()
    {
        using (DictionaryPool<string, object>.Use(out Dictionary<string, object> dictionary)) return Fill(dictionary);
    }

    [Benchmark(Baseline = true), BenchmarkCategory("Objects")]
    public object NewObjects() => new object();

    [Benchmark, BenchmarkCategory("Objects")]
    public object Objects()
    {
        using (_pool.Use(out object item)) return item;
    }

    private static int Fill(List<string> list)
    {
        // Ten items make a new List grow three times, to 4, 8 and 16 places, which is part of what
        // NewLists costs.
        for (int i = 0; i < 10; i++) list.Add("");
        return list.Count;
    }

    private static int Fill(Dictionary<string, object> dictionary)
    {
        foreach (string key in _keys) dictionary[key] = key;
        return dictionary.Count;
    }
}
