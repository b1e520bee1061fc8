using System;

namespace Stage.Input;

/// <summary>What the player types, for whoever has asked for it. One field gets it at a time.</summary>
public static class TextEntry
{
    public static bool IsActive => false;

    /// <summary>What was typed in this frame, in order. Keys that are taken here are taken for everybody.</summary>
    public static ReadOnlySpan<Stroke> Strokes => [];

    /// <summary>What an input method has put together so far; it isn't part of the text yet. Drawn underlined, at the caret.</summary>
    public static string Draft => "";

    /// <summary>The selected part of the draft.</summary>
    public static Range DraftSelection => default;

    /// <summary>The text that was copied last, here or in another program.</summary>
    public static string Clipboard { get; set; } = "";

    /// <summary>Begins or goes on. Input methods show their candidates at the caret, in pixels of the screen.</summary>
    public static void Begin(Rect caret)
    {
    }

    public static void End()
    {
    }
}
