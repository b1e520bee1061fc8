using System;
using Stage.Text;

namespace Stage.UI;

/// <summary>A text that the player types.</summary>
public class InputField : Control, IClickHandler, ISelectHandler, IDeselectHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    [Authored]
    public string Text
    {
        get => Read(field) ?? "";
        set => Change(ref field, value ?? "");
    } = "";

    /// <summary>0 for no limit.</summary>
    [Authored]
    public int CharacterLimit
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    [Authored]
    public ContentType ContentType
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Asked for each character of custom content; it may give another one, or '\0' for none.</summary>
    public Func<string, int, char, char>? Validate { get; set; }

    /// <summary>Whether the text has several lines; then the enter key begins another one.</summary>
    [Authored]
    public bool HasLines { get; set; }

    /// <summary>Shows the text.</summary>
    [Authored]
    public MeshText? TextLabel { get; set; }

    /// <summary>Seen while there is no text.</summary>
    [Authored]
    public Graphic? Placeholder { get; set; }

    [Authored]
    public Colour SelectionColour { get; set; } = new(0.65f, 0.8f, 1, 0.75f);

    /// <summary>Whether the player types here.</summary>
    public bool IsFocused => false;

    /// <summary>Characters before the caret, which is the moving end of the selection.</summary>
    public int Caret { get; set; }

    /// <summary>The other end; where the caret is if nothing is selected.</summary>
    public int SelectionStart { get; set; }

    [Authored]
    public SceneEvent<string> OnChange { get; set; } = new();

    [Authored]
    public SceneEvent<string> OnEndEdit { get; set; } = new();

    /// <summary>Typing begins.</summary>
    [Authored]
    public SceneEvent<string> OnFocus { get; set; } = new();

    [Authored]
    public SceneEvent<KeyboardStatus> OnKeyboardStatus { get; set; } = new();

    /// <summary>Changes the text without an event.</summary>
    public void SetSilently(string text)
    {
    }

    public void Focus()
    {
    }

    /// <summary>Ends typing as if the player had pressed elsewhere.</summary>
    public void Unfocus()
    {
    }

    public virtual void OnPointerClick(PointerData data)
    {
    }

    public virtual void OnSelect(PointerData data)
    {
    }

    public virtual void OnDeselect(PointerData data)
    {
    }

    public virtual void OnBeginDrag(PointerData data)
    {
    }

    public virtual void OnDrag(PointerData data)
    {
    }

    public virtual void OnEndDrag(PointerData data)
    {
    }
}
