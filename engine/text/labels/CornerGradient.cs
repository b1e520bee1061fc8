namespace Stage.Text;

/// <summary>A colour for each corner of a letter.</summary>
public record struct CornerGradient(Colour TopLeft, Colour TopRight, Colour BottomLeft, Colour BottomRight);
