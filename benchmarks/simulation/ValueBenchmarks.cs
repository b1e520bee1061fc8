/*
 * Measures named values of a story against plain C# counterparts. Read gets one from a
 * ValueCollection and DictionaryLookup from a dictionary; Change sets a watched value and
 * CSharpEvent raises an ordinary event with as many handlers. Gather collects the serialized
 * values of the whole collection. Setup fills both stores under the same keys and attaches each
 * listener to both the value and the event.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Benchmarks;

/// <summary>What a story does with its values all the time: read one by name, change one that others watch, and save them all.</summary>
[MemoryDiagnoser]
public class ValueBenchmarks
{
    private const int Count = 1000;

    private readonly Dictionary<string, object> _table = [];
    private readonly ValueCollection _collection = new();
    /// <summary>
    /// Key 500 of 1000, built once so that the lookups don't pay for joining the string.
    /// </summary>
    private readonly string _key = Key(Count / 2);

    private readonly VarValue<long> _value = new();
    private readonly List<Listener> _listeners = [];
    private long _next;

    private event Action<object?>? Plain;

    [Params(10, 100)]
    public int Handlers { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        for (int i = 0; i < Count; i++) _table[Key(i)] = new VarValue<long>(i, null);
        _collection.Initialize(Enumerable.Range(0, Count).ToDictionary(Key, _ => (IProtoValue)new ProtoNumber()), null);
        if (_collection.AllValues.Count != Count) throw new InvalidOperationException();
        for (int i = 0; i < Handlers; i++)
        {
            var listener = new Listener();
            _listeners.Add(listener);
            _value.OnChange.Add<object?>(listener.OnChange);
            Plain += listener.OnChange;
        }
    }

    [Benchmark]
    public object DictionaryLookup() => _table[_key];

    [Benchmark]
    public object? Read() => _collection.ScriptTryGet(_key, out object? value) ? value : null;

    /// <summary>
    /// Never null here, since Setup adds at least ten handlers.
    /// </summary>
    [Benchmark]
    public void CSharpEvent() => Plain!(null);

    /// <summary>
    /// The number grows with each run, so two runs in a row never set the same value.
    /// </summary>
    [Benchmark]
    public void Change() => _value.Set(_next++);

    [Benchmark]
    public object Gather() => _collection.GetSerializedValues();

    private static string Key(int index) => "value_" + index;

    private sealed class Listener
    {
        private object? _previous;

        public void OnChange(object? previous) => _previous = previous;
    }

    /// <summary>A number that starts at zero.</summary>
    private sealed class ProtoNumber : ProtoValue
    {
        public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
        {
            var value = new VarValue<long>(0, scope);
            // Asks for the current number at each call. Nothing here changes the collection's
            // numbers, so it is true for each of them during Gather.
            value.SkipIf = () => value.Get() == 0;
            return value;
        }
    }
}
