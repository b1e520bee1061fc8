using System;
using System.Diagnostics;
using System.Threading.Tasks;
using Stage;

namespace Lyrra.Benchmarks.Play;

/// <summary>What the program costs a machine while its player only looks, in percent of one core.</summary>
internal static class RestPart
{
    public const string Line = "a line waits for a click";

    /// <summary>In seconds: what came with a page has ended, and what follows is long enough to be measured.</summary>
    private const float Settling = 8, Measured = 8;

    public static void Play(Report report)
    {
        Log.Output = null;
        PlayedProgram.Run(1, async played =>
        {
            await Frame.Until(static () => PlayedWindow.IsCatalogReady);
            await Measure("the catalog");
            await played.Click("Details");
            await Measure("a story's page");
            await played.Click("Back");
            await played.Click("Settings");
            await Measure("the settings page");
            await played.Click("close");
            await played.Click("Resume", "Play");
            await Frame.Until(static () => PlayedWindow.IsEpisodeReady);
            await Measure(Line);
        });

        async Task Measure(string name)
        {
            await Frame.Seconds(Settling);
            (TimeSpan before, long begun) = (Environment.CpuUsage.TotalTime, Stopwatch.GetTimestamp());
            await Frame.Seconds(Measured);
            report.Add(name, (Environment.CpuUsage.TotalTime - before) / Stopwatch.GetElapsedTime(begun) * 100);
        }
    }
}
