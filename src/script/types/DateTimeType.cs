using System;
using System.Globalization;

namespace CV.Core;

/// <summary>Dates in scripts.</summary>
internal static class DateTimeType
{
    public static void Register()
    {
        ScriptInspectors.Register<DateTime>(static date => new DateTimeInspector(date));
        ScriptMath.Add.Define<DateTime, TimeSpan>(static (date, span) => date + span, symmetric: true);
        ScriptMath.Sub.Define<DateTime, DateTime>(static (a, b) => a - b);
        ScriptMath.Sub.Define<DateTime, TimeSpan>(static (date, span) => date - span);
        ScriptFunctions.Register("from_unix_ms", TimeUtils.FromMillisecondsSinceUnixEpoch);
        ScriptFunctions.Register("to_unix_ms", TimeUtils.ToMillisecondsSinceUnixEpoch);
        ScriptFunctions.Register("datetime_from_ticks", ScriptFunctions.DateTimeFromTicks);
    }
}

/// <summary>The parts of a date and its time.</summary>
public sealed class DateTimeInspector(DateTime date) : Inspector<DateTime>(date)
{
    private static readonly ScriptMembers<DateTimeInspector> _members = new ScriptMembers<DateTimeInspector>()
        .Value("year", it => it.Value.Year)
        .Value("month", it => it.Value.Month)
        .Value("day", it => it.Value.Day)
        .Value("hour", it => it.Value.Hour)
        .Value("minute", it => it.Value.Minute)
        .Value("second", it => it.Value.Second)
        .Value("millisecond", it => it.Value.Millisecond)
        .Value("day_of_week", it => it.Value.DayOfWeek)
        .Value("day_of_year", it => it.Value.DayOfYear)
        .Value("ticks", it => it.Value.Ticks)
        .Value("absolute_second", it => it.Value.Ticks / TimeSpan.TicksPerSecond)
        .Value("absolute_day", it => it.Value.AbsoluteDay())
        .Value("date", it => it.Value.Date)
        // The same, although its name says more: content counts on midnight.
        .Value("date_time", it => it.Value.Date)
        .Value("time", it => it.Value.TimeOfDay)
        .Function("add_days", it => it.AddDays)
        .Function("format", it => it.Format);

    protected override ScriptMembers Members => _members;

    public DateTime AddDays(FixedPointNumber numDays) =>
        Value + TimeUtils.FromMilliseconds(numDays.ToDouble() * TimeSpan.FromDays(1).TotalMilliseconds);

    public string Format(string? format) => Value.ToString(format, CultureInfo.InvariantCulture);
}

public static partial class ScriptFunctions
{
    public static DateTime DateTimeFromTicks(object? ticks) =>
        ticks.UnwrapGettable() is DateTime date ? date : new DateTime(ScriptConvert.Convert<long>(ticks));
}
