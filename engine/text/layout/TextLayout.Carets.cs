using System;
using System.Numerics;

namespace Stage.Text;

/// <summary>Where carets stand between the characters. Spaces at the end of a line have room here, although nothing is drawn there.</summary>
public sealed partial class TextLayout
{
    /// <summary>A line without width before a character, or behind the last one.</summary>
    internal Rect FindCaret(int index)
    {
        int row = _rows.Count - 1;
        while (row > 0 && StartOf(row) > index) row--;
        return new Rect(EdgeOf(row, index), _rows[row].Baseline + _rows[row].Descent, 0, _rows[row].Ascent - _rows[row].Descent);
    }

    /// <summary>The nearest place of a caret, in the text without tags.</summary>
    internal int FindIndex(Vector2 point)
    {
        int row = 0;
        while (row < _rows.Count - 1 && point.Y < _rows[row].Baseline + _rows[row].Descent) row++;
        int nearest = StartOf(row), end = row + 1 < _rows.Count ? StartOf(row + 1) - 1 : _text.Plain.Length;
        float least = float.PositiveInfinity;
        for (int index = nearest; index <= end; index++)
        {
            float distance = Math.Abs(EdgeOf(row, index) - point.X);
            if (distance < least) (nearest, least) = (index, distance);
        }

        return nearest;
    }

    private int StartOf(int row) => _rows[row].First < _characters.Count ? _characters[_rows[row].First].Index : _text.Plain.Length;

    private float EdgeOf(int row, int index)
    {
        TextRow line = _rows[row];
        float edge = line.Left, hanging = 0;
        for (int i = line.First; i < line.First + line.Count; i++)
        {
            TextCharacter character = _characters[i];
            bool isLeftward = PieceAt(character.Index) is var piece && piece < _text.Pieces.Count && _text.Pieces[piece].Level % 2 == 1;
            float before = character.Place.X + hanging + (isLeftward ? character.Advance : 0);
            if (character.Index >= index) return before;
            if (character.Advance == 0 && _text.Plain[character.Index] is ' ' or '\t')
                hanging += LineBreaker.AdvanceOf(_text, character.Index, character.Style, Size) * (isLeftward ? -1 : 1);
            edge = character.Place.X + hanging + (isLeftward ? 0 : character.Advance);
        }

        return edge;
    }
}
