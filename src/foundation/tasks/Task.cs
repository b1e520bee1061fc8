using System;

namespace CV.Core;

/// <summary>
/// Work that spans frames. A task that ends is reset at once: its reset token fires, its settings are cleared, and it can be started
/// anew. Holders must therefore let go of it then.
/// </summary>
public abstract class Task : ITask, IScriptInspectable
{
    private TaskState _state;

    /// <summary>The task expires after this time. Never, when it isn't positive.</summary>
    public TimeSpan Timeout;

    /// <param name="instigator">Names who made the task; kept by none but debugging subclasses.</param>
    /// <param name="time">The task's own clock, which it keeps when a scheduler starts it with another.</param>
    protected Task(object? instigator, ITimeProvider? time) => Time = time;

    protected ITimeProvider? Time { get; set; }

    protected DateTime StartTime { get; private set; }

    /// <summary>Measures on the clock's real time, not on the scaled one.</summary>
    public bool RealTime { get; set; }

    public CallbackToken ResetToken { get; } = new();

    /// <summary>How many runs have ended, so that a holder can tell whether the task still works for him.</summary>
    public int Runs { get; private set; }

    /// <summary>The things that the task itself waits for.</summary>
    public Awaited Awaits { get; set; }

    /// <summary>The things that the task and all tasks within it wait for at this moment.</summary>
    public virtual Awaited AwaitedNow => _state == TaskState.Active ? Awaits : Awaited.Nothing;

    /// <summary>The user who gave the task to a manager that several share.</summary>
    internal object? Owner { get; set; }

    public Action? OnStart { get; set; }

    public Action? OnComplete { get; set; }

    public Action? OnCancel { get; set; }

    public Action? OnExpire { get; set; }

    /// <summary>Minus one second while the task isn't active.</summary>
    public TimeSpan Elapsed => _state == TaskState.Active ? Now(Time!) - StartTime : TimeSpan.FromSeconds(-1L);

    /// <summary>Setting it runs the callback of the new state, and resets the task when that is an end.</summary>
    public TaskState State
    {
        get => _state;
        protected set
        {
            bool isAllowed = value switch
            {
                TaskState.Pending => true,
                TaskState.Active or TaskState.Pooled => _state == TaskState.Pending,
                _ => _state != TaskState.Pooled,
            };
            if (!isAllowed) throw new InvalidOperationException($"Invalid Task State ({this}): {_state} -> {value}");

            _state = value;
            if (value == TaskState.Active)
            {
                Action? onStart = OnStart;
                OnStart = null;
                onStart?.Invoke();
            }
            else if (value is TaskState.Complete or TaskState.Cancelled or TaskState.Expired)
            {
                Action? onEnd = value == TaskState.Complete ? OnComplete
                    : value == TaskState.Cancelled ? OnCancel
                    : OnExpire;
                ClearCallbacks();
                onEnd?.Invoke();
                Reset();
            }
        }
    }

    /// <summary>Makes the first update too, so that the task may have ended on return.</summary>
    public virtual void Start(ITimeProvider? time)
    {
        if (_state != TaskState.Pending) throw new ArgumentException("Task is not Pending");
        Time ??= time ?? throw new InvalidOperationException("No TimeProvider for Task");
        StartTime = Now(Time);
        State = TaskState.Active;
        if (_state == TaskState.Active) Update();
    }

    /// <summary>Subclasses go on only if the task is still active after this.</summary>
    public virtual void Update()
    {
        if (_state != TaskState.Active) throw new InvalidOperationException($"Updating a Task ({this}) that is not Active ({_state})");
        if (Timeout > TimeSpan.Zero && Elapsed >= Timeout) State = TaskState.Expired;
    }

    public void Cancel()
    {
        if (_state is TaskState.Pending or TaskState.Active) State = TaskState.Cancelled;
    }

    /// <summary>Subclasses call this first, then clear their own settings.</summary>
    protected virtual void Reset()
    {
        Runs++;
        ResetToken.Invoke();
        Awaits = Awaited.Nothing;
        Owner = null;
        Time = null;
        RealTime = false;
        StartTime = default;
        Timeout = TimeSpan.Zero;
        ClearCallbacks();
        _state = TaskState.Pending;
    }

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "time": result = Time; return true;
            case "state": result = State; return true;
            case "elapsed": result = Elapsed; return true;
            case "start_time": result = StartTime; return true;
            case "timeout": result = Timeout; return true;
            case "reset_token": result = ResetToken; return true;
            case "real_time": result = RealTime; return true;
            default: result = null; return false;
        }
    }

    private DateTime Now(ITimeProvider time) => RealTime ? time.RealTime : time.Now;

    private void ClearCallbacks() => OnStart = OnComplete = OnCancel = OnExpire = null;
}
