using System;
using System.Diagnostics;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>
/// A window on the desktop, or, without a display, one that exists in memory only. Lives on the main thread.
/// </summary>
public sealed unsafe class SdlPlatform : IPlatform
{
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private SDL_Window* _window;
    private SDL_Cursor* _cursor;
    private SDL_GLContextState* _context;
    private SdlEvents _events = null!;
    private WaylandEnd? _waylandEnd;
    private bool? _waitsForDisplay;
    private double _presented;
    private bool _waitsToBeSeen;

    /// <summary>Has a clock and nothing else, until <see cref="Open"/>.</summary>
    public SdlPlatform()
    {
    }

    public SdlPlatform(WindowSettings settings) => Open(settings);

    /// <exception cref="PlatformException">The message says why there is no window.</exception>
    public void Open(WindowSettings settings)
    {
        NativeHeap.ReturnLargeBlocks();
        SDL_SetAppMetadata(settings.Title, null, null);
        // Fingers and pens would otherwise arrive twice.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        // SDL would begin with a display that stays on. After a start that fails, no frame would change that while its message is open.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        StartVideo(settings.Hidden);
        X11Clicks.CountOnce();
        try
        {
            _window = OpenWindow(settings);
            _waylandEnd = WaylandEnd.Of(_window);
            _waitsToBeSeen = !settings.Hidden;
            if (_waitsToBeSeen) MoveInside();
            if (settings.Icon is { } icon) SetIcon(icon);
            _context = SDL_GL_CreateContext(_window);
            if (_context is null) throw new PlatformException(NeedsGraphics(SDL_GetError()));
            Graphics = GL.GetApi(name => SDL_GL_GetProcAddress(name));
            _events = new SdlEvents(_window);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Shows this until the first frame comes.</summary>
    public void Show(LaunchPicture picture)
    {
        (int Width, int Height) shown = default;
        // Where windows are arranged by the system, this one gets its size when it is first shown.
        for (int width, height; SDL_GetWindowSizeInPixels(_window, &width, &height) && shown != (width, height); shown = (width, height))
        {
            picture.Draw(Graphics!, width, height);
            Present(atOnce: true);
            SDL_PumpEvents();
        }
    }

    public double Now => _clock.Elapsed.TotalSeconds;

    public double Uptime => Platform.Uptime.Seconds;

    public int Width => _events.Width;

    public int Height => _events.Height;

    public float Density => SDL_GetWindowDisplayScale(_window) is > 0 and var scale ? scale : 1;

    /// <summary>Whether there is no display, or it isn't used.</summary>
    private static bool IsUnseen => SDL_GetCurrentVideoDriver() == "offscreen";

    private bool HasFixedSize =>
        (SDL_GetWindowFlags(_window) & (SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN)) != 0;

    public bool StaysAwake { get; set; }

    public GL? Graphics { get; private set; }

    public float RefreshRate =>
        SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window)) is var mode && mode is not null && mode->refresh_rate > 0 ? mode->refresh_rate : 60;

    public bool VerticalSync { get; set; } = true;

    public string Clipboard { get => SDL_GetClipboardText() ?? ""; set => SDL_SetClipboardText(value); }

