namespace Stage.Input;

/// <summary>The keys in this frame. Where there is no keyboard, no key is ever pressed.</summary>
public static class Keyboard
{
    public static bool IsHeld(Key key) => false;

    /// <summary>Whether it was pressed in this frame, unless somebody took it.</summary>
    public static bool WentDown(Key key) => false;

    /// <summary>Uses up a press: it counts for nobody who asks later. False where the key didn't go down or was taken.</summary>
    public static bool Take(Key key) => false;
}
