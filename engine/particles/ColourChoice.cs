namespace Stage.Particles;

/// <summary>The colours that particles begin with.</summary>
[Authored]
public readonly record struct ColourChoice(
    [property: Authored] ColourMode Mode, [property: Authored] Colour Colour, [property: Authored] Colour OtherColour,
    [property: Authored] Gradient? Gradient)
{
    public ColourChoice(Colour colour) : this(ColourMode.Color, colour, default, null)
    {
    }

    public ColourChoice(Colour colour, Colour otherColour) : this(ColourMode.TwoColors, colour, otherColour, null)
    {
    }

    public static implicit operator ColourChoice(Colour colour) => new(colour);

    /// <param name="time">0 at the beginning of the system's time, 1 at its end.</param>
    /// <param name="chance">0 to 1.</param>
    public Colour At(float time, float chance) => Mode switch
    {
        ColourMode.TwoColors => Colour.Lerp(Colour, OtherColour, chance),
        ColourMode.Gradient => Gradient?.Evaluate(time) ?? Colour,
        ColourMode.RandomColor => Gradient?.Evaluate(chance) ?? Colour,
        _ => Colour,
    };
}

/// <summary>Which colours particles begin with. Content knows these names.</summary>
public enum ColourMode
{
    Color,
    /// <summary>The colour of the gradient at that time of the system.</summary>
    Gradient,
    /// <summary>Any colour between two.</summary>
    TwoColors,
    /// <summary>Any colour of the gradient.</summary>
    RandomColor,
}
