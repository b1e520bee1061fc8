namespace CV.Praxel;

/// <summary>Where a rectangle is fastened to its parent.</summary>
public enum AnchorPresets
{
    TopLeft = 0,
    TopCenter = 1,
    TopRight = 2,
    MiddleLeft = 3,
    MiddleCenter = 4,
    MiddleRight = 5,
    BottomLeft = 6,
    BottomCenter = 7,
    BottomRight = 8,

    /// <summary>Leaves the anchors as they are.</summary>
    BottomStretch = 9,

    VertStretchLeft = 10,
    VertStretchRight = 11,
    VertStretchCenter = 12,
    HorStretchTop = 13,
    HorStretchMiddle = 14,
    HorStretchBottom = 15,
    StretchAll = 16,
}

/// <summary>The point of a rectangle that its position means, and that it turns about.</summary>
public enum PivotPresets
{
    TopLeft = 0,
    TopCenter = 1,
    TopRight = 2,
    MiddleLeft = 3,
    MiddleCenter = 4,
    MiddleRight = 5,
    BottomLeft = 6,
    BottomCenter = 7,
    BottomRight = 8,
}

/// <summary>Where something is fastened, and by which of its own points.</summary>
public sealed class AnchorPivotPair(AnchorPresets anchor, PivotPresets pivot)
{
    public AnchorPresets Anchor { get; } = anchor;

    public PivotPresets Pivot { get; } = pivot;
}
