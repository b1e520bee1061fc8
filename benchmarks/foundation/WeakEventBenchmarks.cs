/*
 * Compares WeakEvent with a C# event. Subscribe adds the same ten listeners to both, so either
 * benchmark makes ten calls.
 */
using System;
using BenchmarkDotNet.Attributes;
using CV.Core;

namespace Lyrra.Benchmarks;

[MemoryDiagnoser]
public class WeakEventBenchmarks
{
    private readonly WeakEvent _weak = new();
    /// <summary>
    /// Holds the listeners strongly, as Plain does too, so none is collected between runs.
    /// </summary>
    private readonly Listener[] _listeners = new Listener[10];

    private event Action? Plain;

    [GlobalSetup]
    public void Subscribe()
    {
        for (int i = 0; i < _listeners.Length; i++)
        {
            Listener listener = _listeners[i] = new Listener();
            Plain += listener.OnChange;
            _weak.Add(listener.OnChange);
        }
    }

    [Benchmark(Baseline = true)]
    public void CSharpEvent() => Plain!();

    [Benchmark]
    public void Invoke() => _weak.Invoke();

    private class Listener
    {
        private int _changes;

        public void OnChange() => _changes++;
    }
}
