using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The definition of a number that grows by itself: by a rate, by steps at an interval, or at times of day. The last of these that it has
/// counts.
/// </summary>
public class ProtoRegen : ProtoValue<FixedPointNumber>
{
    public Expression? RateAttrib;
    public Expression? PerAttrib;
    public Expression? StepAttrib;
    public Expression? IntervalAttrib;
    public Expression? TimesAttrib;

    /// <summary>How far the number grows, if not to its upper bound.</summary>
    public Expression? RegenMaxAttrib;

    /// <summary>The definition of the rate; it comes before <see cref="RateAttrib"/>.</summary>
    public ProtoValue? RateChild;

    /// <inheritdoc cref="RateChild"/>
    public ProtoValue? PerChild;

    /// <inheritdoc cref="RateChild"/>
    public ProtoValue? StepChild;

    /// <inheritdoc cref="RateChild"/>
    public ProtoValue? IntervalChild;

    /// <inheritdoc cref="RateChild"/>
    public ProtoValue? RegenMaxChild;

    public static new readonly StoredMembers<ProtoRegen> Stored = new(ProtoValue<FixedPointNumber>.Stored, joinsBase: true)
    {
        { "IntervalAttrib", "@interval", proto => ref proto.IntervalAttrib },
        { "IntervalChild", "interval_child", proto => ref proto.IntervalChild },
        { "PerAttrib", "@per", proto => ref proto.PerAttrib },
        { "PerChild", "per_child", proto => ref proto.PerChild },
        { "RateAttrib", "@rate", proto => ref proto.RateAttrib },
        { "RateChild", "rate_child", proto => ref proto.RateChild },
        { "RegenMaxAttrib", "@regen_max", proto => ref proto.RegenMaxAttrib },
        { "RegenMaxChild", "regen_max_child", proto => ref proto.RegenMaxChild },
        { "StepAttrib", "@step", proto => ref proto.StepAttrib },
        { "StepChild", "step_child", proto => ref proto.StepChild },
        { "TimesAttrib", "@times", proto => ref proto.TimesAttrib },
    };

    public override bool Lazy => false;

    protected override StoredMembers Members => Stored;

    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        ArgumentNullException.ThrowIfNull(dependencyToken_);
        // A simulation is both a clock and a queue of commands.
        var time = context.ScriptGetOrDefault<ITimeProvider>("time_provider");
        var commands = context.ScriptGetOrDefault<ISimCommandQueue>("sim_command_queue") ?? time as ISimCommandQueue;
        var parts = new PartFactory(context, scope, dependencyToken_);
        // The last kind of growth that is set counts, so the order does too.
        var value = new Regen(time, commands, context)
        {
            Scope = scope,
            Min = parts.Make<FixedPointNumber>(MinChild, MinAttrib),
            Max = parts.Make<FixedPointNumber>(MaxChild, MaxAttrib),
            RegenMax = parts.Make<FixedPointNumber>(RegenMaxChild, RegenMaxAttrib),
            Rate = parts.Make<FixedPointNumber>(RateChild, RateAttrib),
            Per = parts.Make<TimeSpan>(PerChild, PerAttrib),
            Step = parts.Make<FixedPointNumber>(StepChild, StepAttrib),
            Interval = parts.Make<TimeSpan>(IntervalChild, IntervalAttrib),
        };
        if (TimesAttrib.EvaluateAsArrayOrNull<TimeSpan>(context) is { } times) value.Times = times;
        value.Init(this, context);
        if (Value is not null)
        {
            dependencyToken_.OnInvoke(() =>
            {
                value.Value = Value.Evaluate<FixedPointNumber>(WithName(context, value));
                SetupSkipIf<FixedPointNumber>(context, value, Value);
            });
        }
        return value;
    }
}
