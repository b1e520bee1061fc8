using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Input;
using Stage.Platform;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Stage.Tests.UI;

public class PointerTests : UITest
{
    private static readonly List<string> _calls = [];

    private readonly EventSystem _system;

    public PointerTests()
    {
        _calls.Clear();
        _system = Engine.Scenes.Create("events").Add<EventSystem>();
    }

    /// <summary>A stands left of B. What happens in each frame, and what the objects are told.</summary>
    public static TheoryData<string, (string Events, string Calls)[]> Gestures => new()
    {
        {
            "a click",
            [
                ("move a", "a enter"), ("down a", "a down, a potential drag"), ("", ""), ("up a", "a up, a click"),
                ("move b", "a exit, b enter"),
            ]
        },
        {
            "a drag from one to the other, and back over nothing",
            [
                ("down a", "a enter, a down, a potential drag"), ("move b", "a begin drag, a exit, b enter, a drag"), ("", ""),
                ("up b", "a up, b drop, a end drag"), ("move nothing", "b exit"),
            ]
        },
        {
            "a click that begins and ends between two frames, far from where the mouse was",
            [
                ("move nothing", ""), ("move b, down a, up a, move b", "a enter, a down, a potential drag"), ("", "a up, a click"),
                ("", "a exit, b enter"),
            ]
        },
        {
            "a flick that is over in a frame",
            [
                ("down a, move b, up b", "a enter, a down, a potential drag"),
                ("", "a begin drag, a exit, b enter, a drag, a up, b drop, a end drag"),
            ]
        },
        {
            "a release elsewhere without a drag is no click",
            [("down edge", "a enter, a down, a potential drag"), ("up beyond", "a exit, b enter, a up")]
        },
        {
            "a finger leaves when it is lifted",
            [("touch a", "a enter, a down, a potential drag"), ("lift a", "a up, a click, a exit"), ("", "")]
        },
        {
            "the mouse leaves the window, and comes back",
            [("move a", "a enter"), ("leave", "a exit"), ("", ""), ("move a", "a enter"), ("down a", "a down, a potential drag"), ("leave", "")]
        },
        { "the wheel", [("move a", "a enter"), ("wheel", "a scroll")] },
        {
            "the window loses the focus",
            [
                ("down a", "a enter, a down, a potential drag"), ("move b", "a begin drag, a exit, b enter, a drag"),
                ("focus", "a up cancelled, a end drag cancelled"),
            ]
        },
    };

    [Theory]
    [MemberData(nameof(Gestures))]
    public void Objects_are_told_what_pointers_do(string gesture, (string Events, string Calls)[] frames)
    {
        Make("a", new Rect(100, 100, 100, 100)).SceneObject.Add<Recorder>();
        Make("b", new Rect(200, 100, 100, 100)).SceneObject.Add<Recorder>();
        foreach ((string events, string calls) in frames)
        {
            Run(events);
            Assert.Equal((gesture, events, calls), (gesture, events, Take()));
        }
    }

    [Fact]
    public void An_ancestor_that_takes_the_drag_ends_the_press()
    {
        RectTransform view = Make("view", new Rect(100, 100, 200, 100)), button = Make("button", new Rect(0, 0, 100, 100), view);
        view.SceneObject.Add<Dragged>();
        button.SceneObject.Add<Pressed>();
        Make("text", new Rect(0, 0, 100, 100), button).SceneObject.Add<Image>();
        Run("down a");
        Assert.Equal("button enter, button down", Take());
        Run("move b");
        Assert.Equal("view begin, button exit, button up, view drag", Take());
        Run("move a");
        Assert.Equal("view drag", Take());
        Run("up a");
        Assert.Equal("view end", Take());
        Run("");
        Assert.Equal("button enter", Take());
    }

