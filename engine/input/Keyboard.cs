namespace Stage.Input;

/// <summary>The keys in this frame. Where there is no keyboard, no key is ever pressed.</summary>
public static class Keyboard
{
    public static bool IsHeld(Key key) => Engine.Running?.Input.Keys.Held.Contains(key) ?? false;

    /// <summary>Whether it was pressed in this frame. While the player types, the keys that typing needs count for nothing else.</summary>
    public static bool WentDown(Key key) => Engine.Running?.Input.Keys.Down.Contains(key) ?? false;
}
