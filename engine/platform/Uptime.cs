using System;
using System.Runtime.InteropServices;

namespace Stage.Platform;

/// <summary>How long the machine has been on. .NET's own counters stand still while some systems sleep.</summary>
internal static partial class Uptime
{
    private const int LinuxBootTime = 7;
    private const int MacMonotonic = 6;

    public static double Seconds =>
        !OperatingSystem.IsWindows() && ReadClock(OperatingSystem.IsMacOS() ? MacMonotonic : LinuxBootTime, out Moment now) == 0
            ? now.Seconds + now.Nanoseconds / 1e9
            : Environment.TickCount64 / 1000.0;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Moment now);

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct Moment
    {
        public readonly nint Seconds;
        public readonly nint Nanoseconds;
    }
}
