using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Text;

/// <summary>The places of a line's characters.</summary>
public sealed partial class TextLayout
{
    /// <summary>The part of a piece that is in a line.</summary>
    private readonly record struct Run(ShapedText.Piece Piece, int Start, int End);

    private TextLine Arrange(in TextLine line, bool endsWithDots)
    {
        int first = _characters.Count, end = line.End;
        while (end > line.Start && char.IsWhiteSpace(_text.Plain[end - 1])) end--;

        float width = line.Width, dotsWidth = 0;
        ShapedText? dots = endsWithDots ? MakeRoomForDots(line.Start, ref end, out width, out dotsWidth) : null;

        (float left, float wider) = Align(line, end, width + dotsWidth);
        var pen = new Vector2(left, line.Baseline);
        FindRuns(line.Start, end, out bool isTurned);
        foreach (Run run in _runs) Add(run, wider, line.IsShown, ref pen);
        if (isTurned) SortFrom(first);
        FillGaps(first, line.Start, end);
        if (dots is { Glyphs.Length: > 0 })
        {
            _characters.Add(new TextCharacter
            {
                Index = end, IsVisible = true, Position = pen, Advance = dotsWidth, Size = dots.Pieces[0].Style.SizeIn(Size),
                Glyph = dots.Glyphs[0].Id, Piece = dots.Pieces[0],
            });
            pen.X += dotsWidth;
        }

        // Spaces that end the line, its line end, and what the dots stand for.
        int next = line.EndsParagraph ? Math.Min(line.End + 1, _text.Plain.Length) : line.End;
        for (int i = end; i < next; i++) _characters.Add(new TextCharacter { Index = i, Position = pen, Piece = PieceOf(i) });
        if (line.IsShown) AddStrokes(first, line.Baseline);
        return line with { First = first, Count = _characters.Count - first, Left = left, Width = pen.X - left };
    }

    /// <summary>
    /// Ends a line where three dots fit behind it: behind a letter, not behind punctuation. They look like that letter, which may be wide
    /// or narrow itself.
    /// </summary>
    private ShapedText MakeRoomForDots(int start, ref int end, out float width, out float dotsWidth)
    {
        (int fitting, ShapedText? chosen) = (start, null);
        (width, dotsWidth) = (0, 0);
        ShapedText? dots = null;
        float pen = 0, room = 0;
        for (int i = start, piece = PieceAt(start); i < end && pen <= _box.X + Tolerance; i++)
        {
            while (_text.Pieces[piece].End <= i) (piece, dots) = (piece + 1, null);
            TextStyle style = _text.Pieces[piece].Style;
            pen += LineBreaker.AdvanceOf(_text, i, style, Size);
            if (char.IsWhiteSpace(_text.Plain[i]) || EndOfSentence.Contains(_text.Plain[i])) continue;
            if (dots is null)
            {
                dots = new ShapedText(RichText.Read(Dots, style), _text.Family);
                room = dots.Advances[0] * style.SizeIn(Size);
            }

            if (pen + room <= _box.X + Tolerance) (fitting, width, chosen, dotsWidth) = (i + 1, pen, dots, room);
        }

        end = fitting;
        if (chosen is not null) return chosen;

        // Not even a letter fits in.
        chosen = new ShapedText(RichText.Read(Dots, StyleAt(start)), _text.Family);
        dotsWidth = chosen.Advances[0] * StyleAt(start).SizeIn(Size);
        return chosen;
    }

    /// <summary>How many characters from a start fit into a width, and the width that they have, both without spaces at their end.</summary>
    private int CountFitting(int start, int end, float limit, out float width)
    {
        int piece = PieceAt(start), fitting = start;
        float pen = width = 0;
        for (int i = start; i < end; i++)
        {
            while (_text.Pieces[piece].End <= i) piece++;
            pen += LineBreaker.AdvanceOf(_text, i, _text.Pieces[piece].Style, Size);
            if (pen > limit + Tolerance) break;
            if (!char.IsWhiteSpace(_text.Plain[i])) (fitting, width) = (i + 1, pen);
        }

        return fitting - start;
    }

    /// <summary>The left end of the line, and how much wider each of its spaces gets.</summary>
    private (float Left, float Wider) Align(in TextLine line, int end, float width)
    {
        if (float.IsInfinity(_box.X)) return (0, 0);
        var side = (HorizontalAlignment)((int)(StyleAt(line.Start).Alignment ?? _format.Alignment) & 0xff);
        float room = _box.X - width;
        switch (side)
        {
            case HorizontalAlignment.Center or HorizontalAlignment.GeometryCentred: return (room / 2, 0);
            case HorizontalAlignment.Right: return (room, 0);
            case HorizontalAlignment.Flush:
            case HorizontalAlignment.Justified when !line.EndsParagraph:
                int spaces = _text.Plain.AsSpan(line.Start, end - line.Start).Count(' ');
                return (0, spaces > 0 && room > 0 ? room / spaces : 0);
            default: return (0, 0);
        }
    }

    /// <summary>Lists the pieces of a line as they stand from left to right.</summary>
    private void FindRuns(int start, int end, out bool isTurned)
    {
        _runs.Clear();
        int highest = 0, lowestOdd = int.MaxValue;
        for (int i = PieceAt(start); i < _text.Pieces.Count && _text.Pieces[i].Start < end; i++)
        {
            ShapedText.Piece piece = _text.Pieces[i];
            _runs.Add(new Run(piece, Math.Max(piece.Start, start), Math.Min(piece.End, end)));
            highest = Math.Max(highest, piece.Level);
            if (piece.Level % 2 == 1) lowestOdd = Math.Min(lowestOdd, piece.Level);
        }

        // The pieces of the highest level are turned first, and again with everything around them.
        for (int level = highest; level >= lowestOdd; level--)
        {
            for (int from = 0, to; from < _runs.Count; from = to + 1)
            {
                for (to = from; to < _runs.Count && _runs[to].Piece.Level >= level;) to++;
                _runs.Reverse(from, to - from);
            }
        }

        isTurned = lowestOdd < int.MaxValue;
    }

