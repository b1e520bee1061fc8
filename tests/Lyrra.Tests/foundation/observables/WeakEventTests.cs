using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using System.Threading;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class WeakEventTests
{
    private static readonly List<string> _free = [];

    private readonly WeakEvent _event = new();
    private readonly List<object?> _heard = [];

    private void OnChange() => _heard.Add("change");

    private void OnAdd(string? item) => _heard.Add(item);

    private void OnCount(string? item, int count) => _heard.Add(item + count);

    private void Fail() => throw new FormatException("bad");

    [Fact]
    public void Each_handler_gets_the_arguments_it_has_parameters_for()
    {
        _event.Add(OnChange);
        _event.Add<string?>(OnAdd);
        _event.Add((Delegate)OnCount);
        _event.Add<string?>(_heard.AddTwice);

        _event.Invoke();
        _event.Invoke("a");
        Assert.Equal(["change", null, "0", null, null, "change", "a", "a0", "a", "a"], _heard);
    }

    [Fact]
    public void Handlers_run_once_for_each_time_they_were_added_until_they_are_removed()
    {
        WeakEvent changes = _event;
        changes += OnChange;
        changes += OnChange;
        changes.Add<string?>(OnAdd);
        changes.Invoke("a");
        Assert.Equal(["change", "change", "a"], _heard);
        Assert.Same(_event, changes);

        changes -= OnChange;
        changes.Invoke("b");
        Assert.Equal(["change", "change", "a", "b"], _heard);
        changes.Remove<string?>(OnAdd);
        Assert.False(_event.HasWork());
    }

    [Fact]
    public void A_listener_that_nobody_else_holds_is_dropped()
    {
        var alive = new List<string>();
        AddListeners(alive);
        _event.Add(static () => _free.Add("free"));
        GC.Collect();

        _event.Invoke();
        Assert.Equal(["weak action"], alive);
        Assert.Equal(["free"], _free);

        [MethodImpl(MethodImplOptions.NoInlining)]
        void AddListeners(List<string> log)
        {
            _event.Add(() => log.Add("closure"));
            _event.Add(new WeakEvent().Add(log, static target => target.Add("chained")));
            _event.Add(log, static target => target.Add("weak action"));
        }
    }

    [Fact]
    public void Errors_of_handlers_are_raised_together_after_the_last_handler()
    {
        _event.Add(Fail);
        _event.Add(OnChange);
        var error = Assert.Throws<WeakEvent.WeakEventException>(() => _event.Invoke());
        Assert.StartsWith("WeakEvent Exception:\nSystem.FormatException: bad", error.Message);

        _event.Add(() => _event.Invoke());
        _event.Add(Fail);
        error = Assert.Throws<WeakEvent.WeakEventException>(() => _event.Invoke());
        Assert.StartsWith("WeakEvent Exceptions:\n", error.ToString());
        Assert.Equal("Re-entrant WeakEvent.Invoke", error.Exceptions[1].Message);
        Assert.Equal(3, error.Exceptions.Count);
        Assert.Equal(["change", "change"], _heard);
    }

    [Fact]
    public void A_disabled_event_replays_the_last_notification_once()
    {
        _event.Add<string?>(OnAdd);
        using (_event.Disable())
        {
            _event.Disable();
            _event.Invoke("a");
            _event.Invoke("b");
        }
        Assert.Empty(_heard);

        _event.Enabled = true;
        _event.Enabled = true;
        Assert.Equal(["b"], _heard);
        Assert.True(_event.Enabled);

        _event.Disable().Dispose();
        _event.Invoke("c");
        Assert.Equal(["b", "c"], _heard);
    }

    [Fact]
    public void A_chained_event_reports_the_changes_of_another()
    {
        var dependent = new WeakEvent();
        _event.Add(dependent);
        Assert.False(_event.HasWork());
        dependent.Add<string?>(OnAdd);
        Assert.True(_event.HasWork());

        _event.Invoke("a");
        _event.Remove(dependent);
        _event.Invoke("b");
        Assert.Equal(["a"], _heard);
    }

    [Fact]
    public void A_chain_that_is_too_long_is_an_error()
    {
        List<WeakEvent> chain = [_event];
        for (int i = 0; i < 10_000; i++)
        {
            chain.Add(new WeakEvent());
            chain[i].Add(chain[i + 1]);
        }
        Exception? error = null;
        var thread = new Thread(() => error = Record.Exception(() => _event.Invoke()), 256 * 1024);
        thread.Start();
        thread.Join();
        GC.KeepAlive(chain);
        Assert.IsType<WeakEvent.WeakEventException>(error);
    }

    [Fact]
    public void The_error_of_a_long_chain_can_be_read()
    {
        Exception error = new InvalidOperationException("broken");
        for (int i = 0; i < 10_000; i++) error = new WeakEvent.WeakEventException([error]);
        string text = "";
        var thread = new Thread(() => text = error.ToString(), 256 * 1024);
        thread.Start();
        thread.Join();
        Assert.StartsWith("WeakEvent Exception:\nWeakEvent Exception:\n", text);
    }

    [Fact]
    public void A_weak_reference_tells_empty_from_collected()
    {
        WeakRef<object> collected = Collected();
        GC.Collect();

        Assert.False(collected.IsAlive);
        Assert.Null(collected.Target);
        Assert.Same(WeakNullRef<object>.Singleton, WeakRef.Create<object>(null));
        Assert.True(WeakNullRef<object>.Singleton.IsAlive);
        Assert.Null(WeakNullRef<object>.Singleton.Target);
        Assert.Same(this, WeakRef.Create(this).Target);

        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakRef<object> Collected() => WeakRef.Create(new object());
    }
}

internal static class WeakEventTestExtensions
{
    public static void AddTwice(this List<object?> list, string? item) => list.AddRange([item, item]);
}
