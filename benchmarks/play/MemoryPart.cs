using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Linq;
using System.Threading;
using Microsoft.Diagnostics.Runtime;
using Silk.NET.OpenGL;
using Stage;

namespace Lyrra.Benchmarks.Play;

/// <summary>One season after the other, for an hour of the program's clock. Between two of them the player is in the catalog: there all is counted.</summary>
internal static class MemoryPart
{
    private const string HeapMark = "heap";

    /// <summary>
    /// The runtime lets go of buffers and threads that have rested for half a minute, by a clock that can't be driven. The whole hour takes no
    /// longer: without a rest before both moments, all that it has ever used would count.
    /// </summary>
    private static readonly TimeSpan _rest = TimeSpan.FromSeconds(31);

    /// <summary>The moments, in seconds, with their names.</summary>
    public static readonly (double Moment, string Name)[] Moments = [(600, "early"), (3600, "late")];

    public static void Play(Report report)
    {
        using var played = new PlayedWindow(step: 0.1) { FramesPerPicture = 100 };
        using var reader = new StoryReader("marrowfen", 1, () => played.Program, stepsPerBreak: 0);
        foreach ((double moment, string name) in Moments)
        {
            do
            {
                reader.PlaySeason("Start again", "Details", "Play");
                reader.Read.Clear();
            }
            while (played.Program.Device.Now < moment);

            // Objects that are dropped in one frame are deleted in a later one.
            for (int i = 0; i < 3; i++)
            {
                played.Program.Engine.Run(played.FramesPerPicture);
                Collect();
            }

            Thread.Sleep(_rest);
            Collect();

            // Whoever reads the heap brings pages of libraries into this process: before both moments are counted, or neither.
            Console.WriteLine(HeapMark);
            Console.ReadLine();
            GL gl = played.Window.Graphics!;
            report.Add($"{name} managed", GC.GetTotalMemory(forceFullCollection: true) / 1e6);
            using (Process process = Process.GetCurrentProcess()) report.Add($"{name} process", process.WorkingSet64 / 1e6);
            report.Add($"{name} textures", Count(gl.IsTexture));
            report.Add($"{name} buffers", Count(gl.IsBuffer));
        }

        static void Collect()
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        // OpenGL gives the lowest numbers that are free.
        static int Count(Func<uint, bool> isAlive) => Enumerable.Range(1, 100_000).Count(id => isAlive((uint)id));
    }

    /// <summary>Runs the part, and finds out which types take more and more memory.</summary>
    /// <returns>Its numbers, and the types with their growth in bytes.</returns>
    public static (Dictionary<string, double> Numbers, List<(string Type, long Growth)> Types) Read()
    {
        List<Dictionary<string, long>> heaps = [];
        Dictionary<string, double> numbers = Report.Read("memory", other: (process, line) =>
        {
            if (line != HeapMark) return;
            heaps.Add(ReadHeap(process.Id));
            process.StandardInput.WriteLine();
        });
        return (numbers, [.. heaps[1].Select(one => (one.Key, one.Value - heaps[0].GetValueOrDefault(one.Key))).OrderByDescending(static one => one.Item2)]);
    }

    /// <summary>The bytes of all objects, by their types.</summary>
    private static Dictionary<string, long> ReadHeap(int process)
    {
        var types = new Dictionary<string, long>();
        try
        {
            // The process waits for its input: it needn't be suspended.
            using DataTarget target = DataTarget.AttachToProcess(process, suspend: false);
            using ClrRuntime runtime = target.ClrVersions[0].CreateRuntime();
            var owners = new Dictionary<ulong, string?>();
            foreach (ClrObject one in runtime.Heap.EnumerateObjects())
            {
                foreach (ClrObject held in one.EnumerateReferences()) owners.TryAdd(held.Address, one.Type?.Name);
            }

            foreach (ClrObject one in runtime.Heap.EnumerateObjects())
            {
                if (one.Type is not { IsFree: false, Name: { } name } type) continue;
                // An array alone tells nothing.
                if (type.IsArray && owners.GetValueOrDefault(one.Address) is { } owner) name += $" of {owner}";
                types[name] = types.GetValueOrDefault(name) + (long)one.Size;
            }
        }
        catch (Exception error) when (error is ClrDiagnosticsException or PlatformNotSupportedException or InvalidOperationException)
        {
            Console.Error.WriteLine($"The heap can't be read here: {error.Message}");
        }

        return types;
    }
}