    private void Add(Run run, float wider, bool isShown, ref Vector2 pen)
    {
        ShapedText.Piece piece = run.Piece;
        float size = piece.Style.SizeIn(Size);
        if (piece.Sprite is not null)
        {
            // The middle of a sprite lies where that of a capital letter does.
            var lowered = new Vector2(0, ((piece.Face.LineFont?.CapHeight ?? 1) - 1) / 2);
            _characters.Add(Place(new TextCharacter
            {
                Index = run.Start, IsVisible = isShown, Position = pen + lowered * size, Advance = _text.Advances[run.Start] * size, Size = size,
                Piece = piece,
            }, ref pen));
            return;
        }

        (int first, int last) = GlyphsOf(run);
        ReadOnlySpan<ShapedGlyph> glyphs = _text.Glyphs[first..last];
        Span<TextCharacter> characters = _characters.AddRoom(glyphs.Length);
        for (int i = 0; i < glyphs.Length; i++)
        {
            ref readonly ShapedGlyph glyph = ref glyphs[i];
            char unit = _text.Plain[glyph.Index];
            characters[i] = Place(new TextCharacter
            {
                Index = glyph.Index, IsVisible = isShown && !char.IsWhiteSpace(unit) && !char.IsControl(unit),
                Position = pen + glyph.Offset * size, Advance = glyph.Advance * size + (unit == ' ' ? wider : 0), Size = size,
                Glyph = glyph.Id, Piece = piece,
            }, ref pen);
        }
    }

    /// <summary>Moves the pen behind a character, which isn't seen where it would be cut off.</summary>
    private TextCharacter Place(in TextCharacter character, ref Vector2 pen)
    {
        pen.X += character.Advance;
        bool isCutOff = _format.Overflow == TextOverflow.Truncate && pen.X > _box.X + Tolerance;
        return isCutOff ? character with { IsVisible = false } : character;
    }

    /// <summary>The glyphs that a line holds of a piece. From left to right, their characters go up or, in a leftward piece, down.</summary>
    private (int First, int Last) GlyphsOf(Run run)
    {
        int first = run.Piece.FirstGlyph, last = first + run.Piece.GlyphCount;
        if (run.Start == run.Piece.Start && run.End == run.Piece.End) return (first, last);
        bool isLeftward = run.Piece.Level % 2 == 1;
        return isLeftward ? (Search(run.End), Search(run.Start)) : (Search(run.Start), Search(run.End));

        int Search(int character)
        {
            int low = first, high = last;
            while (low < high)
            {
                int middle = (low + high) / 2;
                if (_text.Glyphs[middle].Index >= character == isLeftward) low = middle + 1;
                else high = middle;
            }

            return low;
        }
    }

    /// <summary>Puts the characters of a line into reading order. Several glyphs of one character keep theirs.</summary>
    private void SortFrom(int first)
    {
        Span<TextCharacter> line = _characters.Items[first..];
        line.ToArray().OrderBy(character => character.Index).ToArray().CopyTo(line);
    }

    /// <summary>Adds the characters that share the glyph of the one before.</summary>
    private void FillGaps(int first, int start, int end)
    {
        int next = start;
        for (int i = first; i <= _characters.Count; i++)
        {
            int index = i < _characters.Count ? _characters.Items[i].Index : end;
            for (; next < index; next++)
            {
                Vector2 position = i > first ? _characters[i - 1].Position + new Vector2(_characters[i - 1].Advance, 0) : default;
                _characters.Insert(i++, new TextCharacter { Index = next, Position = position, Piece = PieceOf(next) });
            }

            next = index + 1;
        }
    }

    private void AddStrokes(int first, float baseline)
    {
        for (int i = first; i < _characters.Count; i++)
        {
            TextStyle style = _characters.Items[i].Style;
            if (!style.Underlined && !style.Struck) continue;
            int begin = i;
            float left = _characters[i].Position.X, right = left, size = _characters[i].Size;
            for (; i < _characters.Count && _characters[i].Style == style; i++)
            {
                left = Math.Min(left, _characters[i].Position.X);
                right = Math.Max(right, _characters[i].Position.X + _characters[i].Advance);
            }

            i--;
            float thickness = size / 16;
            Rect below = new(left, baseline - size / 8 - thickness / 2, right - left, thickness);
            Rect through = new(left, baseline + size / 4, right - left, thickness);
            if (style.Underlined) _strokes.Add(new TextStroke(below, baseline, style, begin, i - begin + 1));
            if (style.Struck) _strokes.Add(new TextStroke(through, baseline, style, begin, i - begin + 1));
        }
    }

    private TextStyle StyleAt(int index) => PieceOf(index)?.Style ?? TextStyle.Plain;

    private ShapedText.Piece? PieceOf(int index) => PieceAt(index) is var piece && piece < _text.Pieces.Count ? _text.Pieces[piece] : null;

    /// <summary>The first piece that ends behind a character.</summary>
    private int PieceAt(int index)
    {
        int low = 0, high = _text.Pieces.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (_text.Pieces[middle].End > index) high = middle;
            else low = middle + 1;
        }

        return low;
    }
}
