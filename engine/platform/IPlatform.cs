using System;
using Silk.NET.OpenGL;

namespace Stage.Platform;

/// <summary>The machine as the engine sees it: a clock, what happens outside, and a picture where there can be one.</summary>
public interface IPlatform : IDisposable
{
    /// <summary>Seconds since the start; never goes back.</summary>
    double Now { get; }

    /// <summary>Seconds since the machine started, those asleep included.</summary>
    double Uptime { get; }

    /// <summary>Size of the drawable area in pixels.</summary>
    int Width { get; }

    int Height { get; }

    /// <summary>How much larger than on a plain display things are to be drawn: 2 on a high-density one.</summary>
    float Density { get; }

    /// <summary>
    /// Gives the window another size, or a smaller one of the same shape where the display has no room for that. A window that is
    /// maximised or fills the display stays as it is: then the answer is false.
    /// </summary>
    bool TryResize((int Width, int Height) size);

    /// <summary>Keeps the display from going dark while the window is in sight.</summary>
    bool StaysAwake { get; set; }

    /// <summary>The drawing interface, current on the main thread; null where nothing is drawn.</summary>
    GL? Graphics { get; }

    /// <summary>Shows pictures in step with the display, where it allows that.</summary>
    bool VerticalSync { get; set; }

    /// <summary>Pictures a second that the display shows.</summary>
    float RefreshRate { get; }

    /// <summary>The text that was copied last, here or in another program.</summary>
    string Clipboard { get; set; }

    /// <summary>The look of the mouse over the window.</summary>
    PointerShape PointerShape { get; set; }

    /// <summary>
    /// Text events come only after this. An input method shows its candidates at the caret, which is in pixels of the window; null
    /// ends the typing.
    /// </summary>
    void EnterText(Rect? caret);

    Battery Battery { get; }

    /// <summary>Hands an address to the program that the player's system has for it.</summary>
    bool OpenLink(Uri address);

    /// <summary>Begins a frame: the clock moves on, and what happened since the last call is returned in order.</summary>
    ReadOnlySpan<PlatformEvent> BeginFrame();

    /// <summary>Shows the finished picture.</summary>
    /// <param name="atOnce">Even where <see cref="VerticalSync"/> would wait for the display.</param>
    void Present(bool atOnce = false);

    /// <summary>Lets real time pass until the given moment of <see cref="Now"/>; a clock without real time doesn't wait.</summary>
    /// <param name="roughly">Allows the wait to be a little too long. An exact one costs the processor some work at the end.</param>
    void WaitUntil(double moment, bool roughly = false);
}

public enum PointerShape
{
    Arrow,
    /// <summary>A beam, over texts that can be selected.</summary>
    Text,
}

/// <summary>The machine lacks something that the program can't do without. The message is for the player.</summary>
public sealed class PlatformException(string message) : Exception(message);
