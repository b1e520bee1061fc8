using Stage.Drawing;

namespace Stage.UI;

/// <summary>Shows what lies below its object only where the graphic on the object is.</summary>
public sealed class Mask : UIElement
{
    /// <summary>Whether the graphic itself is seen.</summary>
    [Authored]
    public bool ShowsGraphic { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>The mask that the canvas draws with, where the graphic is a picture.</summary>
    internal PictureMask Picture { get; } = new();
}
