using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Physics;
using Stage.Platform;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Lyrra.Tests.Presentation;

/// <summary>Taps, holds, swipes and drags, from the mouse to the story's events.</summary>
public sealed class GestureTests : WidgetTest
{
    private const int Card = 150, Box = 450, Nothing = 900;

    private readonly List<string> _log = [];
    private readonly EventAction _listener;
    private SceneObject _card = null!, _box = null!;
    private Vector2 _at = new(Card, 150);

    public GestureTests()
    {
        GameManager.UX = new GameUX();
        GameManager.UX.BindToSession(new GameSession());
        _listener = new EventAction(GameManager.UX.Manager, (_, happened) => _log.Add(Describe((NamedEvent)happened)));
        foreach ((string name, string fields) in new[] { ("match", ""), ("refused", ""), ("other", ""), ("box", """ "include": ["keys/match"], "invalid": ["keys/refused"] """) })
            Write($"keys/{name}.json", $$"""{ "data": "InteractionDropKey", "fields": { {{fields}} } }""");
        Write("taps.json", """
            { "data": "AnimatorController", "fields": { "parameters": [ { "name": "Pressed" }, { "name": "OnTap" }, { "name": "OnMultiTapEnd" }, { "name": "MultiTapCount", "type": "Int", "default": 5 } ] } }
            """);
        foreach (string name in new[] { "press", "tap", "end", "hold", "swipe", "up", "diagonal", "dropped", "refused", "over" }) _listener.Subscribe(name);
    }

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    public static TheoryData<string, string, string> Gestures => new()
    {
        { "each tap counts for itself", "down 0.1 up 0.1 down 0.1 up 0.5", "tap 1, tap 2, end 2" },
        { "and none is lost", string.Concat(Enumerable.Repeat("down 0.1 up 0.2333 ", 12)) + "0.5", string.Join(", ", Enumerable.Repeat("tap 1, end 1", 12)) },
        { "a press that outlasts the last tap is a new one", "down 0.1 up 0.2 down 0.2 up 0.5", "tap 1, end 1, tap 1, end 1" },
        { "a release elsewhere is none", "down 0.1 away up 0.5", "end 0" },
        { "one that comes back is", "down 0.1 away 0.1 back up 0.5", "tap 1, end 1" },
        { "one that is taken away isn't", "down 0.1 blur 0.5", "end 0" },
        { "a hold repeats until the release", "down 1.2 up 0.5", "end 0, hold 1, hold 2, hold 3" },
        { "and ends no later tap", "down 0.5 up 0.1 down 0.1 up 0.5", "end 0, hold 1, tap 1, end 1" },
        { "a hold after a tap", "down 0.1 up 0.1 down 0.5 up 0.5", "tap 1, end 1, end 0, hold 1" },
    };

    [Theory]
    [MemberData(nameof(Gestures))]
    public void Presses_become_taps_and_holds(string gesture, string moves, string expected)
    {
        MakeCard("""
            "InteractionTap": { "uxEvents": [ { "phase": "Tap", "eventName": "tap" }, { "phase": "End", "eventName": "end" } ] },
            "InteractionHold": { "holdRepeatRate": 0.3, "uxEvents": [ { "iPhase": "Success", "eventName": "hold" }, { "iPhase": "While", "eventName": "hold" } ] }
            """);
        Play(moves);
        Assert.Equal((gesture, expected), (gesture, TakeEvents()));
    }

    [Fact]
    public void Taps_in_a_row_can_be_told_once()
    {
        MakeCard(""" "InteractionTap": { "discreteMultiTap": true, "uxEvents": [ { "eventName": "tap" } ] } """);
        Play("down 0.1 up 0.1 down 0.1 up 0.2");
        Assert.Equal("", TakeEvents());
        Play("0.2");
        Assert.Equal("tap 2", TakeEvents());
        // A tap counts even if the card is disabled meanwhile.
        Play("down 0.1 up");
        _card.SetActive(false);
        _card.SetActive(true);
        Assert.Equal("tap 1", TakeEvents());
    }

