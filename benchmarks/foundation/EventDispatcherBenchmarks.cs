/*
 * Compares publishing through EventDispatcher with raising a C# event. Subscribe registers the
 * same ten handlers with both, so either benchmark ends in ten increments.
 */
using System;
using BenchmarkDotNet.Attributes;
using CV.Core;

namespace Lyrra.Benchmarks;

[MemoryDiagnoser]
public class EventDispatcherBenchmarks
{
    private readonly EventDispatcher _dispatcher = new();
    /// <summary>
    /// Made once, so that Publish doesn't count its allocation. Its name has to match the one given
    /// to AddSubscriber.
    /// </summary>
    private readonly Event _event = new NamedEvent("name");

    private event Action? Plain;

    [GlobalSetup]
    public void Subscribe()
    {
        for (int i = 0; i < 10; i++)
        {
            var handler = new Handler();
            Plain += handler.OnChange;
            _dispatcher.AddSubscriber("name", handler);
        }
    }

    [Benchmark(Baseline = true)]
    public void CSharpEvent() => Plain!();

    [Benchmark]
    public void Publish() => _dispatcher.Publish(_event);

    private class Handler : IEventHandler
    {
        private int _changes;

        public void OnChange() => _changes++;

        public void OnEvent(IEventScope?[] scopes, Event happened) => _changes++;
    }
}
