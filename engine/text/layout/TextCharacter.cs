using System.Numerics;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>A glyph in its place, or a character without one.</summary>
public readonly record struct TextCharacter
{
    /// <summary>Where it stands in the text without tags.</summary>
    public required int Index { get; init; }

    /// <summary>False for spaces, line ends, and what the box leaves out.</summary>
    public bool IsVisible { get; init; }

    /// <summary>
    /// Where the glyph is drawn from, on the baseline, or the lower left corner of a picture: units from the box's upper left corner, y up.
    /// </summary>
    public Vector2 Place { get; init; }

    public float Advance { get; init; }

    public float Size { get; init; }

    public ushort Glyph { get; init; }

    /// <summary>None for pictures, and for characters without a glyph.</summary>
    public Font? Font { get; init; }

    /// <summary>The font has no bold letters: a stroke makes it so.</summary>
    public bool IsDrawnBold { get; init; }

    /// <summary>What stands here in place of a letter: as high as the font size, and wide as its shape asks for.</summary>
    public Sprite? Sprite { get; init; }

    public required TextStyle Style { get; init; }
}

/// <summary>A line by its characters in <see cref="TextLayout.Characters"/>. Places are as theirs.</summary>
public readonly record struct TextRow(int First, int Count, int Page, bool IsShown, float Left, float Width, float Baseline, float Ascent, float Descent);

/// <summary>A word by its characters in <see cref="TextLayout.Characters"/>.</summary>
public readonly record struct TextWord(int First, int Count);

/// <summary>A line under or through letters.</summary>
public readonly record struct TextStroke(Rect Place, TextStyle Style);
