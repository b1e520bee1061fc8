using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage.Platform;

/// <summary>No window, no native library, and a clock that moves by an exact step each frame.</summary>
public sealed class NullPlatform(double step = 1 / 60.0, int width = 1280, int height = 720) : IPlatform
{
    private readonly List<PlatformEvent> _pending = [];
    private readonly List<PlatformEvent> _current = [];
    private long _frames;
    private double _skipped, _slept;

    /// <summary>Counted in frames, so that a million steps are exactly a million steps.</summary>
    public double Now => _frames * step + _skipped;

    public double Uptime => Now + _slept;

    public int Width { get; private set; } = width;

    public int Height { get; private set; } = height;

    public float Density => 1;

    public bool IsMaximised { get; set; }

    public bool StaysAwake { get; set; }

    /// <summary>
    /// The drawing interface of a window, if one lends its own: then pictures come with the exact clock. Without it nothing is drawn. It
    /// can change between frames.
    /// </summary>
    public GL? Graphics { get; set; }

    public bool VerticalSync { get; set; }

    public float RefreshRate { get; set; } = 60;

    public string Clipboard { get; set; } = "";

    public PointerShape PointerShape { get; set; }

    /// <summary>The caret at which the player types; null while no text is wanted.</summary>
    public Rect? Caret { get; private set; }

    public Battery Battery { get; set; }

    /// <summary>The moment that the frames would have waited for last; null if they never did.</summary>
    public double? AwaitedMoment { get; private set; }

    /// <summary>The links that would have been opened.</summary>
    public List<Uri> OpenedLinks { get; } = [];

    public void EnterText(Rect? caret) => Caret = caret;

    public bool OpenLink(Uri address)
    {
        OpenedLinks.Add(address);
        return true;
    }

    /// <summary>Lets some time pass beside the frames, as after a halt.</summary>
    public void Skip(double seconds) => _skipped += seconds;

    /// <summary>Lets the machine sleep, which no clock but <see cref="Uptime"/> notices.</summary>
    public void Sleep(double seconds) => _slept += seconds;

    /// <summary>Reports an event in the next frame.</summary>
    public void Send(PlatformEvent happened) => _pending.Add(happened);

    public void Resize(int width, int height)
    {
        (Width, Height) = (width, height);
        Send(new PlatformEvent(PlatformEventKind.Resized));
    }

    public bool TryResize((int Width, int Height) size)
    {
        if (!IsMaximised) Resize(size.Width, size.Height);
        return !IsMaximised;
    }

    public ReadOnlySpan<PlatformEvent> BeginFrame()
    {
        _frames++;
        _current.Clear();
        _current.AddRange(_pending);
        _pending.Clear();
        return CollectionsMarshal.AsSpan(_current);
    }

    public void Present(bool atOnce = false)
    {
    }

    public void WaitUntil(double moment, bool roughly = false) => AwaitedMoment = moment;

    public void Dispose()
    {
    }
}
