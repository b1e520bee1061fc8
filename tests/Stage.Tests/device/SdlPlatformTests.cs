using System;
using System.IO.Pipes;
using System.Linq;
using System.Threading;
using SDL;
using Stage.Platform;
using Xunit;

namespace Stage.Tests;

[Collection("Engine")]
public class SdlPlatformTests
{
    private static int _lastClick;

    /// <summary>The window is 1280 x 720 pixels; SDL counts from its upper edge.</summary>
    [Fact]
    public void What_happens_at_the_window_is_reported_in_order() => WindowHost.Run(window =>
    {
        window.BeginFrame();
        Push(SDL_EventType.SDL_EVENT_MOUSE_MOTION, (ref SDL_Event e) => (e.motion.x, e.motion.y) = (100, 20));
        Push(SDL_EventType.SDL_EVENT_MOUSE_MOTION, (ref SDL_Event e) => (e.motion.x, e.motion.y) = (0, 0));
        Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, (ref SDL_Event e) =>
            (e.button.button, e.button.down, e.button.x, e.button.y) = (3, true, 5, 700));
        Push(SDL_EventType.SDL_EVENT_MOUSE_WHEEL, (ref SDL_Event e) => e.wheel.y = -2);
        Push(SDL_EventType.SDL_EVENT_KEY_DOWN, (ref SDL_Event e) => (e.key.key, e.key.down, e.key.repeat) = (SDL_Keycode.SDLK_ESCAPE, true, true));
        Push(SDL_EventType.SDL_EVENT_FINGER_CANCELED, (ref SDL_Event e) =>
            (e.tfinger.fingerID, e.tfinger.x, e.tfinger.y) = ((SDL_FingerID)7, 0.5f, 0.25f));
        Push(SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED, (ref SDL_Event _) => { });
        Push(SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED, (ref SDL_Event _) => { });
        Push(SDL_EventType.SDL_EVENT_WINDOW_RESTORED, (ref SDL_Event _) => { });
        Push(SDL_EventType.SDL_EVENT_QUIT, (ref SDL_Event _) => { });

        PlatformEvent[] expected =
        [
            new(PlatformEventKind.PointerMoved, 0, 100, 700),
            new(PlatformEventKind.PointerMoved, 0, 0, MathF.BitDecrement(720)),
            new(PlatformEventKind.ButtonDown, 1, 5, 20),
            new(PlatformEventKind.Wheel, 0, 0, -2),
            new(PlatformEventKind.KeyDown, 27, 1),
            new(PlatformEventKind.FingerCancelled, 7, 640, 540),
            new(PlatformEventKind.Paused),
            new(PlatformEventKind.Resumed),
            new(PlatformEventKind.Quit),
        ];
        Assert.Equal(expected, window.BeginFrame().ToArray());
    });

    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED, SDL_EventType.SDL_EVENT_WINDOW_RESTORED)]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_OCCLUDED, SDL_EventType.SDL_EVENT_WINDOW_EXPOSED)]
    public void The_display_may_go_dark_while_the_window_is_out_of_sight(SDL_EventType goes, SDL_EventType comes) => WindowHost.Run(window =>
    {
        window.StaysAwake = true;
        Assert.False(MayGoDark());
        Push(goes, (ref SDL_Event _) => { });
        Assert.True(MayGoDark());
        Push(comes, (ref SDL_Event _) => { });
        Assert.False(MayGoDark());
        window.StaysAwake = false;
        Assert.True(MayGoDark());

        bool MayGoDark()
        {
            window.BeginFrame();
            return SDL3.SDL_ScreenSaverEnabled();
        }
    });

    /// <summary>It would stay for ever. One that has closed its window has other things to do.</summary>
    [Fact]
    public void Only_a_program_whose_window_stays_open_outlasts_its_session()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no Wayland.");
        using AnonymousPipeServerStream session = new(PipeDirection.In), window = new(PipeDirection.In), closed = new(PipeDirection.In);
        closed.DisposeLocalCopyOfClientHandle();
        Assert.False(Outlasts(closed));
        session.DisposeLocalCopyOfClientHandle();
        Assert.Equal((true, false), (Outlasts(window), Outlasts(closed)));

        bool Outlasts(AnonymousPipeServerStream shown) => WaylandEnd.Outlasts(FileOf(session), FileOf(shown), milliseconds: 1);
        static int FileOf(AnonymousPipeServerStream pipe) => (int)pipe.SafePipeHandle.DangerousGetHandle();
    }

    /// <summary>A simulated phone is turned by several settings, one after the other in a frame.</summary>
    [Fact]
    public void A_window_that_is_resized_has_its_new_size_at_once() => WindowHost.Run(window =>
    {
        (int Width, int Height) before = (window.Width, window.Height);
        Assert.True(window.TryResize((400, 600)));
        (int Width, int Height) now = (window.Width, window.Height);
        window.TryResize(before);
        Assert.True(now.Width < now.Height, $"{now}");
        Assert.Equal(before, (window.Width, window.Height));
        window.BeginFrame();
    });

    /// <summary>The room lies at 10, 40: below a title bar, within a frame.</summary>
    [Theory]
    [InlineData(1920, 1080, 1900, 980, 89, 40, 1742, 980)]
    [InlineData(1280, 720, 1346, 680, 79, 40, 1208, 680)]
    [InlineData(1280, 720, 1000, 900, 10, 209, 1000, 562)]
    [InlineData(1280, 720, 1900, 980, 320, 170, 1280, 720)]
    public void A_window_fits_the_display_with_its_frame(int width, int height, int roomWidth, int roomHeight, int x, int y, int w, int h)
    {
        SDL_Rect place = SdlPlatform.Fit(width, height, new SDL_Rect { x = 10, y = 40, w = roomWidth, h = roomHeight });
        Assert.Equal((x, y, w, h), (place.x, place.y, place.w, place.h));
    }

    /// <param name="reported">Presses and releases, within one millisecond: P and R of the mouse, p and r of the pointer that it moves.</param>
    [Theory]
    [InlineData("PpRr", true, "PR")]
    [InlineData("PRpr", true, "PR")]
    [InlineData("PRPRprpr", true, "PRPR")]
    [InlineData("pr", true, "pr")]
    [InlineData("PpRr", false, "PpRr")]
    public void A_click_counts_once(string reported, bool hasFocus, string heard)
    {
        var time = (nuint)Interlocked.Increment(ref _lastClick);
        Assert.Equal(heard, string.Concat(reported.Where(it => !X11Clicks.IsRepeated(Report(it, 1), hasFocus))));
        // Turning the wheel: SDL takes each notch once by itself.
        Assert.Equal(4, "PpRr".Count(it => !X11Clicks.IsRepeated(Report(it, 4), hasFocus)));

        X11Clicks.DeviceEvent Report(char what, int button) => new()
        {
            Kind = char.ToLower(what) == 'p' ? 4 : 5, Device = char.IsUpper(what) ? 9 : 2, Source = 9, Button = button, Time = time,
        };
    }

    private delegate void Fill(ref SDL_Event happened);

    private static unsafe void Push(SDL_EventType type, Fill fill)
    {
        var happened = new SDL_Event { type = (uint)type };
        fill(ref happened);
        SDL3.SDL_PushEvent(&happened);
    }
}
