/*
 * Times small helpers for strings and dictionaries on fixed inputs; the benchmarks are independent
 * of each other and have no baseline.
 */
using System.Collections.Generic;
using BenchmarkDotNet.Attributes;
using CV.Core;

namespace Lyrra.Benchmarks;

[MemoryDiagnoser]
public class HelperBenchmarks
{
    private readonly Dictionary<int, int> _dictionary = new(10_000);

    [Benchmark]
    public int StringHash() => "System.Collections.Generic.List`1[System.Object]".GetDeterministicHashCode();

    [Benchmark]
    public string ScriptName() => "MaxItemCount".Scriptify();

    [Benchmark]
    public string ScriptNameOfAScriptName() => "max_item_count".Scriptify();

    /// <summary>Removes 1,000 entries out of 10,000, which are put back first.</summary>
    [Benchmark]
    public int DictionaryRemoval()
    {
        // Restores the keys 0, 10, 20 and so on that the last run removed. This refill is part of
        // the measured time.
        for (int i = 0; i < 10_000; i++) _dictionary[i] = i;
        return _dictionary.RemoveAll(static (key, _) => key % 10 == 0);
    }
}
