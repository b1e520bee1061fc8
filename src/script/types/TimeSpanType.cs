/*
 * Teaches the script engine to work with TimeSpan: Register hands over the inspector, the
 * conversion from numbers, the operators and one function. In sums, differences and comparisons a
 * bare number passes through Seconds, while in products and quotients it is a plain factor or
 * divisor. Scripts meet these rules only once Register has run. TimeSpanInspector then serves the
 * members that scripts read from a span.
 */
using System;
using System.Globalization;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

/// <summary>Spans of time in scripts. A number beside one counts seconds.</summary>
internal static class TimeSpanType
{
    public static void Register()
    {
        ScriptInspectors.Register<TimeSpan>(static span => new TimeSpanInspector(span));
        ScriptConvert.Register<Number, TimeSpan>(FromNumber);
        ScriptMath.Add.Define<TimeSpan, TimeSpan>(static (a, b) => a + b);
        ScriptMath.Add.DefineByNumber<TimeSpan, double>(static (span, number) => span + Seconds(number), symmetric: true);
        ScriptMath.Sub.Define<TimeSpan, TimeSpan>(static (a, b) => a - b);
        ScriptMath.Sub.DefineByNumber<TimeSpan, double>(static (span, number) => span - Seconds(number));
        // Subtraction isn't symmetric, so a number on the left needs its own rule: 10 minus a span
        // of 4 seconds gives 6 seconds.
        ScriptMath.Sub.Register<Number, TimeSpan>(static (number, span) => Seconds(ScriptConvert.Convert<double>(number)) - (TimeSpan)span!);
        ScriptMath.Mul.DefineByNumber<TimeSpan, double>(
            static (span, number) => TimeUtils.FromMilliseconds(span.TotalMilliseconds * number), symmetric: true);
        ScriptMath.Div.DefineByNumber<TimeSpan, double>(
            static (span, number) => TimeUtils.FromMilliseconds(span.TotalMilliseconds / Divisor(number)));
        // The units cancel out, so the result is a plain number: 90 seconds by 60 seconds gives
        // 1.5.
        ScriptMath.Div.Define<TimeSpan, TimeSpan>(static (a, b) => a.TotalSeconds / Divisor(b.TotalSeconds));
        ScriptMath.Compare.DefineByNumber<TimeSpan, double>(static (span, number) => span.CompareTo(Seconds(number)), symmetric: true);
        ScriptFunctions.Register("timespan_from_ticks", ScriptFunctions.TimeSpanFromTicks);
    }

    private static bool FromNumber(object? value, Type type, out object? result)
    {
        object? number = value.ToScriptNumber();
        // The last case unboxes, so it takes a boxed long and nothing else; a fixed-point number
        // has to be handled before it.
        result = number is null ? null
            : number is FixedPointNumber seconds ? seconds.ToTimeSpan()
            : TimeSpan.FromSeconds((long)number);
        return number is not null;
    }

    private static TimeSpan Seconds(double number) => TimeUtils.FromMilliseconds(number * 1000);

    /// <summary>
    /// Dividing doubles by zero would quietly give infinity or NaN, so zero becomes an exception
    /// here.
    /// </summary>
    private static double Divisor(double number) => number != 0 ? number : throw new DivideByZeroException();
}

/// <summary>The parts of a span of time, and the whole of it in each unit.</summary>
public sealed class TimeSpanInspector(TimeSpan span) : Inspector<TimeSpan>(span)
{
    /// <summary>
    /// From days to milliseconds each name gives what the larger units leave over, the total ones
    /// the whole span: 90 minutes has hours 1, minutes 30 and total_hours 1.5.
    /// </summary>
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
    public string Format(string? format) => new DateTime(Value.Ticks).ToString(format, CultureInfo.InvariantCulture);
}

public static partial class ScriptFunctions
{
    /// <summary>
    /// A span, even one behind gettables, comes back as it is; anything else must convert to a
    /// long. 10,000,000 ticks make one second.
    /// </summary>
    public static TimeSpan TimeSpanFromTicks(object? ticks) =>
        ticks.UnwrapGettable() is TimeSpan span ? span : new TimeSpan(ScriptConvert.Convert<long>(ticks));
}
