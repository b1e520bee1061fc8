using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A clock that runs at a rate of its own beside a parent clock. It never jumps: what has passed counts at the rate that it had then.
/// </summary>
public class ScaledTimeProvider : IGettable<DateTime>, ITimeProvider, IBindable, IScriptInspectable
{
    private static readonly ScriptMembers<ScaledTimeProvider> _members = new ScriptMembers<ScaledTimeProvider>()
        .Value("global_rate", clock => clock.GlobalRate)
        .Value("now", clock => clock.Now)
        .Value("on_change", clock => clock.OnChange)
        .Value("rate", clock => clock.Rate)
        .Value("real_time", clock => clock.RealTime);

    private readonly ITimeProvider _time;

    // The last change of the rate: what it was changed to, and when, by both clocks.
    private FixedPointNumber _prevRate;
    private DateTime _rateSetParent;
    private DateTime _rateSetLocal;

    public ScaledTimeProvider(ITimeProvider time) : this(time, FixedPointNumber.One)
    {
    }

    public ScaledTimeProvider(ITimeProvider time_, FixedPointNumber rate)
    {
        ArgumentNullException.ThrowIfNull(time_);
        _time = time_;
        _prevRate = rate;
        _rateSetParent = _rateSetLocal = time_.Now;
        Rate = new ModifiedValue<FixedPointNumber>(rate, "UX");
        OnChange.Add(OnRateSet);
        AddDependency(time_ as ScaledTimeProvider);
        AddDependency(Rate);
    }

    /// <summary>Content changes it by modifiers.</summary>
    public ModifiedValue<FixedPointNumber> Rate { get; }

    /// <summary>The rate beside the clock that all parents go by.</summary>
    public FixedPointNumber GlobalRate => _time is ScaledTimeProvider parent ? parent.GlobalRate * Rate.Get() : Rate.Get();

    public DateTime Now => At(_time.Now);

    public DateTime RealTime => _time.RealTime;

    /// <summary>Raised when the rate changes, or that of a parent.</summary>
    public WeakEvent OnChange { get; set; } = new();

    public DateTime Get() => Now;

    object? IGettable.Get() => Now;

    public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

    private DateTime At(DateTime parent) =>
        _rateSetLocal + TimeUtils.FromMilliseconds((parent - _rateSetParent).TotalMilliseconds * (double)_prevRate);

    private void OnRateSet()
    {
        DateTime now = _time.Now;
        _rateSetLocal = At(now);
        _rateSetParent = now;
        _prevRate = Rate.Get();
    }
}

/// <summary>A clock for what must not slow down or stop with its surroundings.</summary>
public class RealTimeTimeProvider : ITimeProvider
{
    private readonly ITimeProvider _time;

    public RealTimeTimeProvider(ITimeProvider time_)
    {
        ArgumentNullException.ThrowIfNull(time_);
        _time = time_;
    }

    public DateTime Now => _time.RealTime;

    public DateTime RealTime => _time.RealTime;
}
