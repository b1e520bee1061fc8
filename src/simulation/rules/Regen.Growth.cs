using System;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

// From the moment when it was set, the number goes to its final value, which it reaches when the command runs.
public partial class Regen
{
    private Pace _pace;
    private Command? _command;
    private bool _isRetired;
    private DateTime _endTime;

    /// <summary>The moment from which the growth counts.</summary>
    public DateTime SetTime { get; private set; }

    /// <summary>The number without regard to whole steps.</summary>
    public FixedPointNumber Continuous => GetContinuous(Now);

    public FixedPointNumber Accumulated => GetAccumulated(Now);

    /// <summary>The number at which the growth ends; the present one, if it doesn't grow.</summary>
    public FixedPointNumber FinalValue =>
        Bounds.Clamp((Math.Sign(Gain.Raw) switch { > 0 => RegenMax, < 0 => Min, _ => null })?.Get() ?? base.Value, Min, Max);

    /// <summary>How long the number still grows.</summary>
    public TimeSpan Remaining => _command is null ? TimeSpan.Zero : _endTime - Now;

    private DateTime Now => _time.Now;

    private FixedPointNumber Gain => (_rate ?? (_interval is null && _times is null ? null : _step))?.Get() ?? default;

    public FixedPointNumber At(DateTime time)
    {
        long gained = GetAccumulated(time).Raw, step = _pace.Step.Raw;
        if (step == 0) return GetContinuous(time);
        long part = gained % step;
        if (part != 0 && part < 0 != step < 0) part += step;
        return base.Value + FixedPointNumber.CreateRaw(gained - part);
    }

    public FixedPointNumber In(TimeSpan time) => At(Now + time);

    public FixedPointNumber GetContinuous(DateTime time) => base.Value + GetAccumulated(time);

    public FixedPointNumber GetAccumulated(DateTime time)
    {
        if (_command is null || _pace.IsByTimes) return default;
        FixedPointNumber whole = _command.FinalValue - base.Value;
        Int128 elapsed = Math.Max(Math.Min(time.Ticks, _endTime.Ticks) - SetTime.Ticks, 0), all = (_endTime - SetTime).Ticks;
        if (all <= 0) return whole;
        if (_pace.Step.Raw == 0 || _pace.Interval <= TimeSpan.Zero) return FixedPointNumber.CreateRaw((long)(whole.Raw * elapsed / all));
        return Limit(elapsed / _pace.Interval.Ticks * _pace.Step.Raw, whole);
    }

    /// <summary>The time until the next step, or until there is one more. Null when the number doesn't grow.</summary>
    public TimeSpan? Next() => _command is null ? null : Until(Value + (_step?.Get() ?? FixedPointNumber.One));

    /// <summary>The time until the number is this. Null when it never is.</summary>
    public TimeSpan? Until(FixedPointNumber value)
    {
        if (Min is not null && value < Min.Get() || Max is not null && value > Max.Get()) return null;
        FixedPointNumber missing = value - Continuous, gain = Gain;
        if (gain.Raw == 0) return null;
        try
        {
            if (_rate is not null) return _per is null ? null : TimeByRate(missing, gain);
            FixedPointNumber steps = FixedPointNumber.Ceil(missing / gain);
            if (_times is not null) return steps.Raw > 0 ? TimeOfStep(steps.ToLong()) - Now : null;
            long interval = _interval!.Get().Ticks;
            if (interval <= 0) return null;
            return TimeUtils.FromMilliseconds(
                (steps.ToDouble() * interval - (Now - SetTime).Ticks % interval) / TimeSpan.TicksPerMillisecond);
        }
        catch (Exception error) when (error is OverflowException or ArgumentOutOfRangeException)
        {
            return TimeSpan.MaxValue;
        }
    }

    /// <summary>Has the number grow from now on if there is a way to go.</summary>
    public void ConditionallyStart()
    {
        if (_isRetired) return;
        _pace = new Pace(_step?.Get() ?? default, _interval?.Get() ?? default, _times is not null);
        FixedPointNumber final = FinalValue;
        if (EndOfGrowth(final) is not { } end)
        {
            Cancel();
        }
        else if (end > Now)
        {
            Start(end, final);
        }
        else
        {
            // The growth has ended, or made steps, while the number wasn't there to follow: it catches up.
            Cancel();
            long passed = _times is null ? 0 : TimesUntil(Now) - TimesUntil(SetTime);
            SetTime = Now;
            base.SetValue(_times is null ? final : base.Value + Limit((Int128)passed * _pace.Step.Raw, final - base.Value), true);
            if (_times is not null && _command is null) ConditionallyStart();
        }
    }

    public void Start(DateTime endTime, FixedPointNumber finalValue)
    {
        if (_command is null) _command = new Command();
        else _commands.Withdraw(_command);
        (_command.Regen, _command.FinalValue, _endTime) = (new WeakRef<Regen>(this), finalValue, endTime);
        _commands.QueueCommand(_command, endTime);
    }

