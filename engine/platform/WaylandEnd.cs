using System;
using System.Diagnostics;
using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Threading;
using SDL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>
/// Lets the program end when Wayland has ended, as it does where the player logs out. SDL then asks to quit. But when it reads events, shows a
/// picture, changes the window or closes it, it may wait for Wayland for ever: the program would keep a core busy, and no other copy of it could
/// start.
/// </summary>
internal sealed unsafe partial class WaylandEnd : IDisposable
{
    /// <summary>In milliseconds: more than the engine takes for its last work.</summary>
    private const int LongestQuitting = 10_000;

    private readonly nint _display;

    /// <summary>Carries nothing. Its other side is closed with the window, and who waits at this one is told.</summary>
    private readonly AnonymousPipeServerStream _pipe = new(PipeDirection.In);

    private WaylandEnd(nint display)
    {
        _display = display;
        int connection = GetFile(display);
        var watcher = new Thread(() =>
        {
            if (Outlasts(connection, (int)_pipe.SafePipeHandle.DangerousGetHandle(), LongestQuitting)) Process.GetCurrentProcess().Kill();
            _pipe.Dispose();
        });
        (watcher.IsBackground, watcher.Name) = (true, "Wayland's end");
        watcher.Start();
    }

    /// <summary>Whether Wayland has ended. Reading events or showing another picture could take for ever.</summary>
    public bool HasCome => GetError(_display) != 0;

    /// <returns>Null where the window isn't one of Wayland's. Other systems don't hold the program.</returns>
    public static WaylandEnd? Of(SDL_Window* window)
    {
        nint display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0);
        return display == 0 ? null : new WaylandEnd(display);
    }

    /// <summary>The window is closed: from now on the program may stay for as long as it likes.</summary>
    public void Dispose() => _pipe.DisposeLocalCopyOfClientHandle();

    /// <summary>Waits for the end of the connection, and then for that of the window. Both are files, and end with their other side.</summary>
    /// <returns>Whether the window is still open so long after the connection's end.</returns>
    internal static bool Outlasts(int connection, int window, int milliseconds)
    {
        // Nothing is asked for, so that only an end is told.
        Watched* files = stackalloc Watched[] { new() { File = window }, new() { File = connection } };
        Wait(files, 2, -1);
        return Wait(files, 1, milliseconds) == 0;

        // A signal can interrupt it.
        static int Wait(Watched* files, nuint count, int milliseconds)
        {
            int told;
            do told = Poll(files, count, milliseconds);
            while (told < 0);
            return told;
        }
    }

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_fd")]
    private static partial int GetFile(nint display);

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_error")]
    private static partial int GetError(nint display);

    [LibraryImport("libc", EntryPoint = "poll")]
    private static partial int Poll(Watched* files, nuint count, int milliseconds);

    /// <summary>A file that is waited for, as the system lays it out.</summary>
    private struct Watched
    {
        public int File;
        public short Asked, Told;
    }
}
