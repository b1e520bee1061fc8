using System;
using Silk.NET.OpenGL;

namespace Stage.Platform;

/// <summary>The machine as the engine sees it: a clock, what happens outside, and a picture where there can be one.</summary>
public interface IPlatform : IDisposable
{
    /// <summary>Seconds since the start; never goes back.</summary>
    double Now { get; }

    /// <summary>Size of the drawable area in pixels.</summary>
    int Width { get; }

    int Height { get; }

    /// <summary>Pixels for each unit of the window system: 2 on a high-density display.</summary>
    float Density { get; }

    /// <summary>The drawing interface, current on the main thread; null where nothing is drawn.</summary>
    GL? Graphics { get; }

    /// <summary>Begins a frame: the clock moves on, and what happened since the last call is returned in order.</summary>
    ReadOnlySpan<PlatformEvent> BeginFrame();

    /// <summary>Shows the finished picture.</summary>
    void Present();

    /// <summary>Lets real time pass until the given moment of <see cref="Now"/>; a clock without real time doesn't wait.</summary>
    void WaitUntil(double moment);
}
