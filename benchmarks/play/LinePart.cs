using System;
using System.Threading.Tasks;
using Stage;
using Stage.Drawing;

namespace Lyrra.Benchmarks.Play;

/// <summary>What a picture costs a small machine, in milliseconds of its processor, while a line of a story waits for a click.</summary>
internal static class LinePart
{
    /// <summary>How many the program believes to have, wherever it is measured.</summary>
    public const int Cores = 2;

    /// <summary>In seconds. Both ways to draw take turns, so that a busy machine slows down both.</summary>
    private const float Settling = 8, Turn = 2;

    private const int Turns = 5;

    public static readonly (string Story, string Size, string Chapter)[] Windows =
    [
        ("A Light for the Road", "1280x720", "lantern"),
        ("A Light for the Road", "1920x1080", "lantern"),
        ("The Marrowfen Weather Office", "1920x1080", "marrowfen"),
    ];

    /// <summary>Measures pictures as the program draws them, and whole ones with all pixels.</summary>
    public static void Play(Report report, int window)
    {
        Log.Output = null;
        (_, string size, string chapter) = Windows[window];
        PlayedProgram.Run(1, async played =>
        {
            // The first line comes after the title.
            await played.Click("next");
            await Frame.Seconds(Settling);
            Display display = Engine.Current.Drawn.Display!;
            float mostPixels = display.MostScenePixels;
            int pictures = 0;
            Engine.Current.Steps.Add(FrameSlot.End, 0, () => pictures += display.IsResting && !display.DrawsEachFrame ? 0 : 1);
            (double usual, double whole) = (0, 0);
            for (int turn = 0; turn < Turns; turn++)
            {
                usual += await Measure();
                (display.DrawsEachFrame, display.MostScenePixels) = (true, float.PositiveInfinity);
                whole += await Measure();
                (display.DrawsEachFrame, display.MostScenePixels) = (false, mostPixels);
            }

            report.Add("usual", usual / Turns);
            report.Add("whole", whole / Turns);

            async Task<double> Measure()
            {
                // The first picture after a change is drawn whole in any case.
                await Frame.Next();
                pictures = 0;
                TimeSpan before = Environment.CpuUsage.TotalTime;
                await Frame.Seconds(Turn);
                return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / pictures;
            }
        }, "--without-hub", chapter, "--size", size);
    }
}
