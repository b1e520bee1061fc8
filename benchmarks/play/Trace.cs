using System;
using System.Diagnostics;
using System.IO;
using System.Text;
using Stage;

namespace Lyrra.Benchmarks.Play;

/// <summary>Prints what the log says and how long each frame took, beside the milliseconds since the report's beginning: the way to whatever takes long.</summary>
internal sealed class Trace(Report report) : TextWriter
{
    public override Encoding Encoding => Encoding.UTF8;

    /// <summary>Each frame of the engine, with its time and whether it was drawn.</summary>
    public static void Follow(Engine engine)
    {
        long begun = Stopwatch.GetTimestamp();
        bool isDrawn = false;
        engine.Steps.Add(FrameSlot.Draw, int.MinValue, () => isDrawn = true);
        engine.Steps.Add(FrameSlot.Input, int.MinValue, () =>
        {
            Log.Output!.WriteLine($"---- {(isDrawn ? "drawn " : "")}frame {Time.Frame - 1}: {Stopwatch.GetElapsedTime(begun).TotalMilliseconds:0.0} ms");
            (begun, isDrawn) = (Stopwatch.GetTimestamp(), false);
        });
    }

    public override void Write(char value)
    {
    }

    public override void WriteLine(string? value) => Console.WriteLine($"{report.Elapsed * 1000,7:0}  {value}");
}
