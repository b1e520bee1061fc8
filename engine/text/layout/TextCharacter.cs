using System.Numerics;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>A glyph where it is drawn, or a character without one. There is one for each letter of a text: they have to be small.</summary>
public readonly record struct TextCharacter
{
    /// <summary>The character's index in the text without tags.</summary>
    public required int Index { get; init; }

    public ushort Glyph { get; init; }

    /// <summary>False for spaces, line ends, and what the box leaves out.</summary>
    public bool IsVisible { get; init; }

    /// <summary>
    /// The point on the baseline from which the glyph is drawn, or the lower left corner of a picture: units from the box's upper left
    /// corner, y up.
    /// </summary>
    public Vector2 Position { get; init; }

    public float Advance { get; init; }

    public float Size { get; init; }

    /// <summary>None where no font of the text has the character.</summary>
    public Font? Font => Piece?.Face.Font;

    /// <summary>The font has no bold letters: a stroke makes it so.</summary>
    public bool IsDrawnBold => Piece is { Face.IsDrawnBold: true };

    /// <summary>The picture in place of a letter: as high as the font size, and wide as its shape asks for.</summary>
    public Sprite? Sprite => Piece?.Sprite;

    public TextStyle Style => Piece?.Style ?? TextStyle.Plain;

    /// <summary>The piece of text around the character, with the font and the style that all of it shares.</summary>
    internal ShapedText.Piece? Piece { get; init; }
}

/// <summary>A word by its characters in <see cref="TextLayout.Characters"/>.</summary>
public readonly record struct TextWord(int First, int Count);

/// <summary>A line under or through letters.</summary>
/// <param name="First">The first of its characters in <see cref="TextLayout.Characters"/>.</param>
public readonly record struct TextStroke(Rect Area, float Baseline, TextStyle Style, int First, int Count);
