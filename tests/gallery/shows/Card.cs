using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace Gallery;

/// <summary>Something to be dragged. It flies back to its place, unless it is dropped on another one.</summary>
internal sealed class Card : UIElement, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private Vector3 _grip;

    public void OnBeginDrag(PointerData data)
    {
        Tween.Of(Transform).Kill(complete: true);
        // Above all other cards and places.
        SceneObject.Get<Canvas>()!.SortingOrder = 1;
        if (ScreenPoints.TryToWorld(RectTransform, data.PressPosition, data.PressCamera, out Vector3 pressed)) _grip = Transform.Position - pressed;
        // Pointers are to hit the place beneath, not the card.
        SceneObject.Get<CanvasGroup>()!.BlocksHits = false;
    }

    public void OnDrag(PointerData data)
    {
        if (ScreenPoints.TryToWorld(RectTransform, data.Position, data.PressCamera, out Vector3 place)) Transform.Position = place + _grip;
    }

    public void OnEndDrag(PointerData data)
    {
        SceneObject.Get<CanvasGroup>()!.BlocksHits = true;
        SceneObject.Get<Canvas>()!.SortingOrder = 0;
        Tween.To(Transform, Properties.LocalPosition, Vector3.Zero, 0.35f).With(Ease.OutBack);
    }
}
