using System.Linq;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>
/// Keeps SDL from counting clicks on X11 twice. The server reports each press and release of a mouse for the mouse itself and then for the pointer
/// that it moves. SDL takes both, which only goes unnoticed while the button stays as it is in between: some window managers hold clicks back, and
/// a short one then comes as a whole for the mouse, and again for the pointer.
/// </summary>
internal static unsafe class X11Clicks
{
    private const int GenericEvent = 35, ButtonPress = 4, ButtonRelease = 5;

    /// <summary>Turning the wheel comes as clicks with these buttons.</summary>
    private const int FirstWheelButton = 4, LastWheelButton = 7;

    /// <summary>What mice have reported of late, the oldest of it at the next place.</summary>
    private static readonly (int Kind, int Source, int Button, nuint Time)[] _reported = new (int, int, int, nuint)[32];

    private static int _next;

    /// <summary>Needs SDL's video. Other systems don't report twice.</summary>
    public static void CountOnce()
    {
        if (SDL_GetCurrentVideoDriver() == "x11") SDL_SetX11EventHook(&Hear, 0);
    }

    /// <summary>Whether the event repeats for the pointer what its mouse has reported.</summary>
    /// <param name="hasFocus">Whether the window has the keyboard. Without that, SDL listens to the pointer alone.</param>
    internal static bool IsRepeated(in DeviceEvent happened, bool hasFocus)
    {
        if (happened.Kind is not (ButtonPress or ButtonRelease) || happened.Button is >= FirstWheelButton and <= LastWheelButton) return false;
        var it = (happened.Kind, happened.Source, happened.Button, happened.Time);
        if (happened.Device != happened.Source) return _reported.Contains(it);
        if (!hasFocus) return false;
        _reported[_next] = it;
        _next = (_next + 1) % _reported.Length;
        return false;
    }

    /// <returns>Whether SDL is to go on with the event.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Hear(nint _, nint happened)
    {
        var it = (Cookie*)happened;
        return it->Type != GenericEvent || it->Kind is not (ButtonPress or ButtonRelease) || it->Data is null
            || !IsRepeated(in *it->Data, SDL_GetKeyboardFocus() is not null);
    }

    /// <summary>An event of an extension, as Xlib lays it out: its long numbers are as wide as addresses. Only XInput2 has events of these kinds.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Cookie
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension, Kind;
        public uint Number;
        public DeviceEvent* Data;
    }

    /// <summary>The beginning of an event of XInput2.</summary>
    [StructLayout(LayoutKind.Sequential)]
    internal struct DeviceEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension, Kind;

        /// <summary>In milliseconds of the server.</summary>
        public nuint Time;

        /// <summary>The device that reports, and the one that was used.</summary>
        public int Device, Source;

        public int Button;
    }
}
