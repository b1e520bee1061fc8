using Stage.Device;

namespace Stage.Bridge;

internal static class SystemClock
{
    /// <summary>Milliseconds since the machine started.</summary>
    public static long ElapsedRealtime() => (long)Machine.Uptime.TotalMilliseconds;
}
