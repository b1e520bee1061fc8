using System;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Turns the pages of a long text at taps, and tells the story when it was read to its end. Offered to stories.</summary>
public class CVScrollManager : InspectableBehaviour, IEventHandler
{
    private static readonly ScriptMembers<CVScrollManager> _members = new ScriptMembers<CVScrollManager>()
        .Settable("is_at_end", it => it.IsAtEnd, static (_, _) => { })
        .Settable("is_at_start", it => it.IsAtStart, static (_, _) => { })
        .Settable("reached_end", it => it.ReachedEnd, (it, reached) => it.ReachedEnd = reached)
        .Settable("scrolling", it => it.Scrolling, static (_, _) => { })
        .Settable("started_scrolling", it => it.StartedScrolling, (it, started) => it.StartedScrolling = started);

    /// <summary>The first one below, unless the scene names another.</summary>
    [Authored]
    private ScrollView? scrollView;

    /// <summary>In shares of the way.</summary>
    [Authored]
    private float endThreshold = 0.99f;

    /// <summary>In shares of the way, and the units by which a content must be larger than the view to scroll.</summary>
    [Authored]
    private float startThreshold = 0.1f;

    /// <summary>How much of a view a page is.</summary>
    [Authored]
    private float pageFactor = 0.75f;

    [Authored]
    private bool resetScrollOnEnable = true;

    /// <summary>Shown until the player scrolls.</summary>
    [Authored]
    private SceneObject? scrollHint;

    /// <summary>Groups that can be used only while the end is seen.</summary>
    [Authored]
    private CanvasGroup[] enableGroupsAtEnd = [];

    [Authored]
    private string pageDownEvent = "any_tapped", pageUpEvent = "", pageRightEvent = "", pageLeftEvent = "", reachedEndEvent = "content_seen";

    public bool HorizontalScrolling => Hidden.X > startThreshold;
    public bool VerticalScrolling => Hidden.Y > startThreshold;
    public bool Scrolling => HorizontalScrolling || VerticalScrolling;

    public bool IsAtTop => Position.Y > 1 - startThreshold;
    public bool IsAtBottom => 1 - Position.Y > endThreshold;
    public bool IsAtLeft => Position.X < startThreshold;
    public bool IsAtRight => Position.X > endThreshold;

    /// <summary>Never, where nothing scrolls.</summary>
    public bool IsAtStart => IsAtTop && VerticalScrolling || IsAtLeft && HorizontalScrolling;

    /// <summary>Always, where nothing scrolls.</summary>
    public bool IsAtEnd => (IsAtBottom || !VerticalScrolling) && (IsAtRight || !HorizontalScrolling);

    public bool StartedScrolling { get; set; }
    public bool ReachedEnd { get; set; }

    private Vector2 Position => scrollView is { IsAlive: true } view ? view.NormalizedPosition : Vector2.UnitY;

    private Vector2 ViewSize => scrollView is { IsAlive: true, Viewport: { IsAlive: true } port } ? port.Size : Vector2.Zero;

    /// <summary>By how much the content is larger than the view.</summary>
    private Vector2 Hidden => scrollView is { IsAlive: true, Content: { IsAlive: true } content } ? content.Size - ViewSize : Vector2.Zero;

    public void PageDown() => Offset(0, -PageStep(ViewSize.Y, Hidden.Y));

    public void PageUp() => Offset(0, PageStep(ViewSize.Y, Hidden.Y));

    public void PageRight() => Offset(PageStep(ViewSize.X, Hidden.X), 0);

    public void PageLeft() => Offset(-PageStep(ViewSize.X, Hidden.X), 0);

    /// <summary>In shares of the way, at once.</summary>
    public void Offset(float dx, float dy)
    {
        if (scrollView is { IsAlive: true } view)
            view.NormalizedPosition = Vector2.Clamp(view.NormalizedPosition + new Vector2(dx, dy), Vector2.Zero, Vector2.One);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is not NamedEvent { Names: var names }) return;
        if (names.AsSpan().Contains(pageDownEvent)) PageDown();
        if (names.AsSpan().Contains(pageUpEvent)) PageUp();
        if (names.AsSpan().Contains(pageRightEvent)) PageRight();
        if (names.AsSpan().Contains(pageLeftEvent)) PageLeft();
    }

    protected override ScriptMembers Members => _members;

    protected override void WhenWoken()
    {
        if (scrollView is not { IsAlive: true }) scrollView = SceneObject.GetBelow<ScrollView>();
    }

    protected override void WhenEnabled()
    {
        if (scrollView is not { IsAlive: true } view) return;
        if (resetScrollOnEnable)
        {
            view.NormalizedPosition = Vector2.UnitY;
            StartedScrolling = false;
        }
        UpdateScrolling(view);
        if (GameManager.UX?.Manager is not { } events) return;
        foreach (string name in (ReadOnlySpan<string>)[pageDownEvent, pageUpEvent, pageLeftEvent, pageRightEvent])
        {
            if (!string.IsNullOrEmpty(name)) events.AddSubscriber(name, this);
        }
    }

    protected override void WhenDisabled() => GameManager.UX?.Manager.RemoveHandler(this);

    protected override void EachFrame()
    {
        if (scrollView is not { IsAlive: true } view)
        {
            // The story may wait for the end of a text that is gone.
            Enabled = false;
            PublishEnd();
            return;
        }
        // A text that came in this frame has no size yet, and would count as read.
        if (!ReachedEnd && IsAtEnd) Layout.Update();
        UpdateScrolling(view);
        if (Scrolling && !IsAtStart) StartedScrolling = true;
        if (scrollHint is { IsAlive: true } hint) hint.SetActive(Scrolling && !StartedScrolling);
        bool isAtEnd = IsAtEnd;
        if (!ReachedEnd && isAtEnd) PublishEnd();
        foreach (CanvasGroup group in enableGroupsAtEnd)
        {
            if (group is { IsAlive: true }) group.Interactable = isAtEnd;
        }
    }

    private float PageStep(float view, float hidden) => hidden > 0 ? Math.Clamp(view / hidden * pageFactor, 0, 1) : 0;

    /// <summary>A content that outgrows its view, or no longer does, has a new end to reach.</summary>
    private void UpdateScrolling(ScrollView view)
    {
        if (view.Horizontal == HorizontalScrolling && view.Vertical == VerticalScrolling) return;
        (view.Horizontal, view.Vertical) = (HorizontalScrolling, VerticalScrolling);
        if (IsAtStart) StartedScrolling = false;
        ReachedEnd = false;
    }

    private void PublishEnd()
    {
        ReachedEnd = true;
        GameManager.UX?.Manager.Publish(new NamedEvent(reachedEndEvent));
    }
}
