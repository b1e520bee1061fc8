using System;
using Stage.Text;

namespace Stage.UI;

/// <summary>A text that the player types.</summary>
public partial class InputField : ValueControl<string>, IClickHandler, IDragHandler, ISelectHandler, IDeselectHandler
{
    /// <summary>The value. Setting it doesn't ask whether a player could type it.</summary>
    [Authored]
    public string Text { get => Value ?? ""; set => Value = value; }

    /// <summary>In UTF-16 units; 0 for no limit.</summary>
    [Authored]
    public int CharacterLimit { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public ContentType ContentType { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>
    /// Asked for each character that is typed into custom content, with the text and the place: gives the character to take, or '\0'.
    /// </summary>
    public Func<string, int, char, char>? Validate { get; set; }

    /// <summary>Whether the text has several lines: then the enter key begins another one.</summary>
    [Authored]
    public bool HasLines { get => Read(field); set => Change(ref field, value); }

    /// <summary>Shows the text.</summary>
    [Authored]
    public MeshText? TextLabel { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>Seen while there is no text.</summary>
    [Authored]
    public Graphic? Placeholder { get => Read(field); set => Adjust(ref field, value); }

    [Authored]
    public Colour SelectionColour { get => Read(field); set => Change(ref field, value); } = new(0.65f, 0.8f, 1, 0.75f);

    /// <summary>Whether the player types here.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>The moving end of the selection, in UTF-16 units of the text.</summary>
    public int Caret { get => _edit.Caret; set => _edit.Select(value, value); }

    /// <summary>The other end; it is where the caret is if nothing is selected.</summary>
    public int SelectionStart { get => _edit.Anchor; set => _edit.Select(value, _edit.Caret); }

    [Authored]
    public SceneEvent<string> OnEndEdit { get; set; } = new();

    /// <summary>The player begins to type.</summary>
    [Authored]
    public SceneEvent<string> OnFocus { get; set; } = new();

    [Authored]
    public SceneEvent<KeyboardStatus> OnKeyboardStatus { get; set; } = new();
}
