namespace Stage.Input;

/// <summary>
/// Keys by their meaning, not their place. The numbers are the platform's key codes: those of letters and digits are their
/// characters.
/// </summary>
public enum Key : long
{
    Unknown = 0,
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    /// <summary>The escape key, or the back key of a device.</summary>
    Escape = 27,
    Space = ' ',
    A = 'a',
    C = 'c',
    V = 'v',
    X = 'x',
    Y = 'y',
    Z = 'z',
    Delete = 127,
    F1 = 0x4000003a,
    Home = 0x4000004a,
    PageUp = 0x4000004b,
    End = 0x4000004d,
    PageDown = 0x4000004e,
    Right = 0x4000004f,
    Left = 0x40000050,
    Down = 0x40000051,
    Up = 0x40000052,
    PadEnter = 0x40000058,
    LeftControl = 0x400000e0,
    LeftShift = 0x400000e1,
    LeftAlt = 0x400000e2,
    LeftCommand = 0x400000e3,
    RightControl = 0x400000e4,
    RightShift = 0x400000e5,
    RightAlt = 0x400000e6,
    RightCommand = 0x400000e7,
}
