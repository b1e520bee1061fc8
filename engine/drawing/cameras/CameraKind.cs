namespace Stage.Drawing;

/// <summary>What the pictures of a camera are for.</summary>
public enum CameraKind
{
    /// <summary>For the player.</summary>
    Game,
    Preview,
    Reflection,
}
