namespace Stage.Drawing;

/// <summary>How new pixels join those that are there.</summary>
public enum Blending
{
    Replace,
    Alpha,
    /// <summary>For light: it only ever brightens.</summary>
    Add,
    /// <summary>The picture stays as it is; only distances are kept.</summary>
    Keep,
}
