using System;
using System.Globalization;

namespace CV.Core;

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

    public string Format(string? format_) => Value.ToString(format_, CultureInfo.InvariantCulture);
}
