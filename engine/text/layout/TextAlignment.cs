namespace Stage.Text;

public enum HorizontalAlignment
{
    Left = 1,
    Center = 2,
    Right = 4,
    /// <summary>Lines fill the width, except the last one of a paragraph.</summary>
    Justified = 8,
    /// <summary>All lines fill the width.</summary>
    Flush = 16,
    GeometryCentred = 32,
}

public enum VerticalAlignment
{
    Top = 256,
    Middle = 512,
    Bottom = 1024,
    /// <summary>The first line stands on the middle of the box.</summary>
    Baseline = 2048,
    /// <summary>The middle between the first line's top and its baseline lies in the middle of the box.</summary>
    Midline = 4096,
    /// <summary>The middle between the top of the first line's capital letters and its baseline lies in the middle of the box.</summary>
    Capline = 8192,
}

/// <summary>The place of a text in its box: a vertical and a horizontal word, joined.</summary>
public enum TextAlignment
{
    TopLeft = VerticalAlignment.Top | HorizontalAlignment.Left,
    TopCenter = VerticalAlignment.Top | HorizontalAlignment.Center,
    TopRight = VerticalAlignment.Top | HorizontalAlignment.Right,
    TopJustified = VerticalAlignment.Top | HorizontalAlignment.Justified,
    TopFlush = VerticalAlignment.Top | HorizontalAlignment.Flush,
    TopGeometryCentred = VerticalAlignment.Top | HorizontalAlignment.GeometryCentred,
    MiddleLeft = VerticalAlignment.Middle | HorizontalAlignment.Left,
    MiddleCenter = VerticalAlignment.Middle | HorizontalAlignment.Center,
    MiddleRight = VerticalAlignment.Middle | HorizontalAlignment.Right,
    MiddleJustified = VerticalAlignment.Middle | HorizontalAlignment.Justified,
    MiddleFlush = VerticalAlignment.Middle | HorizontalAlignment.Flush,
    MiddleGeometryCentred = VerticalAlignment.Middle | HorizontalAlignment.GeometryCentred,
    BottomLeft = VerticalAlignment.Bottom | HorizontalAlignment.Left,
    BottomCenter = VerticalAlignment.Bottom | HorizontalAlignment.Center,
    BottomRight = VerticalAlignment.Bottom | HorizontalAlignment.Right,
    BottomJustified = VerticalAlignment.Bottom | HorizontalAlignment.Justified,
    BottomFlush = VerticalAlignment.Bottom | HorizontalAlignment.Flush,
    BottomGeometryCentred = VerticalAlignment.Bottom | HorizontalAlignment.GeometryCentred,
    BaselineLeft = VerticalAlignment.Baseline | HorizontalAlignment.Left,
    BaselineCenter = VerticalAlignment.Baseline | HorizontalAlignment.Center,
    BaselineRight = VerticalAlignment.Baseline | HorizontalAlignment.Right,
    BaselineJustified = VerticalAlignment.Baseline | HorizontalAlignment.Justified,
    BaselineFlush = VerticalAlignment.Baseline | HorizontalAlignment.Flush,
    BaselineGeometryCentred = VerticalAlignment.Baseline | HorizontalAlignment.GeometryCentred,
    MidlineLeft = VerticalAlignment.Midline | HorizontalAlignment.Left,
    MidlineCenter = VerticalAlignment.Midline | HorizontalAlignment.Center,
    MidlineRight = VerticalAlignment.Midline | HorizontalAlignment.Right,
    MidlineJustified = VerticalAlignment.Midline | HorizontalAlignment.Justified,
    MidlineFlush = VerticalAlignment.Midline | HorizontalAlignment.Flush,
    MidlineGeometryCentred = VerticalAlignment.Midline | HorizontalAlignment.GeometryCentred,
    CaplineLeft = VerticalAlignment.Capline | HorizontalAlignment.Left,
    CaplineCenter = VerticalAlignment.Capline | HorizontalAlignment.Center,
    CaplineRight = VerticalAlignment.Capline | HorizontalAlignment.Right,
    CaplineJustified = VerticalAlignment.Capline | HorizontalAlignment.Justified,
    CaplineFlush = VerticalAlignment.Capline | HorizontalAlignment.Flush,
    CaplineGeometryCentred = VerticalAlignment.Capline | HorizontalAlignment.GeometryCentred,
}
