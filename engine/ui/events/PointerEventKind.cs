/*
 * Names the events of the pointer handler interfaces, one each.
 */
namespace Stage.UI;

public enum PointerEventKind
{
    Click,
    Down,
    Up,
    Enter,
    Exit,
    PotentialDrag,
    BeginDrag,
    Drag,
    EndDrag,
    Drop,
    Scroll,
    Select,
    Deselect,
}