    [Theory]
    [InlineData("down 0.05 to 250 250 0.05 up 0.5", "swipe Any (100 100), diagonal UpRight (100 100) 0")]
    [InlineData("down 0.05 to 150 290 0.3 up 0.5", "swipe Any (0 140), up Up (0 140) 0")]
    [InlineData("down 0.05 to 190 290 0.05 up 0.5", "swipe Any (40 140), up Up (40 140) 16")]
    [InlineData("down 0.05 to 200 200 0.1 up 0.5", "")]
    [InlineData("down 0.3 to 150 290 0.05 up 0.5", "")]
    public void A_swipe_is_fast_and_has_a_direction(string moves, string expected)
    {
        MakeCard("""
            "InteractionSwipe": { "uxEvents": [ { "eventName": "swipe" }, { "direction": "Up", "eventName": "up" }, { "direction": "UpRight", "eventName": "diagonal" } ] }
            """);
        Play(moves);
        Assert.Equal(expected, TakeEvents());
    }

    [Fact]
    public void An_animator_follows_the_taps()
    {
        MakeCard(""" "Animator": { "controller": "taps" }, "InteractionHandler": { "animator": "#card:Animator" }, "InteractionTap": { "animationFeatures": "Pressed, OnPress, OnTap, OnMultiTapEnd, MultiTapCount" } """);
        Assert.Equal("Attempted to bind to property OnPress for card but the property was not found.", Assert.Single(TakeLog()));
        var animator = _card.Get<Animator>()!;
        Play("down 0.1");
        Assert.Equal((true, false, 5), Read());
        Play("up 0.1 down 0.1 up 0.1");
        Assert.Equal((false, true, 2), Read());
        Play("0.5");
        Assert.Equal((true, 0), (animator.GetBool("OnMultiTapEnd"), animator.GetInt("MultiTapCount")));
        _card.Get<InteractionTap>()!.Enabled = false;
        _card.Get<InteractionTap>()!.Enabled = true;
        Assert.Equal((false, false, 5), Read());

        (bool, bool, int) Read() => (animator.GetBool("Pressed"), animator.GetBool("OnTap"), animator.GetInt("MultiTapCount"));
    }

    [Theory]
    // The last column is where the card ends: in the box's place if it snapped there.
    [InlineData("match", "down 0.05 drag 0.05 to 450 150 0.1 up 0.1", "over card, dropped card", "box 0 0")]
    [InlineData("refused", "down 0.05 drag 0.05 to 450 150 0.1 up 0.1", "over card, refused card", "canvas 150 150")]
    [InlineData("other", "down 0.05 drag 0.05 to 450 150 0.1 up 0.1", "over card", "canvas 150 150")]
    [InlineData("match", "down 0.05 drag 0.05 to 450 150 0.1 to 900 150 0.1 up 0.1", "over card", "canvas 150 150")]
    [InlineData("match", "down 0.05 drag 0.05 to 450 150 0.1 blur 0.1", "over card", "canvas 150 150")]
    [InlineData("match", "down 0.05 up 0.05 down 0.05 drag 0.05 to 450 150 0.1 up 0.1", "over card, dropped card", "box 0 0")]
    // Taken out, and put back without having left.
    [InlineData("match", "down 0.05 drag 0.05 to 450 150 0.1 up 0.5 down 0.05 to 460 160 0.05 up 0.1", "over card, dropped card, over card, dropped card", "box 0 0")]
    public void What_is_dragged_finds_its_place_or_goes_back(string key, string moves, string events, string place)
    {
        MakeDrag(key);
        Play(moves);
        Vector3 position = _card.Transform.LocalPosition;
        string parent = _card.Transform.Parent!.Name == "box" ? "box" : "canvas";
        Vector3 shown = parent == "box" ? position : _card.Transform.Position;
        Assert.Equal((events, place), (TakeEvents(), $"{parent} {shown.X:0} {shown.Y:0}"));
        Assert.Equal((true, false), (_card.Get<CanvasGroup>()!.Interactable, InteractionHandler.IsDragging));
    }

