namespace Stage.Text;

/// <summary>
/// A line of a text. It is cut first, then gets its page, and last its position: units from the box's upper left corner, y up.
/// </summary>
public readonly record struct TextLine
{
    /// <summary>The first of its characters in <see cref="TextLayout.Characters"/>.</summary>
    public int First { get; init; }

    public int Count { get; init; }

    public int Page { get; init; }

    public bool IsShown { get; init; }

    public float Left { get; init; }

    /// <summary>Without the spaces that end it.</summary>
    public float Width { get; init; }

    public float Baseline { get; init; }

    public float Ascent { get; init; }

    public float Descent { get; init; }

    /// <summary>The index of the line's first character in the text without tags.</summary>
    internal int Start { get; init; }

    /// <summary>A line end, or where the next line begins.</summary>
    internal int End { get; init; }

    internal bool EndsParagraph { get; init; }

    internal float CapHeight { get; init; }

    /// <summary>The free room above the line.</summary>
    internal float Gap { get; init; }

    /// <summary>How far its baseline lies below that of the line above, which may have letters of another size.</summary>
    internal float Below(in TextLine above) => Ascent + Gap - above.Descent;
}
