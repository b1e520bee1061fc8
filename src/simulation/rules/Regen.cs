using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A number that grows (or shrinks) by itself: by a rate, by steps at an interval, or by a step at certain times of day. Nothing ticks:
/// what the number is at a moment is computed when it is read, and one command in the simulation ends the growth when its time comes.
/// </summary>
public partial class Regen : Clamped<FixedPointNumber>
{
    private static readonly ScriptMembers<Regen> _members = new ScriptMembers<Regen>(CommonMembers)
        .Function("at", regen => regen.At)
        .Value("continuous", regen => regen.Continuous)
        .Value("final_value", regen => regen.FinalValue)
        .Function("in", regen => regen.In)
        .Value("interval", regen => regen.Interval)
        .Value("max", regen => regen.Max)
        .Value("min", regen => regen.Min)
        .Function("next", regen => regen.Next)
        .Value("per", regen => regen.Per)
        .Settable("percent", regen => regen.Percent, (regen, percent) => regen.Percent = percent, regen => regen.Scope)
        .Value("rate", regen => regen.Rate)
        .Value("regen_max", regen => regen.RegenMax)
        .Value("remaining", regen => regen.Remaining)
        .Value("set_time", regen => regen.SetTime)
        .Value("step", regen => regen.Step)
        .Settable("times", regen => regen.Times, (regen, times) => regen.Times = times, regen => regen.Scope)
        .Function("until", regen => regen.Until)
        .Value("value", regen => regen.Value);

    private static readonly string[] _parameterNames = ["regenMax", "rate", "per", "step", "interval"];

    private readonly ITimeProvider _time;
    private readonly ISimCommandQueue _commands;
    private IGettable<FixedPointNumber>? _regenMax;
    private IBindable<FixedPointNumber>? _rate;
    private IBindable<TimeSpan>? _per;
    private IBindable<FixedPointNumber>? _step;
    private IBindable<TimeSpan>? _interval;
    private TimeSpan[]? _times;
    private readonly IScriptInspectable? _context;
    private object?[]? _kept;

    /// <param name="context">Tells whose number it is. One whose owner is gone stays as it is.</param>
    public Regen(ITimeProvider? timeProvider_, ISimCommandQueue? simCommandQueue_, IScriptInspectable? context = null) : base(null, null)
    {
        ArgumentNullException.ThrowIfNull(timeProvider_);
        ArgumentNullException.ThrowIfNull(simCommandQueue_);
        (_time, _commands, _context) = (timeProvider_, simCommandQueue_, context);
        SetTime = Now;
        _isRetired = !context.OwnerIsAlive();
    }

    /// <summary>The ways to grow. The number has the one that was set last.</summary>
    private enum Way
    {
        Rate,
        Interval,
        Times,
    }

    /// <summary>How far the number grows; its upper bound, if nothing else was set.</summary>
    public IGettable<FixedPointNumber>? RegenMax
    {
        get => _regenMax ?? Max;
        set
        {
            Follow(ref _regenMax, value);
            OnBoundsChange();
        }
    }

    /// <summary>The gain in the time that <see cref="Per"/> gives.</summary>
    public IBindable<FixedPointNumber>? Rate { get => _rate; set => Replace(ref _rate, value, Way.Rate); }

    public IBindable<TimeSpan>? Per { get => _per; set => Replace(ref _per, value, Way.Rate); }

    /// <summary>The gain at each <see cref="Interval"/> or at each of the <see cref="Times"/>.</summary>
    public IBindable<FixedPointNumber>? Step { get => _step; set => Replace(ref _step, value); }

    public IBindable<TimeSpan>? Interval { get => _interval; set => Replace(ref _interval, value, Way.Interval); }

    /// <summary>Times of day, in their order.</summary>
    public TimeSpan[]? Times
    {
        get => _times;
        set
        {
            if (_times == value) return;
            Choose(Way.Times);
            TimeSpan[] times =
            [
                .. (value ?? []).Where(time => time >= TimeSpan.Zero).Select(time => new TimeSpan(time.Ticks % TimeSpan.TicksPerDay))
                    .Distinct().Order(),
            ];
            _times = times.Length > 0 ? times : null;
            OnRegenChange();
        }
    }

    public override FixedPointNumber Value => At(Now);

    /// <summary>The way from the lower bound to <see cref="RegenMax"/>.</summary>
    public override FixedPointNumber? Percent
    {
        get => Bounds.PercentOf(Value, Min, RegenMax);
        set
        {
            if (Min is null || RegenMax is null || value is null) return;
            SetValue(ScriptConvert.Convert<FixedPointNumber>(ScriptFunctions.Lerp(Min.Get(), RegenMax.Get(), value)), true);
        }
    }

    public override string? Scope
    {
        get => base.Scope;
        set
        {
            base.Scope = value;
            foreach (object? part in Parameters)
            {
                if (part is IScoped scoped) scoped.Scope = value;
            }
        }
    }

    protected internal override bool HasMoreToSave =>
        base.HasMoreToSave || _command is not null || Array.Exists(Parameters, HasPayload);

    private object?[] Parameters => [_regenMax, _rate, _per, _step, _interval];

    public override bool GetPayload(out object? result, bool withMeta)
    {
        var parts = new Dictionary<string, object?>();
        if (base.GetPayload(out object? basePayload, withMeta)) parts["base"] = basePayload;
        parts["setTime"] = SetTime.Ticks;
        foreach ((string name, object? part) in _parameterNames.Zip(Parameters))
        {
            if (part is ISerializableValue saved && saved.GetPayload(out object? payload, withMeta)) parts[name] = payload;
        }
        if (_command is not null)
        {
            parts["command"] = _command;
            parts["endTime"] = _endTime;
        }
        result = parts;
        return true;
    }

    public override void SetPayload(object? saved)
    {
        if (saved is not Dictionary<string, object?> parts) return;
        // Each of them starts the growth anew, so they come before the time from which it counts.
        foreach ((string name, object? part) in _parameterNames.Zip(Parameters))
        {
            if (parts.TryGetValue(name, out object? payload)) (part as ISerializableValue)?.SetPayload(payload);
        }
        if (parts.TryGetValue("base", out object? basePayload)) base.SetPayload(basePayload);
        if (parts.TryGetValue("setTime", out object? time))
        {
            DateTime setTime = time as DateTime? ?? new DateTime(ScriptConvert.ConvertOrDefault(time, Now.Ticks));
            SetTime = setTime < Now ? setTime : Now;
        }
        Resume(parts.GetValueOrDefault("command") as Command, parts.GetValueOrDefault("endTime") as DateTime? ?? default);
    }

    public override bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);

    private void Replace<T>(ref IBindable<T>? part, IBindable<T>? newPart, Way? way = null)
    {
        if (part == newPart) return;
        if (way is not null) Choose(way.Value);
        Listen(ref part, newPart);
        OnRegenChange();
    }

    private void Choose(Way way)
    {
        if (way != Way.Rate) Listen(ref _rate, null);
        if (way != Way.Interval) Listen(ref _interval, null);
        if (way != Way.Times) _times = null;
    }

    private void Listen<T>(ref IBindable<T>? part, IBindable<T>? newPart)
    {
        part?.OnChange?.Remove(OnRegenChange);
        part = newPart;
        part?.OnChange?.Add(OnRegenChange);
    }
}
