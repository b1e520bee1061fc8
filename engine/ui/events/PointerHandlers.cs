namespace Stage.UI;

/// <summary>
/// Components get pointer events by implementing these. An event goes to the object that was hit or the nearest one above that
/// handles its kind, and there to every enabled component.
/// </summary>
public interface IPointerHandler;

/// <summary>Pressed and released on the same object, without a drag.</summary>
public interface IClickHandler : IPointerHandler
{
    void OnPointerClick(PointerData data);
}

public interface IDownHandler : IPointerHandler
{
    void OnPointerDown(PointerData data);
}

/// <summary>Exactly once for each time the object was pressed, wherever the pointer is then.</summary>
public interface IUpHandler : IPointerHandler
{
    void OnPointerUp(PointerData data);
}

/// <summary>The pointer came to the object or something below it.</summary>
public interface IEnterHandler : IPointerHandler
{
    void OnPointerEnter(PointerData data);
}

public interface IExitHandler : IPointerHandler
{
    void OnPointerExit(PointerData data);
}

/// <summary>The object was pressed, and a drag may follow. Here it can be said that it begins without a threshold.</summary>
public interface IPotentialDragHandler : IPointerHandler
{
    void OnPotentialDrag(PointerData data);
}

public interface IBeginDragHandler : IPointerHandler
{
    void OnBeginDrag(PointerData data);
}

/// <summary>In each frame in which the dragging pointer moves.</summary>
public interface IDragHandler : IPointerHandler
{
    void OnDrag(PointerData data);
}

/// <summary>Exactly once for each drag that began.</summary>
public interface IEndDragHandler : IPointerHandler
{
    void OnEndDrag(PointerData data);
}

/// <summary>Something was dragged here and released.</summary>
public interface IDropHandler : IPointerHandler
{
    void OnDrop(PointerData data);
}

/// <summary>The wheel was turned over the object.</summary>
public interface IScrollHandler : IPointerHandler
{
    void OnScroll(PointerData data);
}

public interface ISelectHandler : IPointerHandler
{
    void OnSelect(PointerData data);
}

public interface IDeselectHandler : IPointerHandler
{
    void OnDeselect(PointerData data);
}