    public PointerShape PointerShape
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            SDL_Cursor* before = _cursor;
            _cursor = SDL_CreateSystemCursor(
                value == PointerShape.Text ? SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT : SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT);
            SDL_SetCursor(_cursor);
            if (before is not null) SDL_DestroyCursor(before);
        }
    }

    public bool TryResize((int Width, int Height) size)
    {
        if (HasFixedSize) return false;
        float pixels = SDL_GetWindowPixelDensity(_window) is > 0 and var density ? density : 1;
        (float width, float height) = (size.Width / pixels, size.Height / pixels);
        SDL_Rect place = FindRoom() is { } room ? Fit(width, height, room) : new SDL_Rect { w = (int)width, h = (int)height };
        if (!SDL_SetWindowSize(_window, place.w, place.h)) return false;
        // Who asks for the same shape again at once has to find the window turned, or would turn it back.
        SDL_SyncWindow(_window);
        _events.Measure();
        return true;
    }

    public Battery Battery
    {
        get
        {
            int seconds, percent;
            BatteryState state = SDL_GetPowerInfo(&seconds, &percent) switch
            {
                SDL_PowerState.SDL_POWERSTATE_ON_BATTERY => BatteryState.Discharging,
                SDL_PowerState.SDL_POWERSTATE_CHARGING => BatteryState.Charging,
                SDL_PowerState.SDL_POWERSTATE_CHARGED => BatteryState.Full,
                _ => BatteryState.Unknown,
            };
            return new Battery(state, percent < 0 ? null : percent / 100f);
        }
    }

    /// <summary>Shows why the program ends, where there is a display; also without a window. Returns once the message is closed.</summary>
    public static void ShowError(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    public void EnterText(Rect? caret)
    {
        if (caret is not { } rect)
        {
            SDL_StopTextInput(_window);
            return;
        }

        SDL_Rect area = _events.ToWindow(rect);
        SDL_SetTextInputArea(_window, &area, 0);
        if (!SDL_TextInputActive(_window)) SDL_StartTextInput(_window);
    }

    /// <summary>Has the player's system point at the window, until the player looks.</summary>
    public void AskAttention() => SDL_FlashWindow(_window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);

    /// <summary>Brings the window to the front.</summary>
    public void ComeForward()
    {
        if (SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) SDL_RestoreWindow(_window);
        SDL_RaiseWindow(_window);
    }

    public bool OpenLink(Uri address) => SDL_OpenURL(address.AbsoluteUri);

    public ReadOnlySpan<PlatformEvent> BeginFrame()
    {
        ReadOnlySpan<PlatformEvent> events = _events.Read(hasWaylandEnded: _waylandEnd is { HasCome: true });
        // A story that waits in a minimised window would otherwise keep a laptop awake all night.
        if (StaysAwake && _events.IsInSight) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
        return events;
    }

    public void Present(bool atOnce = false)
    {
        bool waits = VerticalSync && !atOnce;
        if (_waitsForDisplay != waits) SDL_GL_SetSwapInterval(waits ? 1 : 0);
        _waitsForDisplay = waits;
        // A start that fails, as a second one does, shows no window for a moment; others begin with a picture.
        if (_waitsToBeSeen)
        {
            SDL_ShowWindow(_window);
            // Some systems only now know how wide the frame is.
            MoveInside();
        }

        _waitsToBeSeen = false;
        if (_waylandEnd is not { HasCome: true }) SDL_GL_SwapWindow(_window);
        // Some drivers don't wait for the display: then the processor would work for frames that aren't seen.
        if (waits) WaitUntil(_presented + 0.9 / RefreshRate);
        _presented = Now;
    }

    public void WaitUntil(double moment, bool roughly = false)
    {
        double left = moment - Now;
        if (!(left > 0)) return;
        if (roughly) SDL_DelayNS((ulong)(left * 1e9));
        else SDL_DelayPrecise((ulong)(left * 1e9));
    }

    public void Dispose()
    {
        Graphics?.Dispose();
        if (_context is not null) SDL_GL_DestroyContext(_context);
        if (_window is not null) SDL_DestroyWindow(_window);
        Graphics = null;
        _context = null;
        _window = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        _waylandEnd?.Dispose();
        _waylandEnd = null;
    }

    /// <summary>Takes the machine's own display, or else the driver that needs none.</summary>
    private static void StartVideo(bool hidden)
    {
        // Only Linux has that driver; elsewhere a hidden window stays out of the way as well.
        bool withoutDisplay = hidden && OperatingSystem.IsLinux();
        // Outside of a desktop's session, only looking for Wayland writes an error to the terminal. What the user asks for still counts.
        string session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") + Environment.GetEnvironmentVariable("WAYLAND_DISPLAY");
        if (OperatingSystem.IsLinux() && session == "") SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,kmsdrm"u8);
        if (!withoutDisplay && SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) return;
        SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "offscreen"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw new PlatformException(NeedsGraphics(SDL_GetError()));
    }

    private static SDL_Window* OpenWindow(WindowSettings settings)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);

        SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        float scale = SDL_GetDisplayContentScale(SDL_GetPrimaryDisplay()) is > 0 and var found ? found : 1;
        SDL_Window* window = SDL_CreateWindow(settings.Title, (int)(settings.Width * scale), (int)(settings.Height * scale), flags);
        return window is not null ? window : throw new PlatformException(NeedsGraphics(SDL_GetError()));
    }

    private void SetIcon(string file)
    {
        SDL_Surface* picture = SDL_LoadPNG(file);
        SDL_SetWindowIcon(_window, picture);
        SDL_DestroySurface(picture);
    }

    /// <summary>Gives the window the size and the place where all of it can be seen.</summary>
    private void MoveInside()
    {
        int width, height;
        if (HasFixedSize || FindRoom() is not { } room || !SDL_GetWindowSize(_window, &width, &height)) return;
        SDL_Rect place = Fit(width, height, room);
        SDL_SetWindowSize(_window, place.w, place.h);
        // A window that fills the room stands in its frame's place by now. Asked to put the frame there, openbox sees nothing to move, and leaves
        // the title bar above the display: the window has to go elsewhere first.
        if ((place.x, place.y) == (room.x, room.y) && !SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_HIDDEN))
        {
            SDL_SetWindowPosition(_window, place.x, place.y + 1);
            SDL_SyncWindow(_window);
        }

        SDL_SetWindowPosition(_window, place.x, place.y);
    }

    /// <summary>The part of the display that is left for the window within its frame, beside the taskbar and its like.</summary>
    private SDL_Rect? FindRoom()
    {
        SDL_Rect room;
        if (IsUnseen || !SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(_window), &room)) return null;
        int top, left, bottom, right;
        SDL_GetWindowBordersSize(_window, &top, &left, &bottom, &right);
        return new SDL_Rect { x = room.x + left, y = room.y + top, w = room.w - left - right, h = room.h - top - bottom };
    }

    /// <summary>A window of this size in the middle of the room, or a smaller one of the same shape.</summary>
    internal static SDL_Rect Fit(float width, float height, SDL_Rect room)
    {
        float share = MathF.Min(1, MathF.Min(room.w / width, room.h / height));
        (int w, int h) = ((int)(width * share), (int)(height * share));
        return new SDL_Rect { x = room.x + (room.w - w) / 2, y = room.y + (room.h - h) / 2, w = w, h = h };
    }

    private static string NeedsGraphics(string? reason) =>
        "No picture can be drawn on this machine: OpenGL 3.3 is needed.\n"
        + (OperatingSystem.IsLinux() ? "On Debian it is in the packages libegl1, libopengl0 and libgl1-mesa-dri.\n" : "") + reason;
}

public sealed class WindowSettings
{
    public required string Title { get; init; }

    /// <summary>Size in units of the window system, so that it looks alike on displays of any density.</summary>
    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    /// <summary>A PNG picture, for the window and the taskbar.</summary>
    public string? Icon { get; init; }

    /// <summary>Draws without showing anything, even where there is a display.</summary>
    public bool Hidden { get; init; }
}