    [Fact]
    public void Every_press_and_every_drag_ends_whatever_happens()
    {
        RectTransform a = Make("a", new Rect(100, 100, 100, 100));
        a.SceneObject.Add<Recorder>();
        var recorder = a.SceneObject.Get<Recorder>()!;
        (string What, Action<bool> Switch, string Calls)[] rows =
        [
            ("events", on => _system.Enabled = on, "a up cancelled, a end drag cancelled, a exit cancelled"),
            ("the object", a.SceneObject.SetActive, "a up cancelled, a end drag cancelled, a exit"),
            ("the component", on => recorder.Enabled = on, "a exit"),
        ];
        foreach ((string what, Action<bool> change, string calls) in rows)
        {
            Run("down a");
            Run("move right");
            Take();
            change(false);
            Run("");
            Assert.Equal((what, calls), (what, Take()));
            Run("up a");
            Assert.Equal((what, calls == "a exit" ? "a up, a end drag" : ""), (what, Take()));
            change(true);
            Run("move nothing");
            Take();
        }

        // There is no click where events end in the middle of a release, and a dead object gets nothing at all.
        recorder.WhenUp = () => _system.Enabled = false;
        Run("down a");
        Run("up a");
        Assert.EndsWith("a up", Take());
        recorder.WhenUp = null;
        Run("");
        Take();
        Run("down a");
        Assert.Equal(("", true, 1), (Take(), Mouse.IsHeld(MouseButton.Left), Touches.Count));
        Run("up a");
        _system.Enabled = true;
        Run("down a");
        Take();
        a.SceneObject.DestroyNow();
        Run("up a");
        Assert.Equal("", Take());
    }

    [Fact]
    public void Hits_come_in_the_order_of_what_is_seen()
    {
        Canvas world = Engine.Scenes.Create("world", rectangle: true).Add<Canvas>();
        Canvas above = Engine.Scenes.Create("above", rectangle: true).Add<Canvas>();
        (world.Mode, above.SortingOrder) = (CanvasMode.World, 1);
        var camera = Engine.Scenes.Create("camera").Add<Stage.Drawing.Camera>();
        camera.SceneObject.Tag = "MainCamera";
        camera.Transform.Position = new Vector3(0, 0, -10);
        (world.RectTransform.Position, world.RectTransform.SizeDelta) = (Vector3.Zero, new Vector2(20, 20));
        world.SceneObject.Add<Image>();
        EventSystem.Sources.Add(new Colliders(camera, 5, 15));

        var place = new Rect(0, 0, 1280, 720);
        RectTransform low = Add("low", null), child = Add("child", low), high = Add("high", null);
        Add("topmost", above.RectTransform);
        Add("masked", Mask(Make("mask", new Rect(0, 0, 10, 10))));
        Add("passed by", null).SceneObject.Get<Image>()!.TakesHits = false;
        Add("in a group", null).SceneObject.Add<CanvasGroup>().BlocksHits = false;
        Canvas nested = Add("nested", low).SceneObject.Add<Canvas>();
        (nested.OverridesSorting, nested.SortingOrder) = (true, -1);

        var hits = new List<Hit>();
        _system.FindHits(new Vector2(640, 360), hits);
        Assert.Equal(["topmost", "high", "child", "low", "nested", "at 5", "world", "at 15"], hits.Select(hit => hit.Object!.Name));

        // Code can send an event to the object behind another one.
        var data = new PointerData();
        SceneObject? next = hits.SkipWhile(hit => hit.Object != high.SceneObject).Skip(1).First().Object;
        child.SceneObject.Add<Pressed>();
        Assert.Equal(child.SceneObject, PointerEvents.SendUp<IDownHandler>(next, data, (handler, it) => handler.OnPointerDown(it)));
        Assert.Equal("child down", Take());

        RectTransform Add(string name, RectTransform? parent)
        {
            RectTransform made = Make(name, place, parent);
            made.SceneObject.Add<Image>();
            return made;
        }

        static RectTransform Mask(RectTransform mask)
        {
            mask.SceneObject.Add<RectMask>();
            return mask;
        }
    }

    [Fact]
    public void A_dragged_object_steps_aside_while_its_group_is_not_interactable()
    {
        RectTransform target = Make("b", new Rect(200, 100, 100, 100)), dragged = Make("a", new Rect(100, 100, 100, 100));
        target.SceneObject.Add<Recorder>();
        dragged.SceneObject.Add<Recorder>().WhenBeginDrag = data =>
        {
            dragged.SceneObject.Get<CanvasGroup>()!.Interactable = false;
            dragged.AnchoredPosition += new Vector2(100, 0);
        };
        dragged.SceneObject.Add<CanvasGroup>();
        Run("down a");
        Run("move b");
        Run("");
        Take();
        Run("up b");
        Assert.Equal("a up, b drop, a end drag", Take());
    }

