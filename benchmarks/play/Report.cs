using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Globalization;

namespace Lyrra.Benchmarks.Play;

/// <summary>Numbers that a part of the measurements, which has a process of its own, tells the command by their names.</summary>
/// <param name="begun">By the system's clock, which all processes share.</param>
internal sealed class Report(long begun)
{
    private const string Mark = "= ";

    /// <summary>In seconds since the start of the process, or since <see cref="Begin"/>.</summary>
    public double Elapsed => Stopwatch.GetElapsedTime(begun).TotalSeconds;

    public void Begin() => begun = Stopwatch.GetTimestamp();

    public void AddTime(string name) => Add(name, Elapsed);

    public void Add(string name, double number) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Mark}{number} {name}"));

    /// <summary>Runs a part, from its cold start to its end.</summary>
    /// <param name="other">Gets all else that the part says, and answers it.</param>
    /// <param name="cores">How many the part believes to have; null for those of the machine.</param>
    public static Dictionary<string, double> Read(string part, double argument = 0, Action<Process, string>? other = null, int? cores = null)
    {
        string[] arguments = ["play", part, $"{Stopwatch.GetTimestamp()}", argument.ToString(CultureInfo.InvariantCulture)];
        var start = new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardInput = true, RedirectStandardOutput = true };
        // The runtime's name for it, and that of the driver which draws with the processor.
        if (cores is not null) start.Environment["DOTNET_PROCESSOR_COUNT"] = start.Environment["LP_NUM_THREADS"] = $"{cores}";

        using Process process = Process.Start(start)!;
        var numbers = new Dictionary<string, double>();
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(Mark, StringComparison.Ordinal) && line[Mark.Length..].Split(' ', 2) is [var number, var name])
                numbers[name] = double.Parse(number, CultureInfo.InvariantCulture);
            else other?.Invoke(process, line);
        }

        process.WaitForExit();
        return process.ExitCode == 0 ? numbers : throw new InvalidOperationException($"\"{part}\" has ended with {process.ExitCode}.");
    }
}