    [Fact]
    public void In_a_scene_the_object_stays_as_far_away_as_it_was()
    {
        var camera = Engine.Scenes.Create("camera").Add<Camera>();
        camera.SceneObject.Tag = "MainCamera";
        camera.Transform.Position = new Vector3(0, 0, -10);
        Engine.Scenes.Create("events").Add<EventSystem>();
        SceneObject piece = Engine.Scenes.Create("piece");
        piece.Add<BoxCollider>();
        piece.Add<InteractionDrag>();
        Engine.Run(frames: 2);
        Play("to 640 360 0.05 down 0.05 to 800 300 0.05");
        Vector3 seen = camera.WorldToScreen(piece.Transform.Position);
        Assert.Equal((800, 300, 10), (MathF.Round(seen.X), MathF.Round(seen.Y), MathF.Round(seen.Z)));
        Play("up 0.05");
        Assert.True(piece.Get<BoxCollider>()!.Enabled);
    }

    [Fact]
    public void Keys_say_what_fits_with_all_that_they_include()
    {
        InteractionDropKey a = new(), c = new() { Include = [a] }, b = new() { Include = [c] }, d = new() { Invalid = [c] };
        a.Include.Add(b);
        Assert.Equal((true, false, true, true), (InteractionDropKey.CompareMatch(a, b), InteractionDropKey.CompareMatch(a, d),
            InteractionDropKey.CompareInvalid(a, d), InteractionDropKey.CompareMatch(null, null)));
        Assert.False(InteractionDropKey.CompareMatch(null, b) || InteractionDropKey.CompareMatch(a, null) || InteractionDropKey.CompareInvalid(null, d));
    }

    [Fact]
    public void Nothing_is_left_of_a_drag_whose_object_dies()
    {
        MakeDrag("match");
        Play("down 0.05 drag 0.05 to 450 150 0.1");
        Assert.True(InteractionHandler.IsDragging);
        _card.DestroyNow();
        Assert.Equal((false, null), (InteractionHandler.IsDragging, InteractionHandler.ActiveDragObject));
        Play("0.1 up 0.1");
        _box.DestroyNow();
    }

    [Fact]
    public void The_end_of_a_tap_can_have_its_object_begin_anew()
    {
        MakeCard(""" "InteractionTap": {} """);
        int ends = 0;
        _card.Get<InteractionHandler>()!.Register(Interactions.Tap, InteractionPhase.End, _ =>
        {
            if (++ends > 10) return;
            _card.SetActive(false);
            _card.SetActive(true);
        });
        Play("down 0.1 up 0.5 down 0.1 up 0.5");
        Assert.Equal(2, ends);
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("destroyed")]
    public void A_drag_that_has_succeeded_is_cancelled_no_more(string then)
    {
        MakeDrag("other");
        _card.Get<InteractionDrag>()!.CancelWithoutValidTarget = false;
        var phases = new List<InteractionPhase>();
        _card.Get<InteractionHandler>()!.Register(Interactions.Drag, handler =>
        {
            phases.Add(handler.CurrentPhase);
            if (handler.CurrentPhase != InteractionPhase.Success) return;
            if (then == "destroyed") _card.DestroyNow();
            _card.SetActive(false);
            _card.SetActive(true);
        });
        Play("down 0.05 drag 0.05 to 900 150 0.1 up 0.1");
        Assert.Equal([InteractionPhase.Start, InteractionPhase.Success, InteractionPhase.End], phases.Where(static phase => phase != InteractionPhase.While));
    }

    /// <summary>In any order, and with screens that open in between.</summary>
    [Fact]
    public void However_a_player_taps_holds_and_drags_nothing_hangs_and_every_tap_counts()
    {
        foreach (bool isDiscrete in new[] { false, true })
        {
            MakeDrag("match", $$""" "BoxCollider": {}, "InteractionTap": { "discreteMultiTap": {{(isDiscrete ? "true" : "false")}} }, "InteractionHold": {}, "InteractionSwipe": {} """);
            var handler = _card.Get<InteractionHandler>()!;
            int counted = 0, made = 0;
            handler.Register(Interactions.Tap, InteractionPhase.Success, it => counted += isDiscrete ? it.Count : 1);
            for (int seed = 0; seed < 100; seed++)
            {
                var random = new System.Random(seed);
                var moves = new List<string>();
                Play("back");
                for (int i = 0; i < 25; i++)
                {
                    string move = random.Next(9) switch
                    {
                        0 => "down 0.5 up",
                        1 => "down 0.05 drag 0.05 to 900 150 up back",
                        2 => "down 0.05 drag up back",
                        3 => "down 0.05 blur",
                        4 => "down 0.05 drag 0.05 blur up back",
                        5 => "down 0.05 cover 0.05 up uncover",
                        _ => "tap",
                    };
                    if (move == "tap")
                    {
                        made++;
                        move = $"down {random.Next(1, 20) / 60f:0.000} up";
                    }

                    moves.Add($"{move} {random.Next(1, 40) / 60f:0.000}");
                    Play(moves[^1]);
                }

                Play("to 900 150 0.5");
                string what = $"seed {seed}: {string.Join(" | ", moves)}";
                Assert.Equal((what, made), (what, counted));
                Assert.Equal((what, Interactions.Idle, true, true), (what, handler.CurrentInteraction, _card.Get<CanvasGroup>()!.Interactable, _card.Get<BoxCollider>()!.Enabled));
            }

            _card.Transform.Parent!.SceneObject.DestroyNow();
        }
    }

