using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Reflection;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Lyrra.Desktop.Tests;

/// <summary>Pages of the gallery in the hands of a player. Places are those on the picture, from its lower left corner.</summary>
[Collection("Engine")]
public class GalleryTests
{
    private static readonly Assembly _gallery = Assembly.Load("Gallery");
    private static readonly Colour32 _pink = new(0xe0, 0x56, 0x7c);

    [Fact]
    public void Controls_do_what_they_are_asked_to() => Play("controls", (engine, display) =>
    {
        display.Capture().AssertPixel(60, 573, _pink);
        // Straight edges fill the rectangle to the last pixel.
        foreach ((int x, int y) in ((int, int)[])[(60, 548), (60, 599), (40, 573), (219, 573)]) display.Capture().AssertPixel(x, y, _pink);
        Click(engine, 130, 573);
        Assert.Equal("Thank you!", engine.Scenes.Find("Said")!.Get<MeshText>()!.Text);

        display.Capture().AssertPixel(300, 390, new Colour32(0x3a, 0x35, 0x60));
        Send(engine, new(PointerMoved, 0, 219, 390), new(ButtonDown, 0, 219, 390));
        Send(engine, new(PointerMoved, 0, 400, 380), new(ButtonUp, 0, 400, 380));
        engine.Run(2);
        display.Capture().AssertPixel(300, 390, _pink);

        var choice = engine.Scenes.Find<ChoiceList>()!;
        Click(engine, 150, 265);
        Click(engine, 150, 209);
        Assert.Equal((false, "At the harbour"), (choice.IsOpen, choice.ChosenText));

        Click(engine, 900, 575);
        Send(engine, new PlatformEvent(TextEntered, Text: "é Ж"));
        Assert.Equal("é Ж", engine.Scenes.Find<InputField>()!.Text);
    });

    [Fact]
    public void Canvases_lie_in_front_of_each_other_and_all_can_be_used() => Play("canvases", (engine, display) =>
    {
        // The board in the scene, and the panel above everything.
        Picture picture = display.Capture();
        picture.AssertPixel(300, 377, _pink);
        picture.AssertPixel(850, 85, _pink);
        Click(engine, 400, 377);
        Assert.Equal("It can be used, too", engine.Scenes.Find("Board")!.GetBelow<MeshText>()!.Text);
        Click(engine, 668, 85);
        engine.Run(20);
        Assert.NotEqual(_pink, display.Capture()[850, 85]);
    });

    [Fact]
    public void Cards_lie_above_all_places_while_they_are_dragged_and_stay_where_they_are_dropped() => Play("input", (engine, display) =>
    {
        SceneObject card = engine.Scenes.Find("The Harbour")!;
        Vector3 home = card.Transform.Position, free = engine.Scenes.Find("Table")!.Transform.Children[4].Position;
        Send(engine, new(PointerMoved, 0, home.X, home.Y), new(ButtonDown, 0, home.X, home.Y));
        Send(engine, new PlatformEvent(PointerMoved, 0, free.X - 30, free.Y));
        engine.Run(1);
        display.Capture().AssertPixel((int)free.X - 30, (int)free.Y + 80, _pink);
        Send(engine, new PlatformEvent(ButtonUp, 0, free.X - 30, free.Y));
        engine.Run(60);
        Assert.Equal(0, Vector3.Distance(free, card.Transform.Position), 0.01f);
    });

    [Fact]
    public void Of_three_answers_one_is_checked_and_a_list_opens() => Play("widgets", (engine, _) =>
    {
        Transform toggles = engine.Scenes.Find("Toggles")!.Transform;
        foreach (int chosen in new[] { 2, 0 })
        {
            Press(toggles.Children[chosen]);
            for (int i = 0; i < 3; i++) Assert.Equal(i == chosen, toggles.Children[i].Children[1].SceneObject.IsActive);
        }

        Transform list = engine.Scenes.Find("List")!.Transform;
        Press(list.Children[0]);
        engine.Run(20);
        Assert.Equal(124, ((RectTransform)list.Children[3]).Size.Y, 0.01f);

        void Press(Transform at) => Click(engine, at.Position.X, at.Position.Y - 5);
    });

