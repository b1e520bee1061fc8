using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Platform;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Stage.Tests.UI;

/// <summary>A view of 200 × 100 pixels in the lower left corner, over a content of 200 × 500.</summary>
public class ScrollTests : UITest
{
    private readonly List<Vector2> _changes = [];

    public ScrollTests() => Engine.Scenes.Create("events").Add<EventSystem>();

    [Fact]
    public void A_pull_at_a_button_scrolls_the_view_and_presses_nothing()
    {
        ScrollView view = MakeView<ScrollView>(out RectTransform content);
        RectTransform place = Make("button", new Rect(0, 420, 200, 60), content);
        place.SceneObject.Add<Image>();
        var button = place.SceneObject.Add<Button>();
        int clicks = 0;
        button.OnClick.Add(() => clicks++);

        Send(new(PointerMoved, 0, 50, 30), new(ButtonDown, 0, 50, 30));
        Assert.Equal(ControlState.Pressed, button.State);
        Send(new PlatformEvent(PointerMoved, 0, 50, 70));
        Assert.Equal((ControlState.Normal, 40, 2400), (button.State, content.AnchoredPosition.Y, MathF.Round(view.Velocity.Y)));
        Send();
        Assert.Equal(Vector2.Zero, view.Velocity);
        Send(new PlatformEvent(PointerMoved, 0, 50, 75));
        Send(new PlatformEvent(ButtonUp, 0, 50, 75));
        Assert.Equal(0, clicks);
        Assert.True(view.Velocity.Y > 100 && content.AnchoredPosition.Y > 45, "it goes on by itself");

        Engine.Run(frames: 300);
        Assert.Equal(Vector2.Zero, view.Velocity);
        Assert.Equal(view.NormalizedPosition, _changes[^1]);

        // Without a pull, the button under the pointer is pressed.
        content.AnchoredPosition = Vector2.Zero;
        Send(new PlatformEvent(ButtonDown, 0, 50, 30));
        Send(new PlatformEvent(ButtonUp, 0, 50, 30));
        Assert.Equal(1, clicks);
        button.SceneObject.Add<CanvasGroup>().Interactable = false;
        Send(new PlatformEvent(ButtonDown, 0, 50, 30));
        Send(new PlatformEvent(ButtonUp, 0, 50, 30));
        Assert.Equal((1, ControlState.Disabled), (clicks, button.State));
    }

    [Fact]
    public void The_wheel_moves_the_content_softly_and_stops_at_the_ends()
    {
        ScrollView view = MakeView<ScrollView>(out RectTransform content);
        Vector2 seen = default;
        view.OnChange.Add(_ => seen = view.Velocity);
        Assert.Equal(new Vector2(0, 1), view.NormalizedPosition);
        Send(new(PointerMoved, 0, 50, 50), new(Wheel, 0, 0, -1));
        Assert.InRange(content.AnchoredPosition.Y, 10, 25);
        Assert.Equal(content.AnchoredPosition.Y * 60, seen.Y, 0.1f);
        // Turned on, it goes as far as both turns say.
        Send(new PlatformEvent(Wheel, 0, 0, -1));
        Engine.Run(frames: 20);
        Assert.Equal((120, Vector2.Zero), (MathF.Round(content.AnchoredPosition.Y, 3), view.Velocity));
        Send(new PlatformEvent(Wheel, 0, 0, 5));
        Engine.Run(frames: 20);
        Assert.Equal((0, new Vector2(0, 1)), (content.AnchoredPosition.Y, view.NormalizedPosition));

        view.NormalizedPosition = new Vector2(0, 0.25f);
        Assert.Equal(300, content.AnchoredPosition.Y);
        content.SizeDelta = new Vector2(200, 150);
        Send();
        Assert.Equal(50, content.AnchoredPosition.Y);
        content.SizeDelta = new Vector2(200, 80);
        Send();
        Assert.Equal((0, new Vector2(0, 1)), (content.AnchoredPosition.Y, view.NormalizedPosition));
    }

