using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Tells drags with one finger from those with several.</summary>
public class RenderTestPanel : ScriptBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private int dragPointerCount;
    private bool multiDragSentThisFrame;

    public event Action<PointerData>? onDragSingle;

    /// <summary>Raised once a frame, however many of the fingers move. Their number comes first.</summary>
    public event Action<int, PointerData>? onDragMultiple;

    void IBeginDragHandler.OnBeginDrag(PointerData data) => dragPointerCount++;

    void IEndDragHandler.OnEndDrag(PointerData data) => dragPointerCount = Math.Max(0, dragPointerCount - 1);

    void IDragHandler.OnDrag(PointerData data)
    {
        if (dragPointerCount == 1) onDragSingle?.Invoke(data);
        if (dragPointerCount <= 1 || multiDragSentThisFrame || onDragMultiple is null) return;
        onDragMultiple(dragPointerCount, data);
        multiDragSentThisFrame = true;
    }

    protected override void AfterFrame() => multiDragSentThisFrame = false;

    protected override void WhenDisabled() => dragPointerCount = 0;
}