    [Fact]
    public void Triggers_handle_what_they_have_entries_for()
    {
        RectTransform outer = Make("outer", new Rect(100, 100, 100, 100)), inner = Make("inner", new Rect(0, 0, 100, 100), outer);
        outer.SceneObject.Add<Recorder>();
        inner.SceneObject.Add<Image>();
        var trigger = inner.SceneObject.Add<EventTrigger>();
        trigger.Add(PointerEventKind.Down, data => _calls.Add($"trigger at {data.PressPosition.X}"));
        trigger.Add(PointerEventKind.BeginDrag, _ => _calls.Add("trigger drag"));
        Run("down a");
        Assert.Equal("outer enter, trigger at 150", Take());
        Run("move b");
        Assert.Equal("trigger drag, outer exit", Take());
    }

    [Fact]
    public void A_press_selects_and_a_press_elsewhere_deselects()
    {
        RectTransform a = Make("a", new Rect(100, 100, 100, 100));
        a.SceneObject.Add<Selected>();
        Run("down a");
        Assert.Equal(("a select", a.SceneObject, a.SceneObject), (Take(), _system.Selected, _system.Focused));
        Run("up a");
        Run("down b");
        Assert.Equal(("a deselect", null, null), (Take(), _system.Selected, _system.Focused));
        _system.Select(a.SceneObject);
        _system.Select(a.SceneObject);
        Assert.Equal("a select", Take());
        a.SceneObject.DestroyNow();
        Assert.Null(_system.Selected);
    }

    /// <summary>It may come while what the first one has brought takes long to appear. The mouse is seen meanwhile.</summary>
    [Fact]
    public void The_second_click_of_a_double_click_can_be_skipped()
    {
        Make("a", new Rect(100, 100, 100, 100)).SceneObject.Add<Recorder>();
        EventSystem.SkipDoubleClick();
        Platform.Skip(2);
        Run("down a, touch a");
        Assert.Equal("a enter", Take());
        Run("up a, lift a");
        Assert.Equal("", Take());
        Run("down a");
        Assert.Equal("a down, a potential drag", Take());
    }

    [Fact]
    public void A_handler_that_fails_stops_nobody()
    {
        RectTransform a = Make("a", new Rect(100, 100, 100, 100));
        a.SceneObject.Add<Recorder>().WhenUp = () => throw new InvalidOperationException("no");
        a.SceneObject.Add<Pressed>();
        Run("down a");
        Take();
        Run("up a");
        Assert.Equal("a up, a up, a click, a click", Take());
        Assert.Equal(["InvalidOperationException: no"], TakeLog());
    }

    [Fact]
    public void What_is_in_front_has_all_pointers_and_keys()
    {
        Make("a", new Rect(100, 100, 100, 100)).SceneObject.Add<Recorder>();
        var typing = Make("field", new Rect(300, 100, 100, 100)).SceneObject.Add<InputField>();
        typing.Focus();
        Canvas above = Engine.Scenes.Create("above", rectangle: true).Add<Canvas>();
        Make("b", new Rect(200, 100, 100, 100), above.RectTransform).SceneObject.Add<Recorder>();
        Run("down a");
        Take();

        var front = above.SceneObject.Add<EventSystem>();
        front.IsInFront = true;
        Assert.Equal((_system, false, false), (EventSystem.Current, typing.IsFocused, Mouse.IsHeld(MouseButton.Left)));
        Run("");
        Assert.Equal("a up cancelled, a exit cancelled", Take());
        Run("up a, move b");
        Run("down b");
        typing.Focus();
        Assert.Equal(("b enter, b down, b potential drag", false, 0), (Take(), typing.IsFocused, Touches.Count));
        Run("up b, move a");
        Run("down a, up a");
        Platform.Send(new PlatformEvent(KeyDown, (long)Key.Escape));
        Run("");
        Assert.Equal(("b up, b click, b exit", false, false, true),
            (Take(), Keyboard.WentDown(Key.Escape), _system.WentDown(Key.Escape), front.WentDown(Key.Escape)));

        // An event system that comes later may lie below the one in front.
        SceneObject below = Engine.Scenes.Create("below", rectangle: true);
        below.Add<Canvas>().SortingOrder = -1;
        var covered = below.Add<EventSystem>();
        covered.IsInFront = true;
        Platform.Send(new PlatformEvent(KeyUp, (long)Key.Escape));
        Platform.Send(new PlatformEvent(KeyDown, (long)Key.Escape));
        Run("");
        Assert.Equal((false, true), (covered.WentDown(Key.Escape), front.WentDown(Key.Escape)));
        covered.Enabled = false;

        // The key that closes it does nothing else.
        front.Enabled = false;
        Assert.False(Keyboard.WentDown(Key.Escape));
        Platform.Send(new PlatformEvent(KeyUp, (long)Key.Escape));
        Platform.Send(new PlatformEvent(KeyDown, (long)Key.Escape));
        Run("");
        Assert.Equal(("a enter", true, false), (Take(), Keyboard.WentDown(Key.Escape), front.WentDown(Key.Escape)));
    }

