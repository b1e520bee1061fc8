using Stage.Device;

namespace Stage.Bridge;

/// <summary>Memory in bytes. The program takes from the machine what it needs, so that none of what it has is free.</summary>
internal sealed class Runtime
{
    private static readonly Runtime _runtime = new();

    public static Runtime GetRuntime() => _runtime;

    public long TotalMemory() => Machine.MemoryUsed;

    public long FreeMemory() => 0;

    public long MaxMemory() => Machine.MemorySize;
}

internal static class SystemClock
{
    /// <summary>Milliseconds since the machine started.</summary>
    public static long ElapsedRealtime() => (long)Machine.Uptime.TotalMilliseconds;
}
