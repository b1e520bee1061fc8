using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests;

public class EventDispatcherTests
{
    private readonly EventDispatcher _dispatcher = new();
    private readonly List<string> _heard = [];
    private readonly IEventScope _scope = new Scope();

    private Handler Subscribe(string name, Action<Event>? action = null, params IEventSubscription[] subscriptions)
    {
        var handler = new Handler(name, _heard, action);
        foreach (IEventSubscription subscription in subscriptions) _dispatcher.AddSubscription(handler, subscription);
        return handler;
    }

    [Fact]
    public void Handlers_are_called_once_each_by_what_they_subscribed_to()
    {
        Subscribe("type", null, new TypedSubscription(typeof(NamedEvent)));
        Subscribe("base type", null, new TypedSubscription(typeof(Event)));
        Subscribe("name in scope", null, new NamedScopedSubscription("b", _scope));
        Subscribe("name", null, new NamedSubscription("b"), new NamedSubscription("a"), new NamedScopedSubscription("b", _scope));
        Subscribe("any scope's name", null, new NamedScopedSubscription("a", GlobalScope.Instance));
        Subscribe("scope", null, new ScopedSubscription(_scope), new NamedSubscription("a"));
        Subscribe("other scope", null, new ScopedSubscription(new Scope()));
        Subscribe("global", null, new GlobalSubscription(), new NamedSubscription("a"));
        Subscribe("any scope", null, new ScopedSubscription(GlobalScope.Instance));

        Assert.True(_dispatcher.Publish(new NamedEvent(["a", "", "b"]), null, _scope));
        Assert.Equal(["global", "any scope", "scope", "name", "any scope's name", "name in scope", "type"], _heard);
    }

    public static TheoryData<IEventSubscription, bool> Matches => new()
    {
        { new GlobalSubscription(), true },
        { new ScopedSubscription(GlobalScope.Instance), true },
        { new ScopedSubscription(new Scope()), false },
        { new NamedSubscription("b"), true },
        { new NamedSubscription("c"), false },
        { new NamedScopedSubscription("a", GlobalScope.Instance), true },
        { new NamedScopedSubscription("a", new Scope()), false },
        { new TypedSubscription(typeof(Event)), true },
        { new TypedSubscription(typeof(string)), false },
    };

    [Theory, MemberData(nameof(Matches), DisableDiscoveryEnumeration = true)]
    public void A_subscription_can_be_asked_directly(IEventSubscription subscription, bool expected) =>
        Assert.Equal(expected, subscription.Match([GlobalScope.Instance], new NamedEvent(["a", "b"])));

    [Fact]
    public void Handlers_and_scopes_that_call_themselves_equal_stay_apart()
    {
        Twin one = new(_heard), other = new(_heard);
        foreach (Twin twin in (Twin[])[one, other])
        {
            _dispatcher.AddSubscriber(twin, one);
            _dispatcher.AddSubscriber("a", twin, one);
        }
        _dispatcher.Publish(new NamedEvent("a"), other);
        Assert.Empty(_heard);
        Assert.False(new ScopedSubscription(one).Match([other], new NamedEvent("a")));
        _dispatcher.Publish(new NamedEvent("a"), one);
        Assert.Equal(2, _heard.Count);
        _dispatcher.RemoveHandler(one);
        _dispatcher.Publish(new NamedEvent("a"), one);
        Assert.Equal(3, _heard.Count);
    }

    [Fact]
    public void Events_published_meanwhile_follow_in_order_and_subscriptions_change_before_them()
    {
        Handler? leaving = null;
        Handler joining = new("joining", _heard, null);
        Subscribe("first", null, new GlobalSubscription());
        leaving = Subscribe("leaving", _ => _dispatcher.RemoveHandler(leaving!), new GlobalSubscription());
        Subscribe("a", _ =>
        {
            _dispatcher.AddSubscriber("b", joining);
            Assert.False(_dispatcher.Publish(new NamedEvent("b")));
            _dispatcher.Publish(new NamedEvent("c"));
        }, new NamedSubscription("a"));
        Subscribe("b", _ => _dispatcher.Publish(new NamedEvent("d")), new NamedSubscription("b"));
        Subscribe("c", null, new NamedSubscription("c"));
        Subscribe("d", null, new NamedSubscription("d"));

        _dispatcher.Publish(new NamedEvent("a"));
        Assert.Equal(["first", "leaving", "a", "first", "b", "joining", "first", "c", "first", "d"], _heard);
    }