    public void Cancel()
    {
        if (_command is not null) _commands.Withdraw(_command);
        _command = null;
    }

    public override void Retire()
    {
        base.Retire();
        _isRetired = true;
        Cancel();
    }

    /// <summary>Called when the time of the command has come.</summary>
    public void Complete(Command? command_)
    {
        ArgumentNullException.ThrowIfNull(command_);
        if (_endTime != Now) throw new ArgumentException("_endTime != _timeProvider.Now");
        if (command_ != _command) return;
        // A handler of the change may start the next growth.
        (_command, _endTime) = (null, default);
        if (!_context.OwnerIsAlive()) return;
        base.SetValue(_pace.IsByTimes ? base.Value + _pace.Step : command_.FinalValue, true);
        if (!_pace.IsByTimes || _command is not null) return;
        SetTime = Now;
        ConditionallyStart();
    }

    /// <summary>Goes on from what was reached so far, in the way that is set now.</summary>
    public void OnRegenChange()
    {
        FixedPointNumber reached = Value;
        if (reached != base.Value)
        {
            SetValue(reached, true);
            return;
        }
        SetTime = Now;
        ConditionallyStart();
    }

    /// <summary>Always starts the growth anew, and tells of it without the previous value.</summary>
    protected override void SetValue(FixedPointNumber value, bool onChange)
    {
        // The constructor of the base class comes by before there is a clock.
        base.SetValue(value, onChange && _time is null);
        if (_time is null) return;
        SetTime = Now;
        ConditionallyStart();
        OnChange.Invoke();
    }

    /// <summary>Takes up a growth that was saved, along with the command that the simulation has of it.</summary>
    private void Resume(Command? command, DateTime endTime)
    {
        Cancel();
        // The payload may come straight from another number, which still needs its command.
        if (command is null || command.Regen?.Target is not null || !_commands.IsQueued(command))
        {
            ConditionallyStart();
            return;
        }
        _pace = new Pace(_step?.Get() ?? default, _interval?.Get() ?? default, _times is not null);
        (_command, _endTime, command.Regen) = (command, endTime, new WeakRef<Regen>(this));
        if (command.FinalValue.Raw == 0) command.FinalValue = FinalValue;
    }

    /// <summary>When the number is final, or the time of the next step. Null when it doesn't grow.</summary>
    private DateTime? EndOfGrowth(FixedPointNumber final)
    {
        FixedPointNumber missing = final - base.Value, gain = Gain;
        if (missing.Raw == 0 || missing.Raw < 0 != gain.Raw < 0) return null;
        try
        {
            if (_times is not null) return TimeOfStep(1);
            TimeSpan? period = _rate is null ? _interval?.Get() : _per?.Get();
            if (period is not { } interval || interval <= TimeSpan.Zero) return null;
            if (_rate is not null) return SetTime + TimeByRate(missing, gain);
            TimeSpan time = (missing / gain * interval.ToFixedPointNumber()).ToTimeSpan();
            return SetTime + (time > interval ? time : interval);
        }
        catch (Exception error) when (error is OverflowException or ArgumentOutOfRangeException)
        {
            return DateTime.MaxValue;
        }
    }

    private TimeSpan TimeByRate(FixedPointNumber missing, FixedPointNumber rate) =>
        (missing * (FixedPointNumber)_per!.Get().TotalSeconds / rate).ToTimeSpan();

    /// <summary>The first step is at the first of the times after the number was set.</summary>
    private DateTime TimeOfStep(long step)
    {
        long time = TimesUntil(SetTime) + step - 1;
        return new DateTime(0).AddDays(time / _times!.Length) + _times[time % _times.Length];
    }

    /// <summary>How many of the times there were since the beginning of the calendar.</summary>
    private long TimesUntil(DateTime moment) =>
        (long)moment.AbsoluteDay() * _times!.Length + _times.Count(time => time <= moment.TimeOfDay);

    private static FixedPointNumber Limit(Int128 gained, FixedPointNumber whole) =>
        FixedPointNumber.CreateRaw((long)(whole.Raw < 0 ? Int128.Max(whole.Raw, gained) : Int128.Min(whole.Raw, gained)));

    /// <summary>The steps as they were when the growth began. They may have changed since, and what was gained stays.</summary>
    private readonly record struct Pace(FixedPointNumber Step, TimeSpan Interval, bool IsByTimes);

    /// <summary>Ends the growth of a number at its time.</summary>
    public class Command : SimCommand
    {
        public FixedPointNumber FinalValue;

        public static new readonly StoredMembers<Command> Stored = new(SimCommand.Stored)
        {
            { "FinalValue", command => ref command.FinalValue },
        };

        /// <summary>Not saved: the number finds its command again.</summary>
        public WeakRef<Regen>? Regen { get; internal set; }

        protected override StoredMembers Members => Stored;

        public override void OnProcess(ISimCommandQueue queue)
        {
            base.OnProcess(queue);
            Regen?.Target?.Complete(this);
        }
    }
}
