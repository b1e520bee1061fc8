using System;
using System.Globalization;

namespace CV.Core;

/// <summary>The parts of a span of time, and the whole of it in each unit.</summary>
public sealed class TimeSpanInspector(TimeSpan span) : Inspector<TimeSpan>(span)
{
    private static readonly ScriptMembers<TimeSpanInspector> _members = new ScriptMembers<TimeSpanInspector>()
        .Value("days", it => it.Value.Days)
        .Value("hours", it => it.Value.Hours)
        .Value("minutes", it => it.Value.Minutes)
        .Value("seconds", it => it.Value.Seconds)
        .Value("milliseconds", it => it.Value.Milliseconds)
        .Value("ticks", it => it.Value.Ticks)
        .Value("total_days", it => it.Value.TotalDays)
        .Value("total_hours", it => it.Value.TotalHours)
        .Value("total_minutes", it => it.Value.TotalMinutes)
        .Value("total_seconds", it => it.Value.TotalSeconds)
        .Value("total_milliseconds", it => it.Value.TotalMilliseconds)
        .Function("format", it => it.Format);

    protected override ScriptMembers Members => _members;

    /// <summary>Takes a pattern for dates and shows the time of day, so that hours begin anew after 24. A negative span has none.</summary>
    public string Format(string? format_) => new DateTime(Value.Ticks).ToString(format_, CultureInfo.InvariantCulture);
}
