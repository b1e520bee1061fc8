namespace Stage.Drawing;

/// <summary>What a camera begins its picture with.</summary>
public enum CameraClear
{
    /// <summary>The sky, or the background colour where there is none.</summary>
    Sky = 1,
    Colour = 2,
    /// <summary>The picture stays, and everything lies in front of it.</summary>
    Depth = 3,
    Nothing = 4,
}
