using System;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Lyrra.Desktop;
using SDL;
using Silk.NET.OpenGL;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks.Play;

/// <summary>The parts that are measured from the start of a process on.</summary>
internal static class StartParts
{
    private static Report? _report;

    /// <summary>The least that shows a picture: a window, OpenGL and one quad.</summary>
    public static void ShowQuad(Report report)
    {
        using var window = new SdlPlatform(new WindowSettings { Title = "Quad" });
        new BareQuads(window.Graphics!, 1).Draw(0);
        PlayedWindow.Show(window);
        report.AddTime("picture");
    }

    public static string FindRenderer()
    {
        using var window = new SdlPlatform(new WindowSettings { Title = "Renderer" });
        return window.Graphics!.GetStringS(StringName.Renderer);
    }

    /// <summary>The program itself, until the window shows something.</summary>
    public static unsafe void ShowProgram(Report report)
    {
        Log.Output = null;
        _report = report;
        SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_EVENTS);
        SDL3.SDL_AddEventWatch(&Watch, 0);
        // A trial keeps nothing.
        if (Host.Run(["--frames", "100000"]) != 0) throw new InvalidOperationException("The program doesn't start.");
    }

    /// <summary>The program's pauses on purpose go by faster, its work doesn't.</summary>
    /// <param name="rate">How fast the clock goes.</param>
    /// <param name="isTraced">Prints each frame and each line of the log, too.</param>
    public static void Enter(Report report, double rate, bool isTraced = false)
    {
        (Log.Output, Log.PrintsAll) = (isTraced ? new Trace(report) : null, isTraced);
        PlayedProgram.Run(rate, async played =>
        {
            if (isTraced) Trace.Follow(Engine.Current);
            await Frame.Until(static () => PlayedWindow.IsCatalogReady);
            report.AddTime("catalog");
            foreach (string entry in (string[])["first entry", "second entry"])
            {
                await played.Click("Resume", "Play");
                report.Begin();
                await Frame.Until(static () => PlayedWindow.IsEpisodeReady);
                report.AddTime(entry);
                await played.Click("Menu");
                await played.Click("Back to the catalog");
                await Frame.Until(static () => PlayedWindow.IsCatalogReady);
            }
        });
    }

    /// <summary>The window comes with its first picture, which is shown here, right before the program would.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe SDLBool Watch(nint data, SDL_Event* happened)
    {
        if (happened->Type != SDL_EventType.SDL_EVENT_WINDOW_SHOWN) return true;
        SDL_Window* window = SDL3.SDL_GL_GetCurrentWindow();
        using GL gl = GL.GetApi(name => SDL3.SDL_GL_GetProcAddress(name));
        bool isPicture = IsSomethingSeen(window, gl);
        SDL3.SDL_GL_SwapWindow(window);
        gl.Finish();
        _report!.AddTime("picture");
        // Ends at once: whatever is still under way doesn't matter.
        Environment.Exit(isPicture ? 0 : 1);
        return true;
    }

    /// <summary>Looks for a pixel that isn't black, in a column through the middle and a row.</summary>
    private static unsafe bool IsSomethingSeen(SDL_Window* window, GL gl)
    {
        int width, height;
        SDL3.SDL_GetWindowSizeInPixels(window, &width, &height);
        var pixels = new uint[Math.Max(width, height)];
        return Has(0, height / 2, width, 1) || Has(width / 2, 0, 1, height);

        bool Has(int x, int y, int width, int height)
        {
            fixed (uint* first = pixels) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
            return Array.Exists(pixels, static pixel => (pixel & 0xFFFFFF) != 0);
        }
    }
}
