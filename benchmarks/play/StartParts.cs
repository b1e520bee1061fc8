using System;
using System.Threading;
using Lyrra.Desktop;
using Silk.NET.OpenGL;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks.Play;

/// <summary>What is measured from the start of a process on.</summary>
internal static class StartParts
{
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
    public static void ShowProgram(Report report)
    {
        Log.Output = null;
        var watch = new Thread(() =>
        {
            while (Engine.Running is null) Thread.Sleep(0);
            MainThread.Post(() => Watch(Engine.Current, report));
        });
        watch.Start();
        // A trial keeps nothing.
        if (Host.Run(["--frames", "100000"]) != 0) throw new InvalidOperationException("The program doesn't start.");
    }

    /// <summary>What the program waits for on purpose goes by faster, its work doesn't.</summary>
    /// <param name="rate">How fast the clock goes.</param>
    /// <param name="isTraced">Prints each frame and each line of the log, too.</param>
    public static void Enter(Report report, double rate, bool isTraced = false)
    {
        Log.Output = isTraced ? new Trace(report) : null;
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

    /// <summary>Shows the first picture itself, right before the engine would.</summary>
    private static void Watch(Engine engine, Report report) => engine.Steps.Add(FrameSlot.End, int.MaxValue, () =>
    {
        if (!IsSomethingSeen(engine.Platform)) return;
        // Here rather than in the next frame: the program starts its services between the two.
        PlayedWindow.Show((SdlPlatform)engine.Platform);
        report.AddTime("picture");
        // Nothing that is still under way matters.
        Environment.Exit(0);
    });

    /// <summary>Looks for a pixel that isn't black, in a column through the middle and a row.</summary>
    private static unsafe bool IsSomethingSeen(IPlatform platform)
    {
        var pixels = new uint[Math.Max(platform.Width, platform.Height)];
        GL gl = platform.Graphics!;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        return Has(0, platform.Height / 2, platform.Width, 1) || Has(platform.Width / 2, 0, 1, platform.Height);

        bool Has(int x, int y, int width, int height)
        {
            fixed (uint* first = pixels) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
            return Array.Exists(pixels, static pixel => (pixel & 0xFFFFFF) != 0);
        }
    }
}
