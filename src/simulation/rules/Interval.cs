using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A timer that runs the effects of its definition at each tick. Its value is the time until the next one.</summary>
public class Interval(IScriptInspectable context, ITimeProvider? timeProvider)
    : Bindable<TimeSpan>, ISerializableValue, IScoped, IScriptInspectable
{
    private static readonly ScriptMembers<Interval> _members = new ScriptMembers<Interval>(CommonMembers)
        .Value("enabled", interval => interval.Enabled)
        .Value("frequency", interval => interval.Frequency)
        .Value("proto", interval => interval.ProtoValue)
        .Value("scope", interval => interval.Scope)
        .Value<object?>("skip_if", _ => null);

    private readonly IDelayedInvokeScheduler? _scheduler =
        context.ScriptGetOrDefault<IDelayedInvokeScheduler>("delayed_invoke_scheduler");
    private string? _scope;

    /// <summary>When the next tick is due, by the timer's own clock.</summary>
    private DateTime? _nextInvoke;

    private InvokableKey _invokeKey;

    /// <summary>The time between two ticks. Without one, or with none at all, there are no ticks.</summary>
    public IBindable<TimeSpan>? Frequency;

    public IBindable<bool>? Enabled;

    public string? Scope
    {
        get => _scope;
        set
        {
            _scope = value;
            if (Frequency is IScoped frequency) frequency.Scope = value;
            if (Enabled is IScoped enabled) enabled.Scope = value;
        }
    }

    private bool IsEnabled => Enabled?.Get() == true;

    public override TimeSpan Get() =>
        timeProvider is not null && _nextInvoke > timeProvider.Now ? _nextInvoke.Value - timeProvider.Now : TimeSpan.Zero;

    public bool GetPayload(out object? payload, bool withMeta)
    {
        var parts = new Dictionary<string, object?> { ["invokeKey"] = _invokeKey };
        if (Frequency is ISerializableValue frequency && frequency.GetPayload(out object? part, withMeta)) parts["frequency"] = part;
        if (Enabled is ISerializableValue enabled && enabled.GetPayload(out part, withMeta)) parts["enabled"] = part;
        payload = parts;
        return true;
    }

    public void SetPayload(object? payload)
    {
        if (payload is not Dictionary<string, object?> parts) return;
        // A timer that runs keeps its key: the saved one may be that of another timer.
        if (!_invokeKey.Valid) _invokeKey = parts.GetValueOrDefault("invokeKey") as InvokableKey? ?? default;
        if (parts.TryGetValue("frequency", out object? frequency)) (Frequency as ISerializableValue)?.SetPayload(frequency);
        if (parts.TryGetValue("enabled", out object? enabled)) (Enabled as ISerializableValue)?.SetPayload(enabled);
    }

    public void PostDeserialize() => RegisterAndSchedule();

    /// <summary>Starts the timer. A tick that was already scheduled when everything was saved still comes.</summary>
    public void RegisterAndSchedule()
    {
        if (timeProvider is null || _scheduler is null || !context.OwnerIsAlive()) return;
        if (!_invokeKey.Valid) _invokeKey = _scheduler.GenerateInvokableKey();
        _scheduler.RegisterInvokable(_invokeKey, _ => OnInvoke());
        (timeProvider as ScaledTimeProvider)?.OnChange.Add(PlanAnew);
        Frequency?.OnChange?.Add(ScheduleChanged);
        Enabled?.OnChange?.Add(ScheduleChanged);
        if (IsEnabled && !_scheduler.AnyInvokesScheduled(_invokeKey)) ScheduleNextInvoke();
    }

    public void ScheduleNextInvoke()
    {
        if (_nextInvoke is not null || timeProvider is null || _scheduler is null) return;
        if (Frequency?.Get() is not { } frequency || frequency <= TimeSpan.Zero) return;
        _nextInvoke = timeProvider.Now + frequency;
        Plan();
    }

    public override void Retire()
    {
        base.Retire();
        if (_scheduler is null || !_invokeKey.Valid) return;
        Frequency?.OnChange?.Remove(ScheduleChanged);
        Enabled?.OnChange?.Remove(ScheduleChanged);
        _scheduler.CancelAllInvokes(_invokeKey);
        _scheduler.RegisterInvokable(_invokeKey, null);
    }

    /// <summary>The time until the next tick counts from now on.</summary>
    public void ScheduleChanged()
    {
        if (_scheduler is null) return;
        _nextInvoke = null;
        _scheduler.CancelAllInvokes(_invokeKey);
        if (IsEnabled) ScheduleNextInvoke();
    }

    /// <summary>Finds the timer's own members, then the names that its effects see.</summary>
    public bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || context.ScriptTryGet(key, out result);

    /// <summary>
    /// Asks for a call at the time of the next tick. The scheduler goes by its own clock, beside which the timer's may be slow, fast or stopped.
    /// </summary>
    private void Plan()
    {
        double rate = timeProvider is ScaledTimeProvider clock ? (double)clock.GlobalRate : 1;
        if (rate <= 0) return;
        DateTime now = (_scheduler as ITimeProvider ?? timeProvider)!.Now;
        double ticks = Math.Ceiling((_nextInvoke!.Value - timeProvider!.Now).Ticks / rate);
        // Never at once: the call would come from within this one.
        _scheduler!.ScheduleInvoke(now.AddTicks((long)Math.Clamp(ticks, 1, (DateTime.MaxValue - now).Ticks)), _invokeKey, null);
    }

    /// <summary>The clock has another rate now.</summary>
    private void PlanAnew()
    {
        if (_nextInvoke is null) return;
        _scheduler!.CancelAllInvokes(_invokeKey);
        Plan();
    }

    private void OnInvoke()
    {
        if (!context.OwnerIsAlive())
        {
            _nextInvoke = null;
            _scheduler!.UnregisterInvokable(_invokeKey);
        }
        else if (_nextInvoke > timeProvider!.Now)
        {
            Plan();
        }
        else
        {
            _nextInvoke = null;
            if (IsEnabled) Tick();
        }
    }

    private void Tick()
    {
        try
        {
            (ProtoValue as ProtoInterval)?.OnTick?.Execute(context);
            OnChange.Invoke();
        }
        finally
        {
            // A tick that fails doesn't stop the timer.
            ScheduleNextInvoke();
        }
    }
}
