using System;
using System.Collections.Generic;
using System.Linq;
using Silk.NET.OpenGL;
using Stage;

namespace Lyrra.Benchmarks.Play;

/// <summary>How long frames take.</summary>
internal static class FrameParts
{
    /// <summary>Of so many frames one is drawn, while nothing is measured.</summary>
    private const int Unseen = 50;

    private const int Frames = 3000, BareFrames = 500;

    /// <summary>In seconds: busy machines draw fewer frames.</summary>
    private const double Longest = 45;

    /// <summary>Each of these is opened by one click, after those that lead there.</summary>
    private static readonly (string? Page, string[] Click)[] _way =
    [
        ("the page of a story", ["Details"]), (null, ["Back"]),
        ("the settings", ["Settings"]), ("the languages", ["Language"]), (null, ["close"]), (null, ["close"]),
        (null, ["Resume", "Play"]),
        ("the menu of a story", ["Menu"]), ("its settings", ["Settings"]), (null, ["close"]), (null, ["Back to the catalog"]),
    ];

    /// <summary>Of an episode that is played, and of a program that only clears its picture and shows it.</summary>
    public static void Play(Report report)
    {
        List<double> frames = [], undrawn = [], bare = [];
        using var played = new PlayedWindow { FramesPerPicture = Unseen };
        double beforeDrawing = 0;
        bool isReady = false;
        // A step of its own among those that draw would have all of each picture drawn.
        played.Program.Engine.Steps.Add(FrameSlot.Sound, int.MaxValue, () => beforeDrawing = played.Elapsed);
        played.FrameEnded += () =>
        {
            if (isReady && !played.Program.Display!.IsResting)
            {
                frames.Add(played.Elapsed);
                undrawn.Add(beforeDrawing);
            }

            isReady |= PlayedWindow.IsEpisodeReady;
            // Much is prepared for drawing behind the loading screen.
            if (PlayedWindow.IsEpisodeLoading) played.FramesPerPicture = 1;
        };
        using var reader = new StoryReader("marrowfen", 1, () => played.Program, stepsPerBreak: 0);
        reader.Play(() => frames.Count >= Frames || frames.Sum() > Longest * 1000, "Play");
        GL gl = played.Window.Graphics!;
        for (int i = 0; i < BareFrames; i++)
        {
            report.Begin();
            gl.Clear(ClearBufferMask.ColorBufferBit);
            PlayedWindow.Show(played.Window);
            bare.Add(report.Elapsed * 1000);
        }

        foreach ((string name, List<double> times) in (ReadOnlySpan<(string, List<double>)>)[("episode", frames), ("undrawn", undrawn), ("bare", bare)])
        {
            times.Sort();
            report.Add($"{name} median", times[times.Count / 2]);
            report.Add($"{name} worst 1%", times[times.Count * 99 / 100]);
            report.Add($"{name} worst", times[^1]);
        }
    }

    /// <summary>The longest frame while a page opens, for the first time and once more.</summary>
    public static void Open(Report report)
    {
        double longest = 0;
        using var played = new PlayedWindow { FramesPerPicture = Unseen };
        played.FrameEnded += () => longest = double.Max(longest, played.Elapsed);
        played.Until(static () => PlayedWindow.IsCatalogReady);
        foreach (string turn in (string[])["first", "second"])
        {
            foreach ((string? page, string[] click) in _way)
            {
                played.Click(click);
                if (page is null) continue;
                (longest, played.FramesPerPicture) = (0, 1);
                played.Program.Engine.Run(frames: 60);
                played.FramesPerPicture = Unseen;
                report.Add($"{page}: {turn}", longest);
            }
        }
    }
}
