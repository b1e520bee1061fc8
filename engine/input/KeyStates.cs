using System;
using System.Collections.Generic;

namespace Stage.Input;

internal sealed class KeyStates
{
    /// <summary>The back key of a device does what escape does.</summary>
    private const long Back = 0x4000011a;

    private const long FirstWithoutCharacter = 0x40000000;

    public HashSet<Key> Held { get; } = [];

    public HashSet<Key> Down { get; } = [];

    public bool HasShift => Held.Contains(Key.LeftShift) || Held.Contains(Key.RightShift);

    /// <summary>
    /// Whether the key for shortcuts is held. On many keyboards control and alt together make characters: that is no shortcut.
    /// </summary>
    public bool HasShortcut => OperatingSystem.IsMacOS() ? HasCommand : HasControl && !HasAlt;

    public bool MovesByWord => OperatingSystem.IsMacOS() ? HasAlt : HasControl;

    private bool HasControl => Held.Contains(Key.LeftControl) || Held.Contains(Key.RightControl);

    private bool HasAlt => Held.Contains(Key.LeftAlt) || Held.Contains(Key.RightAlt);

    private bool HasCommand => Held.Contains(Key.LeftCommand) || Held.Contains(Key.RightCommand);

    public static Key FromPlatform(long code) => code == Back ? Key.Escape : (Key)code;

    /// <summary>Whether the key writes, or changes what is written.</summary>
    public static bool IsForTyping(Key key) =>
        (long)key < FirstWithoutCharacter || key is >= Key.Home and <= Key.Up or Key.PadEnter;

    public void BeginFrame() => Down.Clear();

    public void Press(Key key, bool isRepeated, bool isTyped)
    {
        if (Held.Add(key) && !isRepeated && !isTyped) Down.Add(key);
    }
}
