namespace Stage.Input;

/// <summary>Something that was typed: text, or a key that edits it. Held keys repeat.</summary>
public readonly record struct Stroke(Key Key, string Text = "", bool IsRepeated = false)
{
    public bool HasShift { get; init; }

    /// <summary>The key for shortcuts: command on a Mac, control elsewhere.</summary>
    public bool HasControl { get; init; }

    /// <summary>Moves by words: alt on a Mac, control elsewhere.</summary>
    public bool HasWord { get; init; }
}