    [Fact]
    public void An_error_of_a_handler_leaves_the_dispatcher_working()
    {
        Subscribe("queues", _ => _dispatcher.Publish(new NamedEvent("queued")), new NamedSubscription("a"));
        Handler fails = Subscribe("fails", _ => throw new FormatException(), new NamedSubscription("a"));
        Subscribe("queued", null, new NamedSubscription("queued"));
        Subscribe("b", null, new NamedSubscription("b"));

        Assert.Throws<FormatException>(() => _dispatcher.Publish(new NamedEvent("a")));
        Assert.Null(_dispatcher.CurrentEvent);
        Assert.True(_dispatcher.Publish(new NamedEvent("b")));
        _dispatcher.RemoveHandler(fails);
        _dispatcher.Publish(new NamedEvent("a"));
        Assert.Equal(["queues", "fails", "b", "queued", "queues", "queued"], _heard);
    }

    [Fact]
    public void A_long_chain_of_events_does_not_nest()
    {
        int left = 100_000;
        Subscribe("", _ =>
        {
            if (left-- > 0) _dispatcher.Publish(new NamedEvent("next"));
        }, new GlobalSubscription());
        _dispatcher.Publish(new NamedEvent("first"));
        Assert.Equal(-1, left);
    }

    [Fact]
    public void Events_that_follow_from_one_another_for_ever_are_an_error()
    {
        int heard = 0;
        Subscribe("", _ =>
        {
            heard++;
            _dispatcher.Publish(new NamedEvent("echo"));
        }, new NamedSubscription("echo"));
        Assert.StartsWith("echo is not published", Assert.Throws<InvalidOperationException>(() => _dispatcher.Publish(new NamedEvent("echo"))).Message);
        Assert.Equal(100_001, heard);
        _dispatcher.Publish(new NamedEvent("other"));
        Assert.Equal(100_001, heard);
    }

    [Fact]
    public void Parents_are_recorded_on_request()
    {
        _dispatcher.TrackEventHierarchy = true;
        var parent = new NamedEvent("a");
        var child = new NamedEvent("b");
        Subscribe("a", _ => _dispatcher.Publish(child), new NamedSubscription("a"));

        _dispatcher.Publish(parent);
        Assert.Same(parent, child.Parent);
        Assert.Same(child, _dispatcher.LastPublishedEvent);
        Assert.Equal("Parent is already set", Assert.Throws<InvalidOperationException>(() => child.Parent = parent).Message);
    }

    [Fact]
    public void A_scope_without_handlers_is_let_go()
    {
        var dispatcher = new EventDispatcher();
        WeakReference[] scopes = [Use(static scope => new ScopedSubscription(scope)), Use(static scope => new NamedScopedSubscription("lit", scope))];
        GC.Collect();
        Assert.DoesNotContain(scopes, static scope => scope.IsAlive);
        GC.KeepAlive(dispatcher);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Use(Func<IEventScope, IEventSubscription> subscribe)
        {
            var scope = new Scope();
            var handler = new EventAction(dispatcher, static (_, _) => { });
            dispatcher.AddSubscription(handler, subscribe(scope));
            dispatcher.RemoveHandler(handler);
            return new WeakReference(scope);
        }
    }

    [Fact]
    public void A_named_event_shows_its_values()
    {
        var named = new NamedEvent(["a", "b"], "x", 1, "y", null, "x", 2);
        Assert.Equal("NamedEvent: Names=a, b, x= 1", new NamedEvent(["a", "b"], "x", 1).ToString());
        Assert.Equal("NamedEvent: Names=a, ", new NamedEvent("a").ToString());
        Assert.Equal([1, 2], named.Param<List<object?>>("x")!);
        Assert.Equal("default", new NamedEvent("a").Param("z", "default"));
        Assert.True(named.ScriptTryGet("names", out object? names));
        Assert.Equal(named.Names, names);
        Assert.True(named.ScriptTryGet("y", out object? value));
        Assert.Null(value);
        Assert.False(new NamedEvent("a").ScriptTryGet("x", out _));
    }

    private class Scope : IEventScope;

    private sealed record Twin(List<string> Heard) : IEventHandler, IEventScope
    {
        public void OnEvent(IEventScope?[] scopes, Event happened) => Heard.Add("twin");
    }

    private class Handler(string name, List<string> heard, Action<Event>? action) : IEventHandler
    {
        public void OnEvent(IEventScope?[] scopes, Event happened)
        {
            heard.Add(name);
            action?.Invoke(happened);
        }
    }
}
