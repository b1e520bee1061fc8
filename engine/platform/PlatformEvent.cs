namespace Stage.Platform;

public enum PlatformEventKind
{
    Quit,
    Paused,
    Resumed,
    FocusGained,
    FocusLost,
    Resized,
    /// <summary>The window may have lost what it showed.</summary>
    Uncovered,
    LowMemory,
    /// <summary>Text is the address.</summary>
    LinkOpened,

    /// <summary>X and Y are window pixels from the lower left corner, here and in all pointer events.</summary>
    PointerMoved,
    /// <summary>The mouse isn't over the window any more.</summary>
    PointerLeft,
    /// <summary>Id is the button: 0 left, 1 right, 2 middle, then the others.</summary>
    ButtonDown,
    ButtonUp,
    /// <summary>X and Y are the turns of the wheel, to the right and away from the player.</summary>
    Wheel,

    /// <summary>Id is the platform's key code; X is 1 when a key that is held down repeats.</summary>
    KeyDown,
    KeyUp,
    TextEntered,
    /// <summary>Text is what an input method has put together so far; X and Y are the start and length of its selection.</summary>
    TextDrafted,

    /// <summary>Id tells the fingers apart.</summary>
    FingerDown,
    FingerMoved,
    FingerUp,
    /// <summary>The system took the finger away for a gesture of its own: it touched nothing.</summary>
    FingerCancelled,
}

/// <summary>Something that the machine reports. What Id, X, Y and Text hold is said at each kind.</summary>
public readonly record struct PlatformEvent(PlatformEventKind Kind, long Id = 0, float X = 0, float Y = 0, string? Text = null);
