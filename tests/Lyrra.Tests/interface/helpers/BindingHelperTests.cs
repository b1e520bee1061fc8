using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using CV.Core;
using CV.Core.Collections;
using CV.Praxel;
using CV.Util;
using Stage;
using Stage.Input;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class BindingHelperTests : EngineTest
{
    private int _calls;

    [Fact]
    public void A_callback_is_bound_once_until_its_manager_lets_go()
    {
        var manager = new BindingManager();
        BindableList<int> list = [], other = [];
        list.OnChange.Add(Count);
        manager.Bind(list, Count);
        manager.Bind(list, Count, false);
        Assert.Equal(1, _calls);
        list.Add(1);
        Assert.Equal(2, _calls);

        BindableList<int>? held = list;
        manager.ReassignBind(ref held, other, Count, false);
        list.Add(2);
        other.Add(1);
        Assert.Equal((3, other), (_calls, held));
        manager.Bind(null, Count);
        manager.UnbindAll();
        other.Add(2);
        Assert.Equal(3, _calls);
    }

    [Fact]
    public void Events_are_counted_down()
    {
        EventSync sync = new EventSync().AddEvent("a", 2).AddEvent("b").AddEvent("c", 0).SetCallback(Count);
        var calls = new List<int>();
        foreach (string name in new[] { "a", "x", "b", "a", "a" })
        {
            sync.EventHappened(name);
            calls.Add(_calls);
        }

        Assert.Equal([0, 0, 0, 1, 1], calls);
        sync.SetCallback(Count).EventHappened("a");
        Assert.Equal(1, _calls);

        // The callback can wait for the next events.
        sync.AddEvent("a").SetCallback(() => sync.AddEvent("b").SetCallback(Count));
        sync.EventHappened("a").EventHappened("b");
        Assert.Equal(2, _calls);
    }

    [Fact]
    public void A_routine_waits_for_an_event_of_the_session()
    {
        Assert.Throws<InvalidOperationException>(() => new WaitForEvent("door"));
        var manager = new UXManager(null);
        GameManager.UX = new GameUX { Manager = manager };
        try
        {
            var waiter = new SceneObject("waiter").Add<Waiter>();
            waiter.StartRoutine(waiter.Steps());
            Engine.Run(frames: 2);
            manager.Publish(new NamedEvent("window"));
            Engine.Run(frames: 2);
            Assert.False(waiter.HasHeard);
            manager.Publish(new NamedEvent("door"));
            manager.Publish(new NamedEvent("door"));
            Engine.Run(frames: 2);
            Assert.True(waiter.HasHeard);
        }
        finally
        {
            GameManager.UX = null;
        }
    }

    [Fact]
    public void Texts_become_values_by_their_types()
    {
        Rows.AreEqual(
            (12, Parse<int>("12")), (null, Parse<DayOfWeek>("friday")), (DayOfWeek.Friday, Parse<DayOfWeek>("Friday")), (null, Parse<int>(null)),
            (null, Parse<SceneObject>("door")), (0, Parse<int>("twelve")), (false, ReflectionExt.TryParse(typeof(int), "twelve", out _)),
            (true, ReflectionExt.TryConvert(typeof(object), "a", out object? same) && (string?)same == "a"),
            (true, ReflectionExt.TryConvert(typeof(Colour32), Colour.White, out object? white) && white is Colour32 { R: 255 }),
            (false, ReflectionExt.TryConvert(typeof(Uri), "http://a/", out _)),
            (true, ReflectionExt.TryAnyConvert(typeof(Uri), "http://a/", out object? uri) && uri is Uri { Host: "a" }));

        MethodInfo shape = Method("Shape"), loose = Method("Loose"), other = Method("Looser");
        Rows.AreEqual(
            (shape, ReflectionExt.GetBestMethod([loose, shape], shape)), (loose, ReflectionExt.GetBestMethod([loose, other], shape)),
            (null, ReflectionExt.GetBestMethod([], shape)));

        static object? Parse<T>(string? text)
        {
            ReflectionExt.TryParse(typeof(T), text, out object? result);
            return result;
        }

        static MethodInfo Method(string name) => typeof(Shapes).GetMethod(name)!;
    }

    [Fact]
    public void Texts_go_to_the_clipboard()
    {
        "id 7".CopyToClipboard();
        Assert.Equal("id 7", TextEntry.Clipboard);
    }

    private void Count() => _calls++;

    private static class Shapes
    {
        public static object Shape(string text) => text;

        public static string Loose(object text) => "";

        public static object Looser(object text) => text;
    }

    private sealed class Waiter : ScriptBehaviour
    {
        public bool HasHeard { get; private set; }

        public IEnumerator Steps()
        {
            yield return new WaitForEvent("door");
            HasHeard = true;
        }
    }
}
