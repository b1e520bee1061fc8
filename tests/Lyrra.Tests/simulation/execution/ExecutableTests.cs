using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ExecutableTests
{
    private readonly SimClock _clock = new();
    private readonly SerialTaskScheduler _tasks;
    private readonly Context _scope;
    private readonly List<string> _runs = [];

    public ExecutableTests()
    {
        _tasks = new SerialTaskScheduler(_clock);
        _scope = Context.Create(ScriptFunctions.Context).Set("task_manager", _tasks).Set("context_name", "inn");
    }

    private CallEffect Note(string text) => new(_ => _runs.Add(text));

    private CallEffect Wait(string text) => new(_ =>
    {
        _runs.Add(text);
        _tasks.Wait(TimeSpan.FromSeconds(1));
    });

    [Fact]
    public void What_follows_a_wait_comes_in_order_and_nested_steps_come_first()
    {
        var nested = new CallEffect(scope => new List<IExecutable> { Wait("nested"), Note("nested too") }.QueueAll(scope));
        new List<IExecutable> { Note("now"), Wait("wait"), nested, Note("last") }.QueueAll(_scope);
        Assert.Equal(["now", "wait"], _runs);
        new AtOnce(_runs).Queue(_scope);
        _clock.Advance(1);
        _tasks.Update();
        Assert.Equal(["now", "wait", "at once", "nested"], _runs);
        _clock.Advance(1);
        _tasks.Update();
        Assert.Equal(("nested too last", 0), (string.Join(' ', _runs[4..]), _tasks.Count));

        new List<IExecutable> { Wait("a"), Note("b") }.QueueAll(Context.Create());
        Assert.Equal(["a", "b"], _runs[6..]);
    }

    [Fact]
    public void An_error_names_the_effect_and_its_scope_and_ends_the_run()
    {
        var cause = new InvalidTimeZoneException();
        var failing = new CallEffect(_ => throw cause);
        IExecutable[] effects = [Note("first"), failing, Note("never")];
        foreach (Action<IScriptInspectable?> run in new[] { effects.ExecuteAll, scope => effects.QueueAll(scope) })
        {
            var error = Assert.Throws<ExecutableException>(() => run(_scope));
            Assert.Equal(($"Failed to Execute: {typeof(CallEffect)} Context: inn", cause), (error.Message, error.InnerException));
        }
        Assert.Equal(["first", "first"], _runs);
        Assert.EndsWith(" Context: ???", Assert.Throws<ExecutableException>(() => effects.ExecuteAll(null)).Message, StringComparison.Ordinal);

        // A block leaves it to its effects, and so does a task, which ends all the same.
        Assert.Same(cause, Assert.Throws<ExecutableException>(() => new[] { CallEffect.Block(_ => throw cause) }.ExecuteAll(_scope)).InnerException);
        new List<IExecutable> { Wait(""), failing, Note("after") }.QueueAll(_scope);
        _clock.Advance(1);
        Assert.Same(cause, Record.Exception(_tasks.Update));
        _tasks.Update();
        Assert.Equal(("after", 0), (_runs[^1], _tasks.Count));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Effects_that_run_themselves_end_with_a_readable_error(bool isQueued)
    {
        var effects = new List<IExecutable>();
        effects.Add(new CallEffect(scope =>
        {
            if (isQueued) effects.QueueAll(scope, new ParallelTaskScheduler(_clock));
            else effects.ExecuteAll(scope);
        }));
        Exception? error = null;
        var thread = new Thread(() => error = Record.Exception(() => effects.ExecuteAll(_scope)), 1 << 20);
        thread.Start();
        thread.Join();
        int depth = 0;
        for (Exception? inner = error; inner is not null; inner = inner.InnerException) depth++;
        Assert.IsType<ExecutableException>(error);
        Assert.Equal((100, typeof(InsufficientExecutionStackException)), (depth, error.GetBaseException().GetType()));
        Assert.NotEmpty(error.ToString());
    }

    [Fact]
    public void Named_effects_lie_over_those_of_outer_scopes()
    {
        CallEffect greet = Note("greet"), leave = Note("leave"), wave = Note("wave");
        _scope.MergeNamedEffects(new Dictionary<string, IExecutable> { ["greet"] = greet, ["leave"] = leave });
        Context inner = Context.Create(_scope).SetNamedEffect("greet", wave).SetNamedEffect("rest", (IExecutable?)null);
        object? Named(IScriptInspectable scope, string name) => scope.ScriptInspect("named_effects", name);
        Rows.AreEqual(
            (greet, Named(_scope, "greet")), (wave, Named(inner, "greet")), (leave, Named(inner, "leave")), (null, Named(_scope, "rest")),
            ("", Named(inner, "rest")));
    }

    [Fact]
    public void Code_stands_for_effects_and_effects_for_code()
    {
        Context scope = _scope.WithNamedEffects(new Dictionary<string, Action> { ["greet"] = () => _runs.Add("hello") })
            .SetNamedEffect("pay", (string? who, int gold, FixedPointNumber tip) => _runs.Add($"{who} {gold} {tip}"), "who", "gold", "tip");
        Context quiet = scope.WithNamedEffect("greet", (Action?)null);

        // Values of the caller's scope come before the parameters. One that is missing, or of another type, is zero.
        foreach (Context caller in new[] { scope, quiet, Context.Create(scope).Set("gold", 7) })
        {
            Effects.Make<ExecuteEffect>(("Executable", Name("named_effects")["greet"])).Execute(caller);
            var pay = new ExecuteEffect
            {
                Executable = Name("named_effects")["pay"], Params = new() { ["gold"] = Value(5), ["tip"] = Value("none") },
                ParamsExp = Dict(("gold", 1), ("who", "Ann")),
            };
            pay.Execute(caller);
        }
        Assert.Equal(["hello", "Ann 5 0", "Ann 5 0", "hello", "Ann 7 0"], _runs);

        _runs.Clear();
        IExecutable sum = new CallEffect(inner => _runs.Add($"{inner.ScriptGet("a")}{inner.ScriptGet("b")}"));
        sum.ToAction<int, string>(_scope, "a", "b")(1, "x");
        new[] { Wait("wait"), sum }.ToAction<int>(_scope, "a")(2);
        new[] { sum }.ToAction(_scope)();
        Assert.Equal(["1x", "wait"], _runs);
        _clock.Advance(1);
        _tasks.Update();
        Assert.Equal(["2", ""], _runs[2..]);
    }

    [Fact]
    public void An_effect_runs_what_an_expression_names_with_effects_for_it_to_call()
    {
        _scope.Set("target", CallEffect.Block(
            scope => ((IEnumerable<IExecutable>)scope.ScriptInspect("named_effects", "inner_effects")!).ExecuteAll(scope)));
        new ExecuteEffect { Executable = Name("target"), InnerEffects = [Note("inner")] }.Execute(_scope);
        Assert.Equal(["inner"], _runs);

        new ExecuteEffect { Executable = Optional(Name("nothing")) }.Execute(_scope);
        _scope.Set("nothing", null);
        Assert.Equal(
            "Unable to find executable: nothing",
            Assert.Throws<InvalidOperationException>(() => new ExecuteEffect { Executable = Name("nothing") }.Execute(_scope)).Message);
        Assert.Equal("Unable to find executable: ", Assert.Throws<InvalidOperationException>(() => new ExecuteEffect().Execute(_scope)).Message);
    }

    private sealed class AtOnce(List<string> runs) : Effect, INonQueueable
    {
        public override void Execute(IScriptInspectable? context) => runs.Add("at once");
    }
}
