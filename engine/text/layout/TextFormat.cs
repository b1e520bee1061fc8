namespace Stage.Text;

/// <summary>The treatment of a text that is larger than its box.</summary>
public enum TextOverflow
{
    /// <summary>The text goes on outside.</summary>
    Overflow = 0,
    Truncate = 1,
    /// <summary>Three dots end what fits in.</summary>
    Ellipsis = 2,
    /// <summary>One page is shown at a time.</summary>
    Page = 3,
    /// <summary>The text goes on outside, where drawing cuts it off.</summary>
    Mask = 4,
}

/// <summary>How a text fills its box.</summary>
public readonly record struct TextFormat
{
    public TextFormat()
    {
    }

    /// <summary>The largest font size that texts can have.</summary>
    public const float LargestSize = 2000;

    public float Size { get; init; } = 36;

    /// <summary>Chooses the largest size up to this one that fits in, but none below <see cref="SmallestFit"/>; 0 keeps the size.</summary>
    public float LargestFit { get; init; }

    public float SmallestFit { get; init; } = 1;

    public TextAlignment Alignment { get; init; } = TextAlignment.TopLeft;

    public bool Wraps { get; init; } = true;

    public TextOverflow Overflow { get; init; }

    /// <summary>The first is 1. Only counts where one page is shown at a time.</summary>
    public int Page { get; init; } = 1;

    /// <summary>From one baseline to the next, in font sizes; 0 for what the font asks for.</summary>
    public float LineHeight { get; init; }

    /// <summary>More room between lines, as a share of their height.</summary>
    public float LineSpacing { get; init; }
}
