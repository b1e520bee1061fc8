using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage.Platform;

/// <summary>Turns SDL's events into the platform's, and its window units, counted from the top, into pixels counted from the bottom.</summary>
internal sealed unsafe class SdlEvents
{
    private readonly SDL_Window* _window;
    private readonly List<PlatformEvent> _events = [];
    private float _pixels = 1;
    private bool _paused, _occluded;

    public SdlEvents(SDL_Window* window)
    {
        _window = window;
        Measure();
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Whether anything of the window may be seen. Wayland tells this, but not whether the window is minimised.</summary>
    public bool IsInSight => !_paused && !_occluded;

    /// <param name="hasWaylandEnded">SDL isn't asked then: it could wait for ever. Nothing is left to do but to quit.</param>
    public ReadOnlySpan<PlatformEvent> Read(bool hasWaylandEnded)
    {
        _events.Clear();
        SDL_Event happened;
        if (hasWaylandEnded) Add(PlatformEventKind.Quit);
        else while (SDL_PollEvent(&happened)) Translate(in happened);
        return CollectionsMarshal.AsSpan(_events);
    }

    public SDL_Rect ToWindow(Rect pixels) => new()
    {
        x = (int)(pixels.X / _pixels),
        y = (int)((Height - pixels.Y - pixels.Height) / _pixels),
        w = (int)MathF.Ceiling(pixels.Width / _pixels),
        h = (int)MathF.Ceiling(pixels.Height / _pixels),
    };

    private void Translate(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_TERMINATING:
                Add(PlatformEventKind.Quit);
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                Add(PlatformEventKind.LowMemory);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Add(PlatformEventKind.FocusGained);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Add(PlatformEventKind.FocusLost);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                Measure();
                Add(PlatformEventKind.Resized);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_OCCLUDED:
                _occluded = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                _occluded = false;
                Add(PlatformEventKind.Uncovered);
                break;
            // A minimised window comes back restored or maximised, not always as it was before.
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                Pause(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                Pause(false);
                break;
            // A link that was opened elsewhere comes as a dropped file that belongs to no window.
            case SDL_EventType.SDL_EVENT_DROP_FILE when happened.drop.windowID == 0:
                _events.Add(new PlatformEvent(PlatformEventKind.LinkOpened, Text: happened.drop.GetData()));
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                AddPointer(PlatformEventKind.PointerMoved, 0, happened.motion.x, happened.motion.y);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                Add(PlatformEventKind.PointerLeft);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                AddPointer(happened.button.down ? PlatformEventKind.ButtonDown : PlatformEventKind.ButtonUp,
                    ButtonNumber(happened.button.Button), happened.button.x, happened.button.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                _events.Add(new PlatformEvent(PlatformEventKind.Wheel, 0, happened.wheel.x, happened.wheel.y));
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                _events.Add(new PlatformEvent(happened.key.down ? PlatformEventKind.KeyDown : PlatformEventKind.KeyUp,
                    (long)happened.key.key, happened.key.repeat ? 1 : 0));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                _events.Add(new PlatformEvent(PlatformEventKind.TextEntered, Text: happened.text.GetText()));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                _events.Add(new PlatformEvent(PlatformEventKind.TextDrafted, 0,
                    Math.Max(happened.edit.start, 0), Math.Max(happened.edit.length, 0), happened.edit.GetText()));
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                AddFinger(PlatformEventKind.FingerDown, in happened.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                AddFinger(PlatformEventKind.FingerMoved, in happened.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                AddFinger(PlatformEventKind.FingerUp, in happened.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                AddFinger(PlatformEventKind.FingerCancelled, in happened.tfinger);
                break;
        }
    }

    private void Add(PlatformEventKind kind) => _events.Add(new PlatformEvent(kind));

    private void AddPointer(PlatformEventKind kind, long id, float x, float y) =>
        _events.Add(new PlatformEvent(kind, id, x * _pixels, FromTop(y * _pixels)));

    /// <summary>Fingers are measured in shares of the window.</summary>
    private void AddFinger(PlatformEventKind kind, in SDL_TouchFingerEvent finger) =>
        _events.Add(new PlatformEvent(kind, (long)finger.fingerID, finger.x * Width, FromTop(finger.y * Height)));

    /// <summary>A pointer pushed against the upper edge still counts as inside.</summary>
    private float FromTop(float y) => y == 0 ? MathF.BitDecrement(Height) : Height - y;

    private void Pause(bool paused)
    {
        if (_paused == paused) return;
        _paused = paused;
        Add(paused ? PlatformEventKind.Paused : PlatformEventKind.Resumed);
    }

    public void Measure()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(_window, &width, &height);
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        _pixels = SDL_GetWindowPixelDensity(_window) is > 0 and var density ? density : 1;
    }

    private static long ButtonNumber(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => 0,
        SDLButton.SDL_BUTTON_RIGHT => 1,
        SDLButton.SDL_BUTTON_MIDDLE => 2,
        _ => (long)button - 1,
    };
}
