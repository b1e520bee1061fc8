using System.Numerics;

namespace Stage.Input;

/// <summary>The mouse in this frame.</summary>
public static class Mouse
{
    /// <summary>In pixels of the screen, as all places of pointers.</summary>
    public static Vector2 Position => default;

    /// <summary>The turns in this frame, to the right and away from the player.</summary>
    public static Vector2 Wheel => default;

    public static bool IsHeld(MouseButton button) => false;

    public static bool WentDown(MouseButton button) => false;

    public static bool WentUp(MouseButton button) => false;
}
