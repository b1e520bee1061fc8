using System.Numerics;

namespace Stage.Input;

/// <summary>The mouse in this frame.</summary>
public static class Mouse
{
    /// <summary>Whether there is one over the window.</summary>
    public static bool IsPresent => State?.IsPresent ?? false;

    /// <summary>In pixels of the screen, as all positions of pointers.</summary>
    public static Vector2 Position => Engine.Running?.Input.Mouse.Position ?? default;

    /// <summary>The turns in this frame, to the right and away from the player.</summary>
    public static Vector2 Wheel => State?.Wheel ?? default;

    private static MouseState? State => Engine.Running?.Input is { IsTaken: false } input ? input.Mouse : null;

    public static bool IsHeld(MouseButton button) => State?.Held.Contains(button) ?? false;

    /// <summary>Whether it was pressed in this frame.</summary>
    public static bool WentDown(MouseButton button) => State?.Down.Contains(button) ?? false;

    /// <summary>Whether it was let go in this frame.</summary>
    public static bool WentUp(MouseButton button) => State?.Up.Contains(button) ?? false;
}

public enum MouseButton
{
    Left = 0,
    Right = 1,
    Middle = 2,
}