    private static string Describe(NamedEvent happened) => string.Join(' ', happened.Names.Concat(happened.Params!.Where(static pair => pair.Key != "source").Select(static pair => pair.Value switch
    {
        Vector2 way => $"({way.X:0} {way.Y:0})",
        float angle => $"{angle:0}",
        SceneObject dragged => dragged.Name,
        var other => $"{other}",
    })));

    private string TakeEvents()
    {
        string events = string.Join(", ", _log);
        _log.Clear();
        return events;
    }

    private void MakeCard(string components, string more = "")
    {
        SceneObject canvas = Make($$"""
            "name": "canvas", "rect": {}, "components": { "Canvas": {}, "EventSystem": {} }, "children": [ {{more}}
              { "id": "card", "name": "card", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "position": [150, 150], "size": [100, 100] }, "components": { "Image": {}, {{components}} } },
              { "id": "cover", "name": "cover", "active": false, "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": { "Image": {} } } ]
            """);
        _card = canvas.Transform.Children.Single(static child => child.Name == "card").SceneObject;
        Engine.Run(frames: 2);
    }

    private void MakeDrag(string key, string more = """ "InteractionTap": {} """)
    {
        MakeCard($$"""
            "CanvasGroup": {}, "InteractionDrag": { "key": "keys/{{key}}", "cancelWithoutValidTarget": true, "returnOnCancel": true }, {{more}}
            """, """
              { "id": "box", "name": "box", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "position": [450, 150], "size": [100, 100] }, "components": { "Image": {},
                "InteractionDrop": { "key": "keys/box", "snap": true, "dropContainer": "#box:RectTransform", "uxEvents": [
                  { "phase": "Enter", "eventName": "over" }, { "phase": "Drop", "eventName": "dropped" }, { "phase": "InvalidDrop", "eventName": "refused" } ] } } },
            """);
        _box = _card.Transform.Parent!.Children.Single(static child => child.Name == "box").SceneObject;
    }

    /// <summary>Numbers are seconds; "drag" leaves the card a little, "blur" takes the pointer away, as a window does that comes in front.</summary>
    private void Play(string moves)
    {
        string[] words = moves.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        for (int i = 0; i < words.Length; i++)
        {
            switch (words[i])
            {
                case "down": Platform.Send(new PlatformEvent(ButtonDown, 0, _at.X, _at.Y)); break;
                case "up": Platform.Send(new PlatformEvent(ButtonUp, 0, _at.X, _at.Y)); break;
                case "away": Move(Nothing, 150); break;
                case "back": Move(Card, 150); break;
                case "drag": Move(Card + 20, 150); break;
                case "to": Move(float.Parse(words[++i]), float.Parse(words[++i])); break;
                case "blur": Platform.Send(new PlatformEvent(FocusLost)); break;
                case "cover" or "uncover": Cover(words[i] == "cover"); break;
                default: Engine.Run(frames: (int)MathF.Round(float.Parse(words[i]) * 60)); continue;
            }

            Engine.Run(frames: 1);
        }
    }

    private void Move(float x, float y)
    {
        _at = new(x, y);
        Platform.Send(new PlatformEvent(PointerMoved, 0, x, y));
    }

    private void Cover(bool isCovered) => _card.Transform.Parent!.Children.Single(static child => child.Name == "cover").SceneObject.SetActive(isCovered);
}
