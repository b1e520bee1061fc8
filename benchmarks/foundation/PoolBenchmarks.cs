using System.Collections.Generic;
using BenchmarkDotNet.Attributes;
using CV.Core.CollectionPool;

namespace Lyrra.Benchmarks;

[MemoryDiagnoser]
public class PoolBenchmarks
{
    private readonly Pool<object> _pool = new(() => new object());

    [Benchmark]
    public int Lists()
    {
        using (ListPool<string>.Use(out List<string> list)) return list.Count;
    }

    [Benchmark]
    public int Arrays()
    {
        using (ArrayPool<object>.Use(3, out object[] array)) return array.Length;
    }

    [Benchmark]
    public int Dictionaries()
    {
        using (DictionaryPool<string, object>.Use(out Dictionary<string, object> dictionary)) return dictionary.Count;
    }

    [Benchmark]
    public object Objects()
    {
        using (_pool.Use(out object item)) return item;
    }
}