    [Fact]
    public void Whatever_the_player_moves_is_told_with_a_velocity()
    {
        ScrollView view = MakeView<ScrollView>(out RectTransform content);
        ScrollBar bar = view.VerticalBar = Make("bar", new Rect(300, 0, 20, 100)).SceneObject.Add<ScrollBar>();
        List<(float Place, bool IsMoving)> told = [];
        view.OnChange.Add(_ => told.Add((content.AnchoredPosition.Y, view.Velocity.Y > 0)));

        // A flick that begins and ends between two frames, so fast that it ends at the end of the content.
        Send(new(ButtonDown, 0, 50, 20), new(PointerMoved, 0, 50, 90), new(ButtonUp, 0, 50, 90));
        Engine.Run(frames: 1);
        Assert.True(told[^1] is { Place: > 70, IsMoving: true });
        view.Velocity = new Vector2(0, 90_000);
        Engine.Run(frames: 1);
        Assert.Equal((400, true), told[^1]);
        Engine.Run(frames: 1);
        Assert.Equal(Vector2.Zero, view.Velocity);

        content.AnchoredPosition = Vector2.Zero;
        view.HasInertia = false;
        Engine.Run(frames: 1);
        bar.Value = 0.5f;
        Engine.Run(frames: 1);
        Assert.Equal((200, true), told[^1]);
        Send(new(ButtonDown, 0, 50, 20), new(PointerMoved, 0, 50, 90), new(ButtonUp, 0, 50, 90));
        Engine.Run(frames: 1);
        Assert.Equal((270, true), told[^1]);
        Engine.Run(frames: 1);
        Assert.Equal((Vector2.Zero, 270), (view.Velocity, content.AnchoredPosition.Y));
    }

    [Fact]
    public void A_bar_shows_and_moves_the_content()
    {
        ScrollView view = MakeView<ScrollView>(out RectTransform content);
        RectTransform place = Make("bar", new Rect(300, 0, 20, 100));
        ScrollBar bar = view.VerticalBar = place.SceneObject.Add<ScrollBar>();
        place.SceneObject.Add<Image>();
        (bar.Origin, bar.HandleRect) = (Edge.Bottom, Make("handle", new Rect(0, 0, 20, 20), place));
        (bar.HandleRect.OffsetMin, bar.HandleRect.OffsetMax) = (default, default);
        Send();
        Assert.Equal((0.2f, 1), (bar.Size, bar.Value));
        Assert.Equal(new Vector2(0.8f, 1), new Vector2(bar.HandleRect.AnchorMin.Y, bar.HandleRect.AnchorMax.Y));
        // The handle is taken near its lower end.
        Send(new PlatformEvent(ButtonDown, 0, 310, 85));
        Send(new PlatformEvent(PointerMoved, 0, 310, 45));
        Assert.Equal((0.5f, 200), (MathF.Round(view.NormalizedPosition.Y, 3), MathF.Round(content.AnchoredPosition.Y, 2)));
        // Content that fits in exactly has no bar, however small the canvas is in the world.
        content.SizeDelta = new Vector2(200, 100);
        for (int i = 1; i < 20; i++)
        {
            view.Transform.LocalScale = new Vector3(1 / (7.3f * i));
            Send();
            Assert.False(place.SceneObject.IsActive);
        }
    }

