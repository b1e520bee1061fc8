using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;
using EventHandler = CV.Ivra.EventHandler;

namespace Lyrra.Tests.Simulation;

public class EventHandlerTests
{
    private readonly EventDispatcher _dispatcher = new();
    private readonly EventHandler _handler;
    private readonly Place _inn = new(), _yard = new();
    private readonly Context _scope;
    private readonly List<string> _heard = [];

    public EventHandlerTests()
    {
        _handler = new EventHandler(_dispatcher);
        _scope = Context.Create(ScriptFunctions.Context).Set("inn", _inn).Set("yard", _yard).Set("global", _yard).Set("nothing", null);
    }

    private ProtoEffectHandler Note(string name, Expression? events = null, Expression? scope = null, Expression? condition = null) => new()
    {
        Name = name, Event = events, Scope = scope, SubscribeIf = condition,
        Effects = [new CallEffect(inner => _heard.Add($"{name}:{inner.ScriptInspect("event", "name")}"))],
    };

    /// <summary>Publishes an event, and names those that hear it.</summary>
    private string Publish(string name, params IEventScope[] scopes)
    {
        _heard.Clear();
        _dispatcher.Publish(new NamedEvent(name), scopes);
        return string.Join(' ', _heard.Select(text => text[..text.IndexOf(':', StringComparison.Ordinal)]));
    }

    [Fact]
    public void Definitions_say_which_events_they_answer()
    {
        _handler.Subscribe(
            new ProtoEffectHandlers
            {
                DefaultScope = Name("inn"),
                EventHandlers = new()
                {
                    ["ring"] = Note("default"), ["knock"] = Note("yard", scope: Name("yard")),
                    ["call"] = Note("everywhere", scope: Name("global")), ["bark"] = Note("never", condition: Value(false)),
                },
                ExpressionHandlers =
                [
                    Note("both", List("ring", "knock")), Note("all"), Note("place", Name("nothing")),
                    Note("skipped", Optional(Name("nothing"))), Note("one", Value("bark"), Name("yard"), Value(true)),
                ],
            },
            _scope);
        Rows.AreEqual(
            ("default both all place", Order(Publish("ring", _inn))), ("all", Order(Publish("ring", _yard))),
            ("yard all", Order(Publish("knock", _yard))), ("both yard all place", Order(Publish("knock", _yard, _inn))),
            ("everywhere all", Order(Publish("call", _yard))), ("all one", Order(Publish("bark", _yard))));

        _handler.Unsubscribe();
        Assert.Equal(("", null), (Publish("ring", _inn), _handler.Subscriptions));

        // The order between kinds of subscriptions is the dispatcher's.
        static string Order(string heard) => string.Join(' ', heard.Split(' ').OrderBy(
            name => Array.IndexOf(["default", "everywhere", "both", "yard", "all", "place", "one"], name)));
    }

    [Fact]
    public void Wrong_definitions_are_errors_that_keep_what_was_subscribed()
    {
        var handlers = new ProtoEffectHandlers { EventHandlers = new() { ["ring"] = Note("ring"), ["knock"] = Note("bad", scope: Name("nothing")) } };
        Assert.Equal("scope cannot be null", Assert.Throws<InvalidOperationException>(() => _handler.Subscribe(handlers, _scope)).Message);
        Assert.Equal("ring", Publish("ring"));
        Rows.Fail(
            ("ArgumentNullException dispatcher_", () => _ = new EventHandler(null!)),
            ("ArgumentNullException name_", () => _handler.Subscribe("", _inn)),
            ("ArgumentNullException name_", () => _handler.Subscribe((string)null!, () => { })),
            ("ArgumentNullException scope_", () => _handler.Subscribe((IEventScope)null!, () => { })));
    }

    [Fact]
    public void A_handler_may_end_or_begin_subscriptions_while_it_runs()
    {
        var late = new List<string>();
        _handler.Subscribe("ring", () =>
        {
            _handler.Unsubscribe();
            _handler.Subscribe("ring", () => late.Add("ring"));
        });
        _handler.Subscribe("ring", () => late.Add("ended"));
        Publish("ring");
        Assert.Empty(late);
        Publish("ring");
        _handler.Dispatch([], new NamedEvent("ring"));
        Assert.Equal(["ring", "ring"], late);
    }

    [Fact]
    public void Events_from_before_are_offered_and_can_be_watched()
    {
        EventAction watched = _handler.Subscribe(null, _inn);
        watched.Subscribe("ring").Subscribe(GlobalScope.Instance);
        var ear = new Ear(watched);
        _handler.Dispatch([_inn], new NamedEvent("ring"));
        _handler.Dispatch([_yard], new NamedEvent("knock"));
        Assert.Single(ear);
        Publish("knock", _yard);
        Assert.Equal((2, 3), (ear.Count, _handler.Subscriptions!.Count()));
        watched.Unsubscribe();
        watched.Unsubscribe();
        Publish("ring", _inn);
        Assert.Equal(2, ear.Count);
    }

    private sealed class Place : IEventScope;
}
