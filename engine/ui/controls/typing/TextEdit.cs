using System;
using System.Globalization;

namespace Stage.UI;

/// <summary>
/// A text with a caret and a selection. Places are UTF-16 units, but never in the middle of what is one character for people.
/// </summary>
internal sealed class TextEdit
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public string Selected => Text[Start..End];

    /// <summary>Replaces everything; the caret stays where it can.</summary>
    public void Reset(string text)
    {
        Text = text;
        Select(Anchor, Caret);
    }

    public void Select(int anchor, int caret) => (Anchor, Caret) = (Snap(anchor), Snap(caret));

    /// <summary>Puts a text in the place of the selection, with the caret behind it.</summary>
    public void Replace(string text)
    {
        int start = Start;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(End));
        Caret = Anchor = start + text.Length;
    }

    /// <summary>Deletes the selection, or what lies between the caret and the next place in a direction.</summary>
    public void Delete(int direction, bool byWord)
    {
        if (Start == End) Anchor = Next(direction, byWord);
        Replace("");
    }

    /// <summary>Without extending it, a selection collapses to its end on that side.</summary>
    public void Move(int direction, bool byWord, bool extends)
    {
        int place = Start == End || extends ? Next(direction, byWord) : direction < 0 ? Start : End;
        MoveTo(place, extends);
    }

    public void MoveTo(int place, bool extends)
    {
        Caret = Snap(place);
        if (!extends) Anchor = Caret;
    }

    private int Next(int direction, bool byWord)
    {
        int place = Step(Caret, direction);
        if (!byWord) return place;
        // Over the gap first, then over the word.
        while (place > 0 && place < Text.Length && !IsInWord(place, direction)) place = Step(place, direction);
        while (place > 0 && place < Text.Length && IsInWord(place, direction)) place = Step(place, direction);
        return place;
    }

    /// <summary>Whether a step from here would go over a part of a word.</summary>
    private bool IsInWord(int place, int direction) => char.IsLetterOrDigit(Text[direction < 0 ? place - 1 : place]);

    private int Step(int place, int direction)
    {
        if (direction > 0) return place < Text.Length ? place + StringInfo.GetNextTextElementLength(Text, place) : place;
        int before = 0;
        for (int at = 0; at < place; at += StringInfo.GetNextTextElementLength(Text, at)) before = at;
        return before;
    }

    private int Snap(int place)
    {
        place = Math.Clamp(place, 0, Text.Length);
        int at = 0;
        while (at < place) at += StringInfo.GetNextTextElementLength(Text, at);
        return at;
    }
}
