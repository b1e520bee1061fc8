namespace Stage.Input;

/// <summary>The keys in this frame. Where there is no keyboard, no key is ever pressed.</summary>
public static class Keyboard
{
    private static KeyStates? State => Engine.Running?.Input is { IsTaken: false } input ? input.Keys : null;

    public static bool IsHeld(Key key) => State?.Held.Contains(key) ?? false;

    /// <summary>Whether it was pressed in this frame. While the player types, the keys that typing needs count for nothing else.</summary>
    public static bool WentDown(Key key) => State?.Down.Contains(key) ?? false;
}
