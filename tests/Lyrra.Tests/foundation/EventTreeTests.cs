using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class EventTreeTests : IEventHandler
{
    private readonly EventDispatcher _dispatcher = new() { TrackEventHierarchy = true };
    private readonly EventTree _tree = new();
    private readonly Dictionary<string, NamedEvent> _events = [];

    /// <summary>"a" makes "a1" and "a2", and "a1" makes "a11".</summary>
    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        string name = happened.Names[0];
        _events[name] = (NamedEvent)happened;
        string[] children = name switch { "a" => ["a1", "a2"], "a1" => ["a11"], _ => [] };
        foreach (string child in children) _dispatcher.Publish(new NamedEvent(child));
    }

    [Fact]
    public void A_recording_is_replayed_with_actions_behind_what_they_belong_to()
    {
        _dispatcher.AddSubscriber(this);
        _tree.Subscribe(_dispatcher);
        _dispatcher.Publish(new NamedEvent("a"));
        _dispatcher.Publish(new NamedEvent("b"));

        var ran = new List<string>();
        _tree.Insert(() => ran.Add("first"), _events["a1"]);
        _tree.Insert(() => ran.Add("never"), new NamedEvent("unknown"));
        _tree.Insert(() => ran.Add("second"), _events["a1"]);

        List<EventTree.EventPublish> items = _tree.Unsubscribe("begin", "end").ToList();
        Assert.Equal(
            ["begin", "    a", "      a1", "        a11", "        ", "      a2", "    b", "end"],
            items.Select(item => item.ToString()));
        items[4].Actions!.ForEach(action => action());
        Assert.Equal(["first", "second"], ran);
        Assert.Null(_tree.Dispatcher);
        Assert.True(_tree.Empty);
    }

    [Fact]
    public void An_empty_recording_gives_nothing_and_ends()
    {
        IEnumerable<EventTree.EventPublish> unsubscribed = _tree.Unsubscribe();
        Assert.Equal("_dispatcher == null", Assert.Throws<InvalidOperationException>(() => unsubscribed.ToList()).Message);

        _tree.Subscribe(_dispatcher);
        Assert.Equal("_dispatcher != null", Assert.Throws<InvalidOperationException>(() => _tree.Subscribe(_dispatcher)).Message);
        Assert.Empty(_tree.Unsubscribe());
        _dispatcher.Publish(new NamedEvent("a"));
        Assert.True(_tree.Empty);
    }
}