    [Theory]
    [MemberData(nameof(ContentTests.Pages), MemberType = typeof(ContentTests))]
    public void Pages_show_all_they_have_in_a_wide_window_and_on_a_phone(string page)
    {
        foreach ((int width, int height) in ((int, int)[])[(1280, 720), (360, 640), (720, 1280)])
        {
            using var engine = new Engine(new EngineSettings { Platform = new NullPlatform(width: width, height: height), Components = [_gallery] });
            engine.Scenes.Load($"gallery/{page}");
            engine.Run(2);
            AssertAllIsSeen(engine, $"at {width} x {height}");
        }
    }

    [Fact]
    public void Dialogs_show_all_of_any_text_in_a_wide_window_and_on_a_phone()
    {
        foreach ((int width, int height) in ((int, int)[])[(1280, 720), (370, 800)])
        {
            using var engine = new Engine(new EngineSettings
            {
                Platform = new NullPlatform(width: width, height: height), Components = [_gallery, typeof(CV.Praxel.DialogBase).Assembly],
            });
            engine.Scenes.Load("gallery/dialogs");
            engine.Run(2);
            var seen = new HashSet<string>();
            for (int i = 0; i < 17; i++)
            {
                engine.Run(3);
                seen.Add(Shown());
                AssertAllIsSeen(engine, $"in {Shown()} at {width} x {height}");
                engine.Scenes.Find("Next")!.Get<Button>()!.Press();
            }

            Assert.Equal(13, seen.Count);

            string Shown() => engine.Scenes.Find("Stage")!.Transform.Children[0].Name;
        }
    }

