using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.UI;

namespace CV.UI;

/// <summary>A view within another one. Drags across its own way, and the wheel, move the outer view. Offered to stories.</summary>
public class SubScrollView : ScrollView
{
    /// <summary>By default the nearest one above.</summary>
    [Authored]
    public ScrollView? parentScrollView;

    /// <summary>Whether the drag that runs belongs to the outer view.</summary>
    private bool routeToParent;

    private ScrollView? Outer => parentScrollView is { IsAlive: true } outer ? outer : null;

    public override void OnPotentialDrag(PointerData data)
    {
        Outer?.OnPotentialDrag(data);
        base.OnPotentialDrag(data);
    }

    public override void OnBeginDrag(PointerData data)
    {
        Vector2 way = Vector2.Abs(data.Position - data.PressPosition);
        routeToParent = Outer is not null && (!Horizontal && way.X > way.Y || !Vertical && way.Y > way.X);
        if (routeToParent) Outer?.OnBeginDrag(data);
        else base.OnBeginDrag(data);
    }

    public override void OnDrag(PointerData data)
    {
        if (routeToParent) Outer?.OnDrag(data);
        else base.OnDrag(data);
    }

    public override void OnEndDrag(PointerData data)
    {
        if (routeToParent) Outer?.OnEndDrag(data);
        else base.OnEndDrag(data);
        routeToParent = false;
    }

    public override void OnScroll(PointerData data) => Outer?.OnScroll(data);

    protected override void WhenWoken()
    {
        if (Outer is null) parentScrollView = Transform.Parent?.SceneObject.GetAbove<ScrollView>(includeInactive: true);
    }
}

public static class ScrollViewExtensions
{
    /// <summary>Brings a child of the content into view.</summary>
    public static void ScrollToChild(this ScrollView rect, RectTransform target)
    {
        if (target.Parent is not { } content || content != rect.Content)
        {
            Log.Warning("Tried to scroll to am item that wasn't present.");
            return;
        }

        (Vector2 now, Vector2 there) = (rect.NormalizedPosition, rect.GetTargetNormalizedPosition(target));
        rect.NormalizedPosition = new Vector2(rect.Horizontal ? there.X : now.X, rect.Vertical ? there.Y : now.Y);
    }
}
