using Stage.Drawing;

namespace Stage.UI;

public enum ControlState
{
    Normal,
    Hovered,
    Pressed,
    Disabled,
}

/// <summary>What the graphic of a control looks like in one of its states.</summary>
[Authored]
public sealed class ControlLook
{
    /// <summary>Multiplied with the graphic's own colour.</summary>
    public Colour Tint = Colour.White;

    /// <summary>Shown in place of the image's own sprite, where there is one.</summary>
    public Sprite? Sprite;
}