    [Fact]
    public void A_small_program_starts_plays_its_story_and_comes_back_after_an_error()
    {
        var errors = new List<string>();
        Log.Output = null;
        using var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(width: 405, height: 720), Components = [_gallery, typeof(GameManager).Assembly],
        });
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        Log.Written += entry =>
        {
            if (entry.Kind != LogKind.Log) errors.Add(entry.Text);
        };
        engine.Scenes.Load("gallery/start");
        engine.Run(50);
        Assert.InRange(engine.Scenes.Find<LoadingBar>()!.ProgressBar!.Value, 0.2f, 0.8f);
        BeginStory();

        Press("Knock.");
        Assert.Equal("A chair creaks.", TextOf("text"));
        Press("Knock.");
        Assert.Equal("Steps come closer, and stop.", TextOf("text"));
        Press("Look through the keyhole.");
        Assert.Equal("Dark", UIManager.Instance!.TopDialog!.SceneObject.GetBelow<MeshTextUI>()!.Text);
        Press("Oh!");
        Assert.Equal("door", UIManager.Instance.TopDialog!.Name);
        Assert.Empty(errors);

        GameSession session = GameManager.Session!;
        Press("Break the door down.");
        Assert.Contains("The door has fallen on the program.", Assert.Single(errors, static text => text.Contains("fallen")));
        Assert.NotSame(session, GameManager.Session);
        Assert.IsType<MessageBox>(UIManager.Instance.TopDialog);
        Press("OK");
        BeginStory();
        Press("Knock.");
        Assert.Equal("A chair creaks.", TextOf("text"));

        // The next page finds nothing of the program, and the way back leads to a new one.
        engine.Scenes.Load("gallery/contents");
        engine.Run(30);
        Assert.Equal((null, null), (GameManager.Session, GameManager.UX));
        engine.Scenes.Load("gallery/start");
        BeginStory();
        StringTableManager.Instance.Tables = null;

        void BeginStory()
        {
            engine.Run(120);
            Press("Tap to play");
            Assert.Equal("There is light below the door.", TextOf("text"));
        }

        void Press(string label)
        {
            var labels = new List<MeshTextUI>();
            engine.Scenes.FindAll(labels);
            var corners = new Vector3[4];
            ((RectTransform)labels.Single(text => text.Text == label).Transform).GetWorldCorners(corners);
            Vector3 place = UIManager.Instance!.UICamera!.WorldToScreen((corners[0] + corners[2]) / 2);
            Click(engine, place.X, place.Y);
            engine.Run(60);
        }

        string TextOf(string part) => UIHelperExtensions.Find(UIManager.Instance!.TopDialog!.Transform, part)!.Get<MeshText>()!.Text;
    }

    [Fact]
    public void The_cast_does_what_its_buttons_say() => Play("cast", (engine, _) =>
    {
        engine.Assets.WaitsForLoads = true;
        Camera.Main!.Enabled = false;
        var buttons = new List<Button>();
        engine.Scenes.Find("Buttons")!.GetAllBelow(buttons);
        foreach (Button button in buttons)
        {
            Click(engine, button.Transform.Position.X, button.Transform.Position.Y);
            engine.Run(5);
        }

        ActorControllerSpine newt = engine.Scenes.Find("pim")!.Get<ActorControllerSpine>()!, heron = engine.Scenes.Find("ferrant")!.Get<ActorControllerSpine>()!;
        Assert.Equal(["default", "gloves"], newt.ActiveSkin!);
        Assert.Equal(["default", "hat", "bag", "boot", "boots"], heron.ActiveSkin!);
        Assert.Equal(("startled", "hop"), (heron.skeleton!.State!.GetCurrent(1)!.Animation!.Name, heron.skeleton.State.GetCurrent(3)!.Animation!.Name));
    });

    [Fact]
    public void A_click_shows_a_tooltip_the_next_one_hides_it_and_a_pop_up_takes_all_others()
    {
        Log.Output = null;
        using var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(width: 405, height: 720), Components = [_gallery, typeof(GameManager).Assembly],
        });
        AddressablesManager.Start(engine);
        engine.Scenes.Load("gallery/overlays");
        engine.Run(90);
        Press("Map");
        Tooltip tooltip = UIManager.Instance!.Tooltip!;
        Assert.Equal(("You are here.", 1), (tooltip.Body!.Text, tooltip.CanvasGroup!.Alpha));
        Rect seen = UIHelpers.ScreenRect(tooltip.Transform);
        Assert.True(seen.Min.X >= 0);
        // A press on it doesn't reach the button that it covers.
        List<Hit> hits = [];
        EventSystem.Current!.FindHits(seen.Centre, hits);
        Assert.True(hits[0].Object!.Transform.IsWithin(tooltip.Transform));
        Press("Words");
        Assert.False(TooltipManager.TooltipActive);

        Press("Ask");
        Assert.IsType<PopupDialog>(UIManager.Instance.TopDialog);
        Press("Map");
        Assert.False(TooltipManager.TooltipActive);
        KelvarUIManager.Instance!.ClearToasters();
        Press("Bauen");
        Assert.Null(UIManager.Instance.TopDialog as PopupDialog);
        Assert.True(KelvarUIManager.Instance.Toaster!.Animating);

        void Press(string label)
        {
            var labels = new List<MeshTextUI>();
            engine.Scenes.FindAll(labels);
            Vector2 place = UIHelpers.ScreenRect(labels.First(text => text.Text == label).Transform).Centre;
            Click(engine, place.X, place.Y);
            engine.Run(40);
        }
    }

    private static void AssertAllIsSeen(Engine engine, string where)
    {
        var graphics = new List<Graphic>();
        engine.Scenes.FindAll(graphics);
        foreach (Graphic graphic in graphics)
        {
            if (graphic.Canvas?.Root is not { Mode: CanvasMode.Overlay } canvas || graphic.SceneObject.GetAbove<RectMask>() is not null
                || graphic.SceneObject.GetAbove<Mask>() is not null) continue;
            Rect room = canvas.RectTransform.Rect, rect = graphic.RectTransform.Rect;
            Matrix4x4 toCanvas = graphic.Transform.LocalToWorld * canvas.Transform.WorldToLocal;
            (Vector2 min, Vector2 max) = (Vector2.Transform(rect.Min, toCanvas), Vector2.Transform(rect.Max, toCanvas));
            Assert.True(min.X >= room.X - 1 && min.Y >= room.Y - 1 && max.X <= room.Max.X + 1 && max.Y <= room.Max.Y + 1,
                $"{graphic.Name} is cut off {where}: {min} to {max}");
        }
    }

    private static void Play(string page, Action<Engine, Display> test) => WindowHost.Draw(1280, 720, (engine, display) =>
    {
        engine.Scenes.Load($"gallery/{page}");
        engine.Run(2);
        test(engine, display);
    }, components: [_gallery, typeof(CV.Praxel.DialogBase).Assembly]);

    private static void Click(Engine engine, float x, float y)
    {
        engine.Platform.Click(new Vector2(x, y));
        engine.Run(2);
    }

    private static void Send(Engine engine, params PlatformEvent[] events)
    {
        foreach (PlatformEvent happened in events) ((NullPlatform)engine.Platform).Send(happened);
        engine.Run(1);
    }
}
