using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Reflection;
using Corvane.Kelvar.UI;
using Corvane.UI.VisualElements;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Lyrra.Desktop.Tests;

/// <summary>The gallery's gestures, lists and models in a player's hand: with a mouse in windows, with fingers on a phone.</summary>
[Collection("Engine")]
public class WidgetPageTests
{
    public static TheoryData<int, int, string?, string> Windows => new()
    {
        { 1280, 720, null, "en-US" }, { 405, 720, null, "de-DE" }, { 540, 1170, "tall-phone", "en-US" }, { 1170, 540, "tall-phone", "de-DE" },
    };

    [Theory]
    [MemberData(nameof(Windows))]
    public void Things_answer_taps_holds_and_swipes_and_a_star_goes_where_it_may(int width, int height, string? device, string language)
    {
        using Hand hand = new("gestures", width, height, device, language);
        RectTransform report = hand.Find("Report").Children[0].SceneObject.Get<RectTransform>()!;
        string Said() => report.SceneObject.Get<MeshText>()!.Text;
        foreach (int taps in (int[])[1, 2])
        {
            hand.Press(hand.MiddleOf("Tap"));
            hand.Release();
            Assert.Equal($"Tap: tapped: {taps}", Said());
        }

        hand.Press(hand.MiddleOf("Hold"));
        hand.Run(2.2f);
        hand.Release();
        Assert.Equal("Hold: still held: 2", Said());

        Vector2 swipe = hand.MiddleOf("Swipe");
        hand.Press(swipe);
        hand.Move(swipe + new Vector2(150, 0), 6);
        hand.Release();
        Assert.Equal("Swipe: swiped by 150, 0", Said());

        Transform star = hand.Find("Star");
        foreach ((string box, string holder, string said) in ((string, string, string)[])
            [("Middle", "Middle", "Middle: filled"), ("Wrong", "Middle", "Star: back"), ("Report", "Middle", "Star: back"), ("Left", "Left", "Left: filled")])
        {
            hand.Press(hand.MiddleOf("Star"));
            Vector2 target = hand.MiddleOf(box);
            hand.Move(target, 20);
            Assert.Equal(0, Vector2.Distance(target, hand.MiddleOf("Star")), 3f);
            hand.Release();
            hand.Run(0.6f);
            Assert.Equal((box, holder, said), (box, star.Parent!.Name, Said()));
            Assert.Equal(0, Vector2.Distance(hand.MiddleOf(holder), hand.MiddleOf("Star")), 1f);
        }

        hand.Press(hand.MiddleOf("Tap"));
        hand.Release();
        Assert.Equal("Tap: tapped: 1", Said());
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void A_long_list_follows_the_hand_and_its_tabs_lead_through_it(int width, int height, string? device, string language)
    {
        using Hand hand = new("lists", width, height, device, language);
        Assert.Equal("Letter 1", Letters()[0].Text);

        // The list goes with the hand, and comes to rest after it.
        Vector2 middle = hand.MiddleOf("List");
        float before = Place("Letter 3");
        hand.Press(middle);
        hand.Move(middle + new Vector2(0, 60), 10);
        Assert.Equal(60, Place("Letter 3") - before, 15f);
        hand.Run(0.5f);
        hand.Release();
        hand.Run(1);
        float rest = Place("Letter 4");
        hand.Run(0.5f);
        Assert.Equal(rest, Place("Letter 4"), 0.5f);

        foreach ((string tab, string letter) in ((string, string)[])[("Middle", "Letter 5001"), ("Last", "Letter 10000"), ("First", "Letter 1")])
        {
            hand.Press(hand.MiddleOf(hand.Text(tab)));
            hand.Release();
            hand.Run(0.5f);
            Assert.Contains(Letters(), text => (text.Text + ":").StartsWith(letter + ":"));
        }

        var stars = hand.Find("Bell").SceneObject.GetAbove<SelectionController>()!;
        foreach (string chosen in (string[])["Star", "Bell"])
        {
            hand.Press(hand.MiddleOf(chosen));
            hand.Release();
            Assert.Equal(chosen, stars.SelectedItem?.Name);
        }

        // In the view there is never a hole.
        for (int i = 0; i < 30; i++)
        {
            hand.Press(middle);
            hand.Move(middle + new Vector2(0, 120), 3);
            hand.Release();
            Rect view = hand.RectOf(hand.Find("List"));
            List<Rect> cards = [.. hand.Find("Content").Children.Select(hand.RectOf).Where(view.Overlaps).OrderByDescending(card => card.Y)];
            float gap = 13 * view.Height / ((RectTransform)hand.Find("List")).Size.Y;
            Assert.InRange(view.Max.Y - cards[0].Max.Y, float.MinValue, gap);
            Assert.InRange(cards[^1].Y - view.Y, float.MinValue, gap);
            for (int j = 1; j < cards.Count; j++) Assert.InRange(cards[j - 1].Y - cards[j].Max.Y, 0, gap);
        }

        float Place(string letter) => hand.MiddleOf(hand.Text(letter)).Y;

        List<MeshText> Letters()
        {
            Rect view = hand.RectOf(hand.Find("List"));
            var texts = new List<MeshText>();
            hand.Find("Content").SceneObject.GetAllBelow(texts);
            return [.. texts.Where(text => view.Contains(hand.RectOf(text.Transform).Centre)).OrderByDescending(text => hand.RectOf(text.Transform).Y)];
        }
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Things_in_a_scene_answer_taps_second_taps_and_holds(int width, int height, string? device, string language)
    {
        using Hand hand = new("touches", width, height, device, language);
        MeshText report = hand.Find("Report").SceneObject.Get<MeshText>()!;
        hand.Run(0.5f);
        foreach ((string thing, float seconds, string said) in ((string, float, string)[])
            [("Marble", 0.05f, "tapped"), ("Present", 0.5f, "held"), ("Drum", 0.05f, "tapped")])
        {
            hand.Press(hand.SeenAt(thing));
            hand.Run(seconds);
            hand.Release();
            Assert.Equal($"{thing}: {said}", report.Text);
            hand.Run(1);
        }

        hand.Press(hand.SeenAt("Marble"));
        hand.Release();
        hand.Press(hand.SeenAt("Marble") - new Vector2(0, 5));
        Assert.Equal("Marble: tapped twice", report.Text);
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Rows_slide_within_a_list_and_one_of_several_days_is_chosen(int width, int height, string? device, string language)
    {
        using Hand hand = new("screens", width, height, device, language);
        Assert.Equal(width > height, hand.Engine.Scenes.Find("Upright") is null);
        Transform strip = hand.Find("Strip"), cards = strip.Children[0], strips = hand.Find("Strips");
        float unit = hand.RectOf(strip).Height / 84;
        foreach ((Vector2 way, bool isRow) in ((Vector2, bool)[])[(new(-100, 5), true), (new(5, 100), false)])
        {
            (Vector2 row, Vector2 list) = (hand.MiddleOf(cards), hand.MiddleOf(strips));
            Vector2 at = hand.MiddleOf(strip);
            hand.Press(at);
            hand.Move(at + way * unit, 10);
            hand.Run(0.3f);
            (Vector2 rowMoved, Vector2 listMoved) = ((hand.MiddleOf(cards) - row) / unit, (hand.MiddleOf(strips) - list) / unit);
            Assert.Equal(isRow ? -100 : 0, rowMoved.X, 15f);
            Assert.Equal(isRow ? 0 : 100, listMoved.Y, 15f);
            hand.Release();
            hand.Run(1);
        }

        var days = hand.Find("Grid").SceneObject.Get<RadioButtonGrid>()!;
        Assert.Equal(2, days.Value);
        hand.Press(hand.MiddleOf(hand.Text("Sun")));
        hand.Release();
        Assert.Equal((6, true), (days.Value, hand.Text("Sun").SceneObject.GetAbove<Toggle>()!.Value));
        Assert.False(hand.Text("Wed").SceneObject.GetAbove<Toggle>()!.Value);
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Tooltips_are_seen_whole_wherever_their_objects_are(int width, int height, string? device, string language)
    {
        using Hand hand = new("overlays", width, height, device, language);
        UIManager.Instance!.SetScreenOrientationForStory(playInPortrait: width < height);
        hand.Run(0.2f);
        Assert.Equal(width < height, Screen.Width < Screen.Height);
        var seen = new HashSet<string>();
        for (int i = 0; i < 100; i++)
        {
            hand.Run(0.25f);
            if (!TooltipManager.TooltipActive) continue;
            Tooltip tooltip = UIManager.Instance.Tooltip!;
            Rect rect = hand.RectOf(tooltip.Transform);
            seen.Add(tooltip.Title!.Text);
            Assert.True(rect.X >= -1 && rect.Y >= -1 && rect.Max.X <= Screen.Width + 1 && rect.Max.Y <= Screen.Height + 1, $"{tooltip.Title.Text} lies at {rect}.");
        }

        Assert.InRange(seen.Count, 4, 20);
    }

    [Fact]
    public void Models_are_spun_zoomed_and_moved_with_fingers_and_lit_in_two_ways()
    {
        using Hand hand = new("studio", 540, 1170, "tall-phone", "en-US");
        hand.Run(2);
        Assert.Null(hand.Engine.Scenes.Find("Fade"));
        Transform models = hand.Find("Models");
        Camera camera = Camera.Main!;
        Vector2 middle = hand.MiddleOf("Panel");

        Click("Turning");
        hand.Run(1);
        Assert.InRange(Rotation.ToEuler(models.Rotation).Y, 15, 25);
        hand.Press(middle);
        hand.Move(middle + new Vector2(100, 0), 10);
        hand.Release();
        float turned = Rotation.ToEuler(models.Rotation).Y;
        Assert.InRange(turned, 300, 345);
        hand.Run(0.5f);
        Assert.Equal((turned, false), (Rotation.ToEuler(models.Rotation).Y, hand.Find("Panel").Parent!.SceneObject.GetBelow<Toggle>()!.Value));

        // Two fingers that move count once a frame.
        hand.Press(middle);
        hand.Press(middle - new Vector2(50), finger: 1);
        hand.Move(middle + new Vector2(0, 30), 1);
        hand.Move(middle - new Vector2(50, 20), 1, finger: 1);
        float fov = camera.FieldOfView;
        hand.MoveAll(new Vector2(0, 200), 1);
        Assert.Equal(fov - 3, camera.FieldOfView, 0.2f);
        hand.Press(middle + new Vector2(50), finger: 2);
        hand.Move(middle + new Vector2(90, 90), 2, finger: 2);
        hand.MoveAll(new Vector2(500, 0), 20);
        Assert.Equal((1, 0), (models.Position.X, models.Position.Y));
        hand.Release();
        Click("Move back");
        Click("Turn back");
        Click("Zoom out");
        hand.Run(1.5f);
        Assert.Equal((0, 41), (models.Position.X, camera.FieldOfView));

        Click("Otto");
        hand.Run(1);
        Click("Otto");
        Assert.Equal([false, true, false], models.Children.Skip(1).Select(model => model.SceneObject.IsActive));

        Click("Night");
        hand.Run(1);
        Click("Day");
        hand.Run(2.5f);
        Assert.Equal((true, 0.25f), (hand.Engine.Scenes.Find("Day") is null, hand.Engine.Scenes.Find("Fill light")!.Get<Light>()!.Intensity));
        Assert.Equal(0.45f, hand.Find("Main light").SceneObject.Get<Light>()!.Intensity, 0.02f);

        void Click(string label)
        {
            hand.Press(hand.MiddleOf(hand.Text(label)));
            hand.Release();
        }
    }

    /// <summary>A page and the hand that uses it. Places are those on the picture.</summary>
    private sealed class Hand : IDisposable
    {
        private readonly NullPlatform _platform;
        private readonly SortedDictionary<int, Vector2> _fingers = [];
        private readonly bool _touches;

        public Hand(string page, int width, int height, string? device, string language)
        {
            _platform = new NullPlatform(width: width, height: height);
            _touches = device is not null;
            Log.Output = null;
            Engine = new Engine(new EngineSettings { Platform = _platform, Components = [Assembly.Load("Gallery"), typeof(GameManager).Assembly] });
            Screen.Simulated = device is null ? null : SimulatedDevices.Find(device);
            Engine.Localizer.Selected = Engine.Localizer.Find(language)!;
            AddressablesManager.Start(Engine);
            Engine.Assets.WaitsForLoads = true;
            Engine.Scenes.Load($"gallery/{page}");
            Run(1);
        }

        public Engine Engine { get; }

        public void Run(float seconds) => Engine.Run((int)(seconds * 60));

        public Transform Find(string name) => Engine.Scenes.Find(name)!.Transform;

        public Transform Text(string text)
        {
            var texts = new List<MeshText>();
            Engine.Scenes.FindAll(texts);
            return texts.First(one => one.Text == text).Transform;
        }

        public Rect RectOf(Transform place) => UIHelpers.ScreenRect((RectTransform)place);

        public Vector2 MiddleOf(Transform place) => RectOf(place).Centre;

        /// <summary>Where the main camera sees the middle of a thing.</summary>
        public Vector2 SeenAt(string name) => ScreenPoints.FromWorld(Find(name).Position, Camera.Main);

        public Vector2 MiddleOf(string name) => MiddleOf(Find(name));

        public void Press(Vector2 place, int finger = 0)
        {
            _fingers[finger] = place;
            if (!_touches) Send(PointerMoved, finger);
            Send(_touches ? FingerDown : ButtonDown, finger);
            Engine.Run(3);
        }

        public void Move(Vector2 place, int frames, int finger = 0)
        {
            Vector2 step = (place - _fingers[finger]) / frames;
            for (int i = 0; i < frames; i++)
            {
                _fingers[finger] += step;
                Send(_touches ? FingerMoved : PointerMoved, finger);
                Engine.Run(1);
            }
        }

        public void MoveAll(Vector2 way, int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                foreach (int finger in _fingers.Keys.ToArray())
                {
                    _fingers[finger] += way / frames;
                    Send(FingerMoved, finger);
                }

                Engine.Run(1);
            }
        }

        public void Release()
        {
            foreach (int finger in _fingers.Keys) Send(_touches ? FingerUp : ButtonUp, finger);
            _fingers.Clear();
            Engine.Run(3);
        }

        public void Dispose() => Engine.Dispose();

        private void Send(PlatformEventKind kind, int finger)
        {
            Vector2 place = Screen.Area.Min + _fingers[finger] * Screen.Area.Size / new Vector2(Screen.Width, Screen.Height);
            _platform.Send(new PlatformEvent(kind, finger, place.X, place.Y));
        }
    }
}