    /// <summary>Five rows, of which two go. The player holds the list, has thrown it back, or leaves it alone.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0)]
    [InlineData(false, -60)]
    public void A_list_that_gets_shorter_stays_at_its_new_end(bool isHeld, float thrown)
    {
        ScrollView view = MakeView<ScrollView>(out RectTransform content);
        content.SceneObject.Add<ColumnLayout>();
        content.SceneObject.Add<SizeFitter>().Height = SizeFit.Preferred;
        for (int i = 0; i < 5; i++) Make("row", default, content).SceneObject.Add<LayoutElement>().PreferredHeight = 100;
        Engine.Run(frames: 1);
        view.NormalizedPosition = Vector2.Zero;
        Engine.Run(frames: 2);
        if (isHeld) Send(new(ButtonDown, 0, 50, 20), new(PointerMoved, 0, 50, 60));
        view.Velocity = new Vector2(0, thrown);
        for (int i = 0; i < 2; i++) content.Children[i].SceneObject.Destroy();
        // The first picture shows it, too.
        Engine.Run(frames: 1);
        Assert.Equal(200, content.AnchoredPosition.Y, 1.5f);
        if (isHeld) Send(new PlatformEvent(PointerMoved, 0, 50, 58));
        if (isHeld) Send(new PlatformEvent(ButtonUp, 0, 50, 58));
        Engine.Run(frames: 90);
        Assert.InRange(content.AnchoredPosition.Y, thrown < 0 ? 160 : 190, thrown < 0 ? 180 : 200);
    }

    [Fact]
    public void Pages_snap_into_the_view()
    {
        PagedSnapView view = MakeView<PagedSnapView>(out RectTransform content);
        for (int i = 0; i < 4; i++) view.AddChild(Make("page", default).SceneObject);
        List<int> pages = [];
        view.OnPageChange.Add(pages.Add);
        view.Next();
        Engine.Run(frames: 60);
        Assert.Equal((-200, Vector2.Zero, 200), (content.AnchoredPosition.X, view.Velocity, PlaceOf(view.Pages[2]).X));
        view.GoTo(9);
        view.GoTo(3);
        view.Previous();
        Engine.Run(frames: 60);
        Assert.Equal(-400, content.AnchoredPosition.X);

        // A slow pull across the half, a short one, and a flick.
        foreach ((int way, int steps, float rest) in ((int, int, float)[])[(120, 60, -200), (-60, 60, -200), (-40, 2, -400)])
        {
            Send(new PlatformEvent(ButtonDown, 0, 100, 50));
            for (int i = 1; i <= steps; i++) Send(new PlatformEvent(PointerMoved, 0, 100 + way * i / steps, 50));
            Send(new PlatformEvent(ButtonUp, 0, 100 + way, 50));
            Engine.Run(frames: 90);
            Assert.Equal((way, rest), (way, content.AnchoredPosition.X));
        }

        Assert.Equal([1, 3, 2, 1, 2], pages);

        // A page can lead to another.
        pages.Clear();
        view.OnPageChange = new();
        view.OnPageChange.Add(page => view.GoTo(Math.Max(page, 1)));
        view.OnPageChange.Add(pages.Add);
        view.GoTo(0);
        Assert.Equal([1], pages);
    }

    [Fact]
    public void A_content_that_fits_in_rests_exactly_whatever_its_size()
    {
        ScrollView view = MakeView<ScrollView>(out RectTransform content);
        for (int i = 0; i < 20; i++)
        {
            float size = 27.24f + i * 13.37f;
            view.RectTransform.SetInset(Edge.Bottom, 300.1f + i, size);
            content.SetInset(Edge.Top, 0, size);
            Engine.Run(frames: 2);
            Vector2 rest = content.AnchoredPosition;
            Engine.Run(frames: 3);
            Assert.Equal(rest, content.AnchoredPosition);
        }
    }

    private T MakeView<T>(out RectTransform content) where T : ScrollView
    {
        RectTransform place = Make("view", new Rect(0, 0, 200, 100));
        place.SceneObject.Add<Image>();
        content = Make("content", new Rect(0, -400, 200, 500), place);
        content.Pivot = content.AnchorMin = content.AnchorMax = Vector2.UnitY;
        content.AnchoredPosition = Vector2.Zero;
        T view = place.SceneObject.Add<T>();
        view.Content = content;
        view.OnChange.Add(_changes.Add);
        Engine.Run(frames: 1);
        return view;
    }

    private void Send(params PlatformEvent[] events)
    {
        foreach (PlatformEvent happened in events) Platform.Send(happened);
        Engine.Run(frames: 1);
    }
}
