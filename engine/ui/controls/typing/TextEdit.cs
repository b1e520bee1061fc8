using System;
using System.Collections.Generic;
using System.Globalization;

namespace Stage.UI;

/// <summary>
/// A text with a caret and a selection. Places are UTF-16 units, but never in the middle of what is one character for people.
/// </summary>
internal sealed class TextEdit
{
    private const int MostSteps = 100;

    private readonly record struct State(string Text, int Anchor, int Caret);

    /// <summary>The states that undoing and redoing go back to.</summary>
    private readonly List<State> _done = [], _undone = [];

    /// <summary>A letter or a deletion that goes on here belongs to the last step.</summary>
    private (int Caret, bool Deletes) _run = (-1, false);

    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The other end of the selection.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public string Selected => Text[Start..End];

    /// <summary>Replaces everything, and forgets all steps; the caret stays where it can.</summary>
    public void Reset(string text)
    {
        Text = text;
        Select(Anchor, Caret);
        _done.Clear();
        _undone.Clear();
        _run.Caret = -1;
    }

    public void Select(int anchor, int caret) => (Anchor, Caret) = (Snap(anchor), Snap(caret));

    /// <summary>Puts a text in the place of the selection, with the caret behind it.</summary>
    public void Replace(string text)
    {
        if (Start == End && text.Length == 0) return;
        bool isLetter = text.Length > 0 && StringInfo.GetNextTextElementLength(text) == text.Length;
        bool beginsWord = Start > 0 && char.IsWhiteSpace(Text[Start - 1]) && isLetter && !char.IsWhiteSpace(text[0]);
        Remember(isLetter && Start == End && !beginsWord && _run == (Caret, false));
        Put(text);
        _run = (isLetter ? Caret : -1, false);
    }

    /// <summary>Deletes the selection, or what lies between the caret and the next place in a direction.</summary>
    public void Delete(int direction, bool byWord)
    {
        bool isSelected = Start != End;
        int other = isSelected ? Anchor : Next(direction, byWord);
        if (other == Caret) return;
        Remember(!isSelected && _run == (Caret, true));
        Anchor = other;
        Put("");
        _run = (isSelected ? -1 : Caret, true);
    }

    /// <summary>Takes back the last step: a word that was typed, deletions in a row, or one other change.</summary>
    public void Undo() => Go(_done, _undone);

    public void Redo() => Go(_undone, _done);

    /// <summary>Selects the word at a place, or the gap between two.</summary>
    public void SelectWord(int place)
    {
        int start = Snap(place), end = start;
        bool isWord = end < Text.Length && IsInWord(end, 1) || start > 0 && IsInWord(start, -1);
        while (start > 0 && IsInWord(start, -1) == isWord) start = Step(start, -1);
        while (end < Text.Length && IsInWord(end, 1) == isWord) end = Step(end, 1);
        (Anchor, Caret) = (start, end);
    }

    /// <summary>Without extending it, a selection collapses to its end on that side.</summary>
    public void Move(int direction, bool byWord, bool extends)
    {
        if (Start == End || extends) MoveTo(Next(direction, byWord), extends);
        else MoveTo(direction < 0 ? Start : End, extends);
    }

    public void MoveTo(int place, bool extends)
    {
        Caret = Snap(place);
        if (!extends) Anchor = Caret;
    }

    private void Put(string text)
    {
        int start = Start;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(End));
        Caret = Anchor = start + text.Length;
    }

    /// <summary>Keeps the present state for undoing, before each change.</summary>
    private void Remember(bool goesOn)
    {
        _undone.Clear();
        if (goesOn) return;
        if (_done.Count == MostSteps) _done.RemoveAt(0);
        _done.Add(new State(Text, Anchor, Caret));
    }

    private void Go(List<State> from, List<State> to)
    {
        if (from.Count == 0) return;
        to.Add(new State(Text, Anchor, Caret));
        (Text, Anchor, Caret) = from[^1];
        from.RemoveAt(from.Count - 1);
        _run.Caret = -1;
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
