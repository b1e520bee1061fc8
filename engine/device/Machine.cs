using System;
using System.Globalization;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;
using Stage.Drawing;
using Stage.Platform;

namespace Stage.Device;

/// <summary>The machine that the program runs on.</summary>
public static class Machine
{
    /// <summary>How new the phone system is that the program stands in for.</summary>
    internal const int ApiLevel = 34;

    private static readonly string _model =
        SystemFacts.Find("/sys/devices/virtual/dmi/id/product_name", @"BIOS\SystemProductName", "hw.model") ?? "Computer";

    private static readonly string? _frequency =
        SystemFacts.Find("/proc/cpuinfo:cpu MHz", @"CentralProcessor\0\~MHz", null);

    public static string Model => Screen.Simulated?.Model ?? _model;

    /// <summary>Callers look for the API level behind the first dash.</summary>
    public static string OperatingSystem { get; } =
        RuntimeInformation.OSDescription.Replace('-', ' ')
        + $" / API-{ApiLevel} ({RuntimeInformation.OSArchitecture.ToString().ToLowerInvariant()})";

    /// <summary>Made by chance and kept with the program's files: it tells installations apart, and nothing about their user.</summary>
    public static string Id => Engine.State.MachineId ??= ReadId();

    public static string ProcessorType { get; } =
        SystemFacts.Find("/proc/cpuinfo:model name", @"CentralProcessor\0\ProcessorNameString", "machdep.cpu.brand_string")
        ?? RuntimeInformation.ProcessArchitecture.ToString();

    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>In megahertz; 0 where the system doesn't tell.</summary>
    public static int ProcessorFrequency => double.TryParse(_frequency, CultureInfo.InvariantCulture, out double found) ? (int)found : 0;

    /// <summary>How long the machine has been on, the time asleep included.</summary>
    public static TimeSpan Uptime => TimeSpan.FromSeconds(Engine.Current.Platform.Uptime);

    /// <summary>The memory that programs may use, in bytes.</summary>
    public static long MemorySize => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes;

    /// <summary>The memory that this program uses, in bytes.</summary>
    public static long MemoryUsed => Environment.WorkingSet;

    /// <summary>The device that draws the pictures; null where nothing is drawn.</summary>
    public static GraphicsDevice? Graphics => Engine.Current.Drawn.Drawing?.Device;

    public static Battery Battery => Engine.Current.Platform.Battery;

    private static string ReadId()
    {
        string path = Path.Combine(Application.PersistentFolder, "device-id");
        string id = Guid.NewGuid().ToString("N");
        try
        {
            if (Files.Read(path) is { Length: > 0 } stored) return Encoding.ASCII.GetString(stored);
            Files.Write(path, Encoding.ASCII.GetBytes(id));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The id of this installation holds for this run alone: {error.Message}");
        }

        return id;
    }
}
