using System;
using System.Numerics;

namespace Stage.Text;

/// <summary>
/// The places of carets between the characters. Spaces at the end of a line have room here, although nothing is drawn there.
/// </summary>
public sealed partial class TextLayout
{
    /// <summary>A line without width before a character, or behind the last one.</summary>
    internal Rect FindCaret(int index)
    {
        int line = _lines.Count - 1;
        while (line > 0 && StartOf(line) > index) line--;
        return new Rect(EdgeOf(line, index), _lines[line].Baseline + _lines[line].Descent, 0, _lines[line].Ascent - _lines[line].Descent);
    }

    /// <summary>The caret nearest to a point, in the text without tags.</summary>
    internal int FindIndex(Vector2 point)
    {
        int line = 0;
        while (line < _lines.Count - 1 && point.Y < _lines[line].Baseline + _lines[line].Descent) line++;
        int nearest = StartOf(line), end = line + 1 < _lines.Count ? StartOf(line + 1) - 1 : _text.Plain.Length;
        float least = float.PositiveInfinity;
        for (int index = nearest; index <= end; index++)
        {
            float distance = Math.Abs(EdgeOf(line, index) - point.X);
            if (distance < least) (nearest, least) = (index, distance);
        }

        return nearest;
    }

    private int StartOf(int line) => _lines[line].First < _characters.Count ? _characters[_lines[line].First].Index : _text.Plain.Length;

    private float EdgeOf(int lineIndex, int index)
    {
        TextLine line = _lines[lineIndex];
        float edge = line.Left, hanging = 0;
        for (int i = line.First; i < line.First + line.Count; i++)
        {
            TextCharacter character = _characters[i];
            bool isLeftward = PieceAt(character.Index) is var piece && piece < _text.Pieces.Count && _text.Pieces[piece].Level % 2 == 1;
            float before = character.Position.X + hanging + (isLeftward ? character.Advance : 0);
            if (character.Index >= index) return before;
            if (character.Advance == 0 && _text.Plain[character.Index] is ' ' or '\t')
                hanging += LineBreaker.AdvanceOf(_text, character.Index, character.Style, Size) * (isLeftward ? -1 : 1);
            edge = character.Position.X + hanging + (isLeftward ? 0 : character.Advance);
        }

        return edge;
    }
}
