using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Simulation;

namespace Lyrra.Tests.Presentation;

/// <summary>A scope in which effects run as in a story, with a clock that the test moves on.</summary>
public abstract class EffectTest
{
    private readonly List<string> _log = [];

    protected EffectTest()
    {
        Queue = new SerialTaskScheduler(Clock);
        Async = new ParallelTaskScheduler(Clock);
        Scope = Context.Create(ScriptFunctions.Context)
            .Set("task_manager", Queue)
            .Set("async_task_manager", Async)
            .Set("time_provider", Clock)
            .Set("task_index", Index)
            .Set("event_dispatcher", Events)
            .Set("value_scope", "UX");
    }

    private protected SimClock Clock { get; } = new();

    protected SerialTaskScheduler Queue { get; }

    protected ParallelTaskScheduler Async { get; }

    protected TaskCollection Index { get; } = new();

    protected EventDispatcher Events { get; } = new();

    protected Context Scope { get; }

    /// <summary>The notes since the last reading.</summary>
    protected string Read()
    {
        string text = string.Join(' ', _log);
        _log.Clear();
        return text;
    }

    private protected CallEffect Note(string text) => new(_ => _log.Add(text));

    /// <summary>Notes what the names mean where the effect runs.</summary>
    private protected CallEffect NoteOf(params string[] names) =>
        new(scope => _log.Add(string.Join(':', names.Select(name => TextOf(scope.ScriptGet(name))))));

    protected static string TextOf(object? value) => value.UnwrapGettable() as string ?? ScriptFunctions.Print(value);

    protected void Run(params IExecutable[] effects) => effects.QueueAll(Scope);

    /// <summary>The notes of the frame after so many seconds.</summary>
    protected string After(double seconds)
    {
        Clock.Advance(seconds);
        Queue.Update();
        Async.Update();
        return Read();
    }

    protected static string MessageOf(Action action)
    {
        Exception? error = Xunit.Record.Exception(action);
        while (error is ExecutableException { InnerException: { } inner }) error = inner;
        return error?.Message ?? "";
    }
}
