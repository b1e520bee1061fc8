using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace Lyrra.Benchmarks.Play;

/// <summary>
/// What a player feels, as one table: <c>dotnet run -c Release --project benchmarks -- play</c>. The program plays the stories that ship with it,
/// for a new player. Each figure stands beside one to compare it with, from the same run. These are figures to read: calm machines give better ones.
/// </summary>
internal static class PlayCommand
{
    /// <summary>Times of a start differ by some ms each time: the middle one counts.</summary>
    private const int Starts = 5;

    /// <summary>
    /// The clock's, for what is done behind loading screens. Much faster, and the program would give up on what takes long.
    /// </summary>
    private const double FastRate = 10;

    private static readonly Dictionary<string, Action<Report, double>> _parts = new()
    {
        ["quad"] = static (report, _) => StartParts.ShowQuad(report),
        ["program"] = static (report, _) => StartParts.ShowProgram(report),
        ["enter"] = static (report, rate) => StartParts.Enter(report, rate),
        ["trace"] = static (report, rate) => StartParts.Enter(report, rate, isTraced: true),
        ["frames"] = static (report, _) => FrameParts.Play(report),
        ["pages"] = static (report, _) => FrameParts.Open(report),
        ["rest"] = static (report, _) => RestPart.Play(report),
        ["line"] = static (report, number) => LinePart.Play(report, (int)number),
        ["memory"] = static (report, _) => MemoryPart.Play(report),
    };

    /// <param name="arguments">
    /// None for the whole table; "start", "frames", "lines", "rest" or "memory" for its rows alone; "trace" for all frames until an episode is ready.
    /// The command starts itself for each part, with its name, the moment, and a number.
    /// </param>
    public static int Run(string[] arguments)
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (arguments is [var part, var begun, var argument])
        {
            _parts[part](new Report(long.Parse(begun)), double.Parse(argument));
            return 0;
        }

        if (arguments is ["trace"])
        {
            foreach ((string name, double time) in Report.Read("trace", FastRate, static (_, line) => Console.WriteLine(line))) Console.WriteLine($"{name}: {time:0.00} s");
            return 0;
        }

        Console.WriteLine($"Drawn by {StartParts.FindRenderer()}, on {Environment.ProcessorCount} cores:\n");
        Console.WriteLine("| | measured | beside it | which is |");
        Console.WriteLine("|---|---|---|---|");
        foreach ((string name, Action compare) in (ReadOnlySpan<(string, Action)>)[("start", CompareStarts), ("frames", CompareFrames), ("lines", CompareLines), ("rest", CompareRest), ("memory", CompareMemory)])
        {
            if (arguments.Length == 0 || arguments.Contains(name)) compare();
        }

        return 0;
    }

    private static void CompareStarts()
    {
        double quad = Median(() => Report.Read("quad")["picture"]), picture = Median(() => Report.Read("program")["picture"]);
        Write("start to the first picture", $"{picture:0.00} s", $"{quad:0.00} s", "the barest program: a window, OpenGL and one quad");

        Dictionary<string, double> usual = Report.Read("enter", 1);
        Dictionary<string, double>[] fast = [Report.Read("enter", FastRate), Report.Read("enter", FastRate), Report.Read("enter", FastRate)];
        Write("start, until the catalog is ready", $"{Work("catalog"):0.00} s", $"{quad:0.00} s", "the same");
        Write("Play pressed, until the episode is ready", $"{Work("first entry"):0.00} s", $"{Work("second entry"):0.00} s", "the second time");

        // Two rates tell what goes by the clock, such as fades and the least time of a loading screen, from what is work.
        double Work(string name)
        {
            double time = fast.Select(one => one[name]).Order().ElementAt(fast.Length / 2);
            return time - (usual[name] - time) / (FastRate - 1);
        }
    }

    private static void CompareFrames()
    {
        Dictionary<string, double> frames = Report.Read("frames"), pages = Report.Read("pages");
        foreach (string which in (string[])["median", "worst 1%", "worst"])
            Write($"frames of an episode: {which}", $"{frames[$"episode {which}"]:0.0} ms", $"{frames[$"bare {which}"]:0.0} ms", "a frame that only clears the picture and shows it");
        Write("the same up to its drawing: worst 1%", $"{frames["undrawn worst 1%"]:0.0} ms", $"{1000 / 60.0:0.0} ms", "a frame of the display");
        foreach (string page in pages.Keys.Where(static name => name.EndsWith(": first")).Select(static name => name[..^7]))
            Write($"opening {page}: longest frame", $"{pages[$"{page}: first"]:0.0} ms", $"{pages[$"{page}: second"]:0.0} ms", "the second time");
    }

    private static void CompareLines()
    {
        for (int i = 0; i < LinePart.Windows.Length; i++)
        {
            Dictionary<string, double> times = Report.Read("line", i, cores: LinePart.Cores);
            (string story, string size, _) = LinePart.Windows[i];
            Write($"processor time of a picture on {LinePart.Cores} cores, {size}: a line of {story} waits", $"{times["usual"]:0} ms", $"{times["whole"]:0} ms", "all of it drawn anew, with all pixels");
        }
    }

    private static void CompareRest()
    {
        Dictionary<string, double> shares = Report.Read("rest");
        foreach (string page in shares.Keys.Where(static name => name != RestPart.Line))
            Write($"processor time while {page} stands still", $"{shares[page]:0.0}%", $"{shares[RestPart.Line]:0.0}%", $"of one core, while {RestPart.Line}");
    }

    private static void CompareMemory()
    {
        (Dictionary<string, double> numbers, List<(string Type, long Growth)> types) = MemoryPart.Read();
        foreach ((string what, string unit) in (ReadOnlySpan<(string, string)>)[("managed", " MB"), ("process", " MB"), ("textures", ""), ("buffers", "")])
        {
            (double early, double late) = (numbers[$"early {what}"], numbers[$"late {what}"]);
            // Textures and buffers belong to objects, too.
            string grown = what != "process" && late > early * 1.02 ? $"; grown: {string.Join(", ", types.Take(3).Select(static one => $"{one.Type} (+{one.Growth / 1000} KB)"))}" : "";
            Write($"after an hour of play: {what}", $"{late:0.#}{unit}", $"{early:0.#}{unit}", $"after ten minutes{grown}");
        }
    }

    private static double Median(Func<double> measure) => Enumerable.Range(0, Starts).Select(_ => measure()).Order().ElementAt(Starts / 2);

    private static void Write(string figure, string measured, string beside, string what) => Console.WriteLine($"| {figure} | {measured} | {beside} | {what} |");
}
