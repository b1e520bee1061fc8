using System;
using System.Globalization;

namespace CV.Core;

public static class TimeUtils
{
    public static readonly DateTime UnixEpoch = DateTime.UnixEpoch;

    /// <summary>Takes the date as UTC, whatever its kind.</summary>
    public static long ToMillisecondsSinceUnixEpoch(DateTime time) => (time - UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public static DateTime FromMillisecondsSinceUnixEpoch(long milliseconds) =>
        UnixEpoch.AddTicks(checked(milliseconds * TimeSpan.TicksPerMillisecond));

    /// <summary>The nearest whole number of milliseconds, as scripts count time. Halves go away from zero.</summary>
    public static TimeSpan FromMilliseconds(double milliseconds) =>
        new(checked((long)Math.Round(milliseconds, MidpointRounding.AwayFromZero) * TimeSpan.TicksPerMillisecond));
}

public static class TimeUtilsExtensions
{
    public const long TicksPerSecond = TimeSpan.TicksPerSecond;

    /// <summary>Takes the number as seconds.</summary>
    public static TimeSpan ToTimeSpan(this FixedPointNumber fpn) => new(fpn.MultiplyToLong(TicksPerSecond));

    /// <summary>Gives seconds.</summary>
    public static FixedPointNumber ToFixedPointNumber(this TimeSpan span) => FixedPointNumber.Divide(span.Ticks, TicksPerSecond);

    /// <summary>Whole days since the first day of the year 1.</summary>
    public static int AbsoluteDay(this DateTime date) => (int)(date.Ticks / TimeSpan.TicksPerDay);
}

public static class TimeSpanToStringExtension
{
    public static string ToStringSeconds(this TimeSpan span) =>
        string.Format(CultureInfo.InvariantCulture, "{0:0.000}s", span.TotalSeconds);
}
