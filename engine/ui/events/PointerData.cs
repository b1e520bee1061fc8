using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;
using Stage.Input;

namespace Stage.UI;

/// <summary>A pointer's state, for handlers. One object serves a pointer all the time; code can make its own.</summary>
public sealed class PointerData
{
    /// <summary>The touch that it is, or for the mouse the one of its last press.</summary>
    public int TouchId { get; set; }

    public MouseButton Button { get; set; }

    /// <summary>In pixels of the screen, as the other places.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The way since the last frame.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>The camera that saw what was pressed; none for overlays.</summary>
    public Camera? PressCamera { get; set; }

    /// <summary>The turns of the wheel in this frame, to the right and away from the player.</summary>
    public Vector2 Wheel { get; set; }

    /// <summary>The object under the pointer, and where it is hit.</summary>
    public Hit Hit { get; set; }

    /// <summary>The object under the pointer, then those above it in the hierarchy.</summary>
    public List<SceneObject> Hovered { get; } = [];

    /// <summary>The object that got the down event, or that waits for the click; none while the pointer isn't pressed.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The object that gets the events of a drag, from the press on.</summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>Between the beginning of a drag and its end.</summary>
    public bool IsDragging { get; set; }

    /// <summary>Whether a drag begins only after a distance; true again at each press.</summary>
    public bool HasThreshold { get; set; } = true;

    /// <summary>The pointer was taken away: what it did doesn't count as released.</summary>
    public bool IsCancelled { get; set; }
}
