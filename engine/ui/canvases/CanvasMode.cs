namespace Stage.UI;

/// <summary>Where a canvas lies.</summary>
public enum CanvasMode
{
    /// <summary>Above everything that cameras see. A unit of the world is a pixel there.</summary>
    Overlay = 0,
    /// <summary>It fills the view of its camera, at a distance.</summary>
    Camera = 1,
    /// <summary>Somewhere in the scene.</summary>
    World = 2,
}
