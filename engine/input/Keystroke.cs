namespace Stage.Input;

/// <summary>Something that was typed: a text, or a key that edits it. Keys that are held down repeat.</summary>
public readonly record struct Keystroke(Key Key, string Text = "")
{
    public bool HasShift { get; init; }

    /// <summary>With the key that makes shortcuts of letters.</summary>
    public bool IsShortcut { get; init; }

    /// <summary>With the key that makes arrows go from word to word.</summary>
    public bool IsByWord { get; init; }
}
