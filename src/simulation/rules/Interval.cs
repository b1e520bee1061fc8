using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>A timer that runs the effects of its definition at each tick. Its value is the time until the next one.</summary>
public class Interval(IScriptInspectable context_, ITimeProvider? timeProvider_) : Bindable<TimeSpan>, IScoped, IScriptInspectable
{
    private static readonly ScriptMembers<Interval> _members = new ScriptMembers<Interval>(CommonMembers)
        .Value("enabled", interval => interval.Enabled)
        .Value("frequency", interval => interval.Frequency)
        .Value("scope", interval => interval.Scope);

    private readonly ITimeProvider? _timeProvider = timeProvider_;

    /// <summary>The time between two ticks.</summary>
    public IBindable<TimeSpan>? Frequency;

    public IBindable<bool>? Enabled;

    public string? Scope { get; set; }

    public override TimeSpan Get() => TimeSpan.Zero;

    public bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || context_.ScriptTryGet(key_, out result_);
}
