using System;

namespace Stage.Input;

/// <summary>The player's typing, for the field that has asked for it.</summary>
public static class TextEntry
{
    /// <summary>Whether a field takes what is typed now.</summary>
    public static bool IsActive => State?.IsActive ?? false;

    /// <summary>
    /// The letters that an input method has put together so far: shown underlined at the caret, but no part of the text yet.
    /// </summary>
    public static string Draft => State?.Draft ?? "";

    /// <summary>The part of the draft that the input method works on.</summary>
    public static Range DraftSelection => State?.DraftSelection ?? default;

    /// <summary>The text that was copied last, here or in another program.</summary>
    public static string Clipboard
    {
        get => Engine.Running?.Platform.Clipboard ?? "";
        set => Engine.Current.Platform.Clipboard = value;
    }

    private static TextEntryState? State => Engine.Running?.Input.Text;

    /// <summary>
    /// Asks for what is typed from now on. Whenever the caret moves, this is called again: input methods show what they suggest
    /// there. The caret is in pixels of the screen.
    /// </summary>
    public static void Begin(Rect caret) => Engine.Current.Input.Text.Begin(caret);

    public static void End() => State?.End();

    /// <summary>Takes the next of what was typed in this frame; false where there is no more.</summary>
    public static bool TryRead(out Keystroke stroke)
    {
        stroke = default;
        return State?.Strokes.TryDequeue(out stroke) ?? false;
    }
}

/// <summary>Something that was typed: a text, or a key that edits it. Keys that are held down repeat.</summary>
public readonly record struct Keystroke(Key Key, string Text = "")
{
    public bool HasShift { get; init; }

    /// <summary>Whether the key that makes shortcuts of letters was held.</summary>
    public bool IsShortcut { get; init; }

    /// <summary>Whether the key that makes arrows go from word to word was held.</summary>
    public bool IsByWord { get; init; }
}
