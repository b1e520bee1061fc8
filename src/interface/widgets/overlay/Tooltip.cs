using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>
/// Tells something about an object, and points at it. It lies in an object that is active while it is seen, and says with its size how far
/// the tooltip may go. Its position is the middle of its upper edge.
/// </summary>
public class Tooltip : CVWidget
{
    public CanvasGroup? CanvasGroup;
    public MeshText? Title, Body;

    /// <summary>The tips towards the object, one for each side. Only the one on the object's side is shown.</summary>
    public RectTransform? TopPoint, BottomPoint, LeftPoint, RightPoint;

    [Authored]
    private float animationTime = 0.2f, scaleStart = 0.9f, scaleEnd = 1;

    private SceneObject? _sourceObject;
    private Direction _directionOverride = Direction.Auto;
    private Tween _fade;
    private bool _isHiding;
    private Action? _whenHidden;

    /// <summary>Where a tooltip lies, seen from its object.</summary>
    public enum Direction
    {
        Top = 0,
        Down = 1,
        Left = 2,
        Right = 3,
        Auto = 4,
    }

    /// <summary>Whether the tooltip is seen, also while it fades away.</summary>
    public bool Showing { get; private set; }

    /// <summary>Whether it lies beside its object where it has room there, not above or below.</summary>
    [Authored(false)]
    public bool IsSide { get; set; }

    /// <summary>When it was last shown, in seconds of real time.</summary>
    internal double ShownAt { get; private set; }

    private SceneObject? Holder => Transform.Parent?.SceneObject;

    /// <param name="directionOverride">The top is where it goes when asked, if it has room there. Otherwise it lies where there is more room.</param>
    /// <param name="isWorldSpace">Changes nothing: the place is found on the screen in any case.</param>
    public void Show(
        SceneObject? source, string? title, string? body, Direction directionOverride = Direction.Auto, bool isSide = false,
        bool isWorldSpace = false)
    {
        EndHide();
        _sourceObject = source;
        SetText(Title, title, "title", "<MISSING TITLE>");
        SetText(Body, body, "body", "<MISSING BODY>");
        (_directionOverride, IsSide) = (directionOverride, isSide);
        if (source is not { IsAlive: true })
        {
            Holder.SetGameObjectActive(false);
            Showing = false;
            return;
        }

        Holder.SetGameObjectActive(true);
        SceneObject.SetActive(true);
        (Showing, ShownAt) = (true, Time.ExactRealNow);
        Layout.Update();
        CanvasGroup.SetAlpha(0);
        Transform.LocalScale = new Vector3(scaleStart, scaleStart, 1);
        Place();
        Animate(1, scaleEnd);
    }

    /// <summary>Does nothing, and doesn't call back, where none is shown.</summary>
    public void Hide(Action? onComplete = null, bool instant = false)
    {
        if (!SceneObject.IsActiveInHierarchy || !Showing) return;
        _whenHidden += onComplete;
        if (instant) EndHide(isOver: true);
        else if (!_isHiding)
        {
            _isHiding = true;
            Animate(0, scaleStart).WhenCompleted(() => EndHide());
        }
    }

    protected override void AfterFrame()
    {
        // An object in a dialog that is closed or covered has nothing to tell either.
        if (_sourceObject is { IsActiveInHierarchy: true }) Place();
        else Hide();
    }

    protected override void WhenDisabled() => EndHide(isOver: true);

    private void SetText(MeshText? label, string? text, string name, string placeholder)
    {
        if (string.IsNullOrEmpty(text)) Log.Warning($"Tooltip: {name} text for {_sourceObject?.Name} is missing!");
        GuiHelper.SetTextSafe(label, string.IsNullOrEmpty(text) ? placeholder : text);
    }

    private Tween Animate(float alpha, float scale)
    {
        _fade.Kill();
        return _fade = Tween.Sequence().InRealTime()
            .Insert(0, CanvasGroup.DOFadeSafe(alpha, animationTime).With(Ease.InOutQuart))
            .Insert(0, Transform.DOScaleSafe(scale, animationTime).With(Ease.InOutQuart));
    }

    /// <summary>Ends a hide that is under way, as another tooltip does too: who waits for it hears of it once.</summary>
    private void EndHide(bool isOver = false)
    {
        _fade.Kill();
        if (!_isHiding && !isOver || !Showing) return;
        Action? whenHidden = _whenHidden;
        (_isHiding, Showing, _sourceObject, _whenHidden) = (false, false, null, null);
        CanvasGroup.SetAlpha(0);
        Holder.SetGameObjectActive(false);
        whenHidden?.Invoke();
    }

    /// <summary>All of it in pixels of the screen.</summary>
    private void Place()
    {
        if (Transform is not RectTransform own || own.Parent is not RectTransform holder) return;
        (Rect room, Rect source, Vector2 size) = (UIHelpers.ScreenRect(holder), UIHelpers.ScreenRect(_sourceObject!.Transform), UIHelpers.ScreenRect(own).Size);
        RectTransform? side = IsSide ? ChooseSide(room, source, size) : null, point = side ?? ChooseHeight(room, source, size);
        bool isBeside = side is not null;
        foreach (RectTransform? each in (ReadOnlySpan<RectTransform?>)[TopPoint, BottomPoint, LeftPoint, RightPoint])
            each?.SceneObject.SetActive(each == point);
        Vector2 tip = SizeOf(point);
        Vector2 centre = source.Centre;
        if (isBeside)
        {
            float away = (source.Width + size.X) / 2 + tip.X;
            centre.X += point == RightPoint ? -away : away;
        }
        else
        {
            float away = (source.Height + size.Y) / 2 + tip.Y;
            centre.Y += point == TopPoint ? -away : away;
        }

        // The tooltip stays on the screen, and its tip points at the object as far as it can.
        Vector2 kept = isBeside
            ? centre with { Y = Keep(centre.Y, size.Y, room.Y, room.Height) }
            : centre with { X = Keep(centre.X, size.X, room.X, room.Width) };
        UIHelpers.PlaceOnScreen(own, kept + new Vector2(0, size.Y / 2));
        if (point is null || size.X <= 0) return;
        Vector2 aim = new Vector2(Keep(source.Centre.X, tip.X, room.X, room.Width), Keep(source.Centre.Y, tip.Y, room.Y, room.Height)) - kept;
        float scale = own.Rect.Width / size.X;
        point.AnchoredPosition = isBeside
            ? point.AnchoredPosition with { Y = aim.Y * scale }
            : point.AnchoredPosition with { X = aim.X * scale };
    }

    private RectTransform? ChooseHeight(Rect room, Rect source, Vector2 size)
    {
        bool isAskedAbove = _directionOverride == Direction.Top && source.Max.Y + SizeOf(BottomPoint).Y + size.Y <= room.Max.Y;
        return isAskedAbove || source.Centre.Y <= room.Centre.Y ? BottomPoint : TopPoint;
    }

    /// <summary>On the right, while it has room there; on a narrow screen there may be none on either side.</summary>
    private RectTransform? ChooseSide(Rect room, Rect source, Vector2 size) =>
        source.Max.X + SizeOf(LeftPoint).X + size.X <= room.Max.X ? LeftPoint
        : source.X - SizeOf(RightPoint).X - size.X >= room.X ? RightPoint : null;

    private static Vector2 SizeOf(RectTransform? point) => point is null ? Vector2.Zero : UIHelpers.ScreenRect(point).Size;

    private static float Keep(float centre, float size, float start, float length) =>
        size >= length ? start + length / 2 : Math.Clamp(centre, start + size / 2, start + length - size / 2);
}
