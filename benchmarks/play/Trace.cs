using System;
using System.IO;
using System.Text;
using Stage;

namespace Lyrra.Benchmarks.Play;

/// <summary>Prints what the log says and how long each frame took, beside the milliseconds since the report's beginning: the way to whatever takes long.</summary>
internal sealed class Trace(Report report) : TextWriter
{
    public override Encoding Encoding => Encoding.UTF8;

    public void Follow(PlayedWindow played)
    {
        Log.Output = this;
        played.FrameEnded += time => WriteLine($"---- frame {Time.Frame}: {time:0.0} ms");
    }

    public override void Write(char value)
    {
    }

    public override void WriteLine(string? value) => Console.WriteLine($"{report.Elapsed * 1000,7:0}  {value}");
}