    /// <summary>Runs a frame with events like "move a, down a": places are objects of the tests, or "nothing".</summary>
    private void Run(string events)
    {
        foreach (string[] words in events.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(each => each.Split(' ')))
        {
            float x = words[^1] switch { "a" => 150, "right" => 180, "edge" => 198, "beyond" => 202, "b" => 250, _ => 900 };
            Platform.Send(words[0] switch
            {
                "move" => new PlatformEvent(PointerMoved, 0, x, 150),
                "down" => new PlatformEvent(ButtonDown, 0, x, 150),
                "up" => new PlatformEvent(ButtonUp, 0, x, 150),
                "touch" => new PlatformEvent(FingerDown, 3, x, 150),
                "lift" => new PlatformEvent(FingerUp, 3, x, 150),
                "wheel" => new PlatformEvent(Wheel, 0, 0, -1),
                "leave" => new PlatformEvent(PointerLeft),
                _ => new PlatformEvent(FocusLost),
            });
        }

        Engine.Run(frames: 1);
    }

    private static string Take()
    {
        string calls = string.Join(", ", _calls);
        _calls.Clear();
        return calls;
    }

    private static void Note(Component component, string call, PointerData data) =>
        _calls.Add($"{component.Name} {call}{(data.IsCancelled ? " cancelled" : "")}");

    private sealed class Recorder : Image, IClickHandler, IDownHandler, IUpHandler, IEnterHandler, IExitHandler, IPotentialDragHandler,
        IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler
    {
        public Action? WhenUp { get; set; }

        public Action<PointerData>? WhenBeginDrag { get; set; }

        public void OnPointerClick(PointerData data) => Note(this, "click", data);

        public void OnPointerDown(PointerData data) => Note(this, "down", data);

        public void OnPointerUp(PointerData data)
        {
            Note(this, "up", data);
            WhenUp?.Invoke();
        }

        public void OnPointerEnter(PointerData data) => Note(this, "enter", data);

        public void OnPointerExit(PointerData data) => Note(this, "exit", data);

        public void OnPotentialDrag(PointerData data) => Note(this, "potential drag", data);

        public void OnBeginDrag(PointerData data)
        {
            Note(this, "begin drag", data);
            WhenBeginDrag?.Invoke(data);
        }

        public void OnDrag(PointerData data) => Note(this, "drag", data);

        public void OnEndDrag(PointerData data) => Note(this, "end drag", data);

        public void OnDrop(PointerData data) => Note(this, "drop", data);

        public void OnScroll(PointerData data) => Note(this, "scroll", data);
    }

    private sealed class Pressed : UIElement, IDownHandler, IUpHandler, IEnterHandler, IExitHandler, IClickHandler
    {
        public void OnPointerDown(PointerData data) => Note(this, "down", data);

        public void OnPointerUp(PointerData data) => Note(this, "up", data);

        public void OnPointerEnter(PointerData data) => Note(this, "enter", data);

        public void OnPointerExit(PointerData data) => Note(this, "exit", data);

        public void OnPointerClick(PointerData data) => Note(this, "click", data);
    }

    private sealed class Dragged : UIElement, IBeginDragHandler, IDragHandler, IEndDragHandler
    {
        public void OnBeginDrag(PointerData data) => Note(this, "begin", data);

        public void OnDrag(PointerData data) => Note(this, "drag", data);

        public void OnEndDrag(PointerData data) => Note(this, "end", data);
    }

    private sealed class Selected : Image, ISelectHandler, IDeselectHandler
    {
        public void OnSelect(PointerData data) => Note(this, "select", data);

        public void OnDeselect(PointerData data) => Note(this, "deselect", data);
    }

    private sealed class Colliders(Stage.Drawing.Camera camera, params float[] distances) : IHitSource
    {
        public void Find(Vector2 screenPoint, List<Hit> hits)
        {
            foreach (float distance in distances)
                hits.Add(new Hit(new SceneObject($"at {distance}")) { Camera = camera, Distance = distance });
        }
    }
}
