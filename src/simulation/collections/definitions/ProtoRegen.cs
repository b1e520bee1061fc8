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

    public static new readonly StoredMembers<ProtoRegen> Stored = new(ProtoValue.Stored)
    {
        Typed["Cached"],
        Typed["DynamicDependencies"],
        Typed["Exp"],
        { "IntervalAttrib", "@interval", proto => ref proto.IntervalAttrib },
        { "IntervalChild", "interval_child", proto => ref proto.IntervalChild },
        Typed["MaxAttrib"],
        Typed["MaxChild"],
        Typed["MinAttrib"],
        Typed["MinChild"],
        { "PerAttrib", "@per", proto => ref proto.PerAttrib },
        { "PerChild", "per_child", proto => ref proto.PerChild },
        { "RateAttrib", "@rate", proto => ref proto.RateAttrib },
        { "RateChild", "rate_child", proto => ref proto.RateChild },
        { "RegenMaxAttrib", "@regen_max", proto => ref proto.RegenMaxAttrib },
        { "RegenMaxChild", "regen_max_child", proto => ref proto.RegenMaxChild },
        { "StepAttrib", "@step", proto => ref proto.StepAttrib },
        { "StepChild", "step_child", proto => ref proto.StepChild },
        { "TimesAttrib", "@times", proto => ref proto.TimesAttrib },
        Typed["Value"],
    };

    private static StoredMembers Typed => ProtoValue<FixedPointNumber, VarValue<FixedPointNumber>>.Stored;

    public override bool Lazy => false;

    protected override StoredMembers Members => Stored;
}
