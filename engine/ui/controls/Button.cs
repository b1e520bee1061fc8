using Stage.Input;

namespace Stage.UI;

public class Button : Control, IClickHandler
{
    [Authored]
    public SceneEvent OnClick { get; set; } = new();

    /// <summary>A pointer clicked here: nothing happens while the button can't be used.</summary>
    public virtual void OnPointerClick(PointerData data)
    {
        if (IsInteractable && data.Button == MouseButton.Left) Press();
    }

    /// <summary>Does the same as a click.</summary>
    public virtual void Press() => OnClick.Raise();
}
