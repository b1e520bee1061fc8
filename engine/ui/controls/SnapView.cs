using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.UI;

/// <summary>A scroll view that comes to rest on one of its pages: the active children of its content.</summary>
public abstract class SnapView : ScrollView
{
    /// <summary>A page is reached in about a third of a second.</summary>
    private const float Speed = 12;

    /// <summary>A release that is faster, in units per second, goes on to the next page.</summary>
    private const float SlowestFlick = 300;

    private readonly List<RectTransform> _pages = [];
    private int _page;
    private bool _isPlaced;

    /// <summary>In order.</summary>
    public IReadOnlyList<RectTransform> Pages => FindPages();

    /// <summary>The number of the page that is shown, or on its way. Numbers beyond the ends mean the ends.</summary>
    [Authored]
    public int Page
    {
        get => Read(Math.Clamp(_page, 0, Math.Max(Pages.Count - 1, 0)));
        set
        {
            int before = Page;
            if (Change(ref _page, value) && SceneObject.IsLive && Page != before) OnPageChange.RaiseNews(Page);
        }
    }

    /// <summary>Raised with the number of the page as soon as another one is chosen.</summary>
    [Authored]
    public SceneEvent<int> OnPageChange { get; set; } = new();

    private protected abstract Axis Line { get; }

    /// <summary>Adds an object as the last page.</summary>
    public void AddChild(SceneObject page)
    {
        if (Content != null) page.Transform.SetParent(Content, keepWorld: false);
    }

    public void GoTo(int page) => Page = Math.Clamp(page, 0, Math.Max(Pages.Count - 1, 0));

    public void Next() => GoTo(Page + 1);

    public void Previous() => GoTo(Page - 1);

    public override void OnEndDrag(PointerData data)
    {
        base.OnEndDrag(data);
        float flick = AlongLine(Velocity);
        GoTo(Math.Abs(flick) > SlowestFlick ? Page + Math.Sign(flick) : FindNearest());
    }

    /// <summary>A turn of the wheel is a page.</summary>
    public override void OnScroll(PointerData data) => GoTo(Page + Math.Sign(data.Wheel.Y != 0 ? -data.Wheel.Y : data.Wheel.X));

    protected override void AfterFrame()
    {
        if (Content != null && Viewport != null) Arrange(Content, Viewport.Size);
        base.AfterFrame();
    }

    /// <summary>How long a page is along the line.</summary>
    private protected abstract float LengthOf(RectTransform page, Vector2 view);

    private protected override void GoOn(float passed)
    {
        float left = StartOf(Page) - AlongLine(Content!.AnchoredPosition);
        bool arrives = Math.Abs(left) < 0.5f || !_isPlaced;
        float step = arrives ? left : left * (1 - MathF.Exp(-passed * Speed));
        Vector2 way = Limit(Line == Axis.Horizontal ? new Vector2(-step, 0) : new Vector2(0, step));
        MoveContent(way);
        Velocity = arrives || !(passed > 0) ? Vector2.Zero : way / passed;
        _isPlaced = true;
    }

    private protected override void SwitchOn()
    {
        _isPlaced = false;
        base.SwitchOn();
    }

    private List<RectTransform> FindPages()
    {
        _pages.Clear();
        if (Content == null) return _pages;
        foreach (Transform child in Content.Children)
        {
            if (child is RectTransform page && child.SceneObject.IsActive) _pages.Add(page);
        }

        return _pages;
    }

    /// <summary>How far the content has gone towards later pages.</summary>
    private float AlongLine(Vector2 content) => Line == Axis.Horizontal ? -content.X : content.Y;

    private float StartOf(int page)
    {
        float start = 0;
        for (int i = 0; i < page && i < Pages.Count; i++) start += LengthOf(_pages[i], Viewport!.Size);
        return start;
    }

    private int FindNearest()
    {
        float position = AlongLine(Content?.AnchoredPosition ?? default);
        int nearest = 0;
        for (int page = 1; page < Pages.Count; page++)
        {
            if (Math.Abs(StartOf(page) - position) < Math.Abs(StartOf(nearest) - position)) nearest = page;
        }

        return nearest;
    }

    /// <summary>Puts the pages into a line that begins in the upper left corner.</summary>
    private void Arrange(RectTransform content, Vector2 view)
    {
        (Edge along, Edge across, int other) = Line == Axis.Horizontal ? (Edge.Left, Edge.Top, 1) : (Edge.Top, Edge.Left, 0);
        float start = 0;
        foreach (RectTransform page in FindPages())
        {
            float length = LengthOf(page, view);
            page.SetInset(along, start, length);
            page.SetInset(across, 0, view[other]);
            start += length;
        }

        content.AnchorMin = content.AnchorMax = content.Pivot = Vector2.UnitY;
        content.SizeDelta = Line == Axis.Horizontal ? new Vector2(start, view.Y) : new Vector2(view.X, start);
    }
}
