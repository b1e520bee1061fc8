using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>A number that grows by a rate, by steps at an interval, or at times of day.</summary>
public class Regen : Clamped<FixedPointNumber>
{
    public Regen(ITimeProvider? timeProvider_, ISimCommandQueue? simCommandQueue_) : base(null, null)
    {
        ArgumentNullException.ThrowIfNull(timeProvider_);
        ArgumentNullException.ThrowIfNull(simCommandQueue_);
    }

    /// <summary>How far the number grows, if not to its upper bound.</summary>
    public IGettable<FixedPointNumber>? RegenMax { get; set; }

    /// <summary>What is gained in the time that <see cref="Per"/> gives.</summary>
    public IBindable<FixedPointNumber>? Rate { get; set; }

    public IBindable<TimeSpan>? Per { get; set; }

    /// <summary>What is gained at each <see cref="Interval"/> or at each of the <see cref="Times"/>.</summary>
    public IBindable<FixedPointNumber>? Step { get; set; }

    public IBindable<TimeSpan>? Interval { get; set; }

    public TimeSpan[]? Times { get; set; }

    /// <summary>How long the number still grows.</summary>
    public TimeSpan Remaining => TimeSpan.Zero;

    protected internal override bool HasMoreToSave =>
        base.HasMoreToSave || Remaining > TimeSpan.Zero
        || Array.Exists<object?>([RegenMax, Rate, Per, Step, Interval], HasPayload);
}
