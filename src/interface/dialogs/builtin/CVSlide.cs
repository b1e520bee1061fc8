using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A panel that has one place while it is shown, and another one while it is hidden.</summary>
[Requires(typeof(RectTransform))]
public abstract class CVMovingPanel : ScriptBehaviour
{
    public Ease ShowTween = Ease.OutQuart, HideTween = Ease.OutQuart;

    /// <summary>In seconds, like <see cref="Delay"/>.</summary>
    public float Length = 0.5f;

    public float Delay;
    public bool Showing;

    /// <summary>Whether it begins at its place.</summary>
    public bool PositionOnStart = true;

    private readonly List<CVMovingPanel> _children = [];
    private Tween _tween;

    /// <summary>Null until it wakes, and once it is gone.</summary>
    protected RectTransform? Rect { get => field is { IsAlive: true } ? field : null; private set; }

    protected virtual bool CanMove => Rect is not null;

    /// <summary>Does nothing, and doesn't call back either, where the panel shows already.</summary>
    /// <param name="delayOverride">-1 for the panel's own.</param>
    /// <param name="playChildren">Whether panels of the same kind below it come too.</param>
    public void Show(Action? callback = null, float delayOverride = -1, bool playChildren = false) =>
        Move(true, callback, delayOverride, playChildren);

    /// <inheritdoc cref="Show"/>
    public void Hide(Action? callback = null, float delayOverride = -1, bool playChildren = false) =>
        Move(false, callback, delayOverride, playChildren);

    /// <summary>Gives it the place of its present state.</summary>
    public virtual void SetInitialPosition() => Place(Showing);

    protected void KillTweens() => _tween.Kill();

    protected void Jump(bool show, bool includeChildren)
    {
        KillTweens();
        Showing = show;
        Place(show);
        if (!includeChildren) return;
        foreach (CVMovingPanel child in _children) child.Jump(show, includeChildren: false);
    }

    /// <summary>Puts it at once where it is while it is shown, or hidden.</summary>
    protected abstract void Place(bool show);

    /// <summary>The way there, all of it in parallel.</summary>
    /// <param name="way">Plays the parts of the way that the panel joins to it.</param>
    protected abstract void AddWay(Tween way, bool show, Ease ease);

    protected virtual void WhenArrived(bool show)
    {
    }

    protected override void WhenWoken()
    {
        Rect = Transform as RectTransform;
        var below = new List<CVMovingPanel>();
        SceneObject.GetAllBelow(below, includeInactive: true);
        foreach (CVMovingPanel panel in below)
        {
            if (panel != this && panel.GetType() == GetType()) _children.Add(panel);
        }

        if (PositionOnStart) SetInitialPosition();
    }

    protected override void WhenDestroyed() => KillTweens();

    private void Move(bool show, Action? callback, float delayOverride, bool playChildren)
    {
        if (Showing == show || !CanMove) return;
        Showing = show;
        KillTweens();
        _tween = Tween.Sequence();
        AddWay(_tween, show, show ? ShowTween : HideTween);
        _tween.After(delayOverride == -1 ? Delay : delayOverride).WhenCompleted(() =>
        {
            Guarded.Raise(callback);
            if (Showing == show) WhenArrived(show);
        });
        if (!playChildren) return;
        foreach (CVMovingPanel child in _children) child.Move(show, null, delayOverride, playChildren: false);
    }
}

/// <summary>Slides from one anchored position to the other.</summary>
public class CVSlide : CVMovingPanel
{
    /// <summary>The depth doesn't count.</summary>
    public Vector3 ShowPos, HidePos;

    public void SetIn() => Jump(true, includeChildren: false);

    public void SetOut() => Jump(false, includeChildren: false);

    public void Kill() => KillTweens();

    protected override void Place(bool show)
    {
        if (Rect is { } rect) rect.AnchoredPosition = At(show);
    }

    /// <summary>Each way begins at its own start, wherever the panel was.</summary>
    protected override void AddWay(Tween way, bool show, Ease ease)
    {
        (RectTransform rect, Vector2 start) = (Rect!, At(!show));
        way.Join(Tween.To(() => start, place => rect.AnchoredPosition = place, At(show), Length).With(ease));
    }

    private Vector2 At(bool show) => show ? new(ShowPos.X, ShowPos.Y) : new(HidePos.X, HidePos.Y);
}

/// <summary>Slides, and fades at the same time.</summary>
[Requires(typeof(CanvasGroup))]
public class CVSlideAndFade : CVSlide
{
    private CanvasGroup? _group;

    protected override bool CanMove => base.CanMove && _group is { IsAlive: true };

    public void ToggleInteractive(bool interactive) => _group.Toggle(interactive);

    public override void SetInitialPosition()
    {
        base.SetInitialPosition();
        ToggleInteractive(Showing);
    }

    protected override void WhenWoken()
    {
        _group = SceneObject.Get<CanvasGroup>();
        base.WhenWoken();
    }

    protected override void Place(bool show)
    {
        base.Place(show);
        if (_group is { IsAlive: true } group) group.Alpha = show ? 1 : 0;
    }

    protected override void AddWay(Tween way, bool show, Ease ease)
    {
        base.AddWay(way, show, ease);
        way.Join(Tween.To(_group!, Properties.GroupAlpha, show ? 1 : 0, Length));
    }

    protected override void WhenArrived(bool show) => ToggleInteractive(show);
}

/// <summary>Moves and resizes between two layouts.</summary>
public class CVRectAnim : CVMovingPanel
{
    /// <summary>The rectangles whose anchors, size and position the panel takes, where they are set.</summary>
    public RectTransform? ShowRect, HideRect;

    /// <summary>The size without such a rectangle.</summary>
    public Vector2 ShowDelta, HideDelta;

    public Vector2 ShowPosition, HidePosition;

    public void SetIn(bool includeChildren = false) => Jump(true, includeChildren);

    public void SetOut(bool includeChildren = false) => Jump(false, includeChildren);

    protected override void Place(bool show)
    {
        if (Rect is not { } rect) return;
        if (Target(show) is { } target) (rect.AnchorMax, rect.AnchorMin) = (target.AnchorMax, target.AnchorMin);
        (rect.SizeDelta, rect.AnchoredPosition) = Goal(show);
    }

    protected override void AddWay(Tween way, bool show, Ease ease)
    {
        (RectTransform rect, (Vector2 size, Vector2 position)) = (Rect!, Goal(show));
        way.Join(Tween.To(() => rect.SizeDelta, value => rect.SizeDelta = value, size, Length).With(ease));
        way.Join(Tween.To(() => rect.AnchoredPosition, value => rect.AnchoredPosition = value, position, Length).With(ease));
        if (Target(show) is not { } target) return;
        way.Join(Tween.To(() => rect.AnchorMin, value => rect.AnchorMin = value, target.AnchorMin, Length).With(ease));
        way.Join(Tween.To(() => rect.AnchorMax, value => rect.AnchorMax = value, target.AnchorMax, Length).With(ease));
    }

    private RectTransform? Target(bool show) => (show ? ShowRect : HideRect) is { IsAlive: true } target ? target : null;

    private (Vector2 Size, Vector2 Position) Goal(bool show) =>
        Target(show) is { } target ? (target.SizeDelta, target.AnchoredPosition) : show ? (ShowDelta, ShowPosition) : (HideDelta, HidePosition);
}
