using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Ivra;
using Stage;
using Random = CV.Core.Random;

namespace CV.Praxel;

/// <summary>
/// The player's side of a session: the scope that all its scripts see, their tasks, events and clock, and the objects that are shown.
/// </summary>
public partial class UXManager : IEventDispatcher, ITimeProvider, ITaskManager, IDelayedInvokeScheduler, IScriptInspectable
{
    /// <summary>How often objects that are destroyed may bring new ones before nobody waits for an end of that.</summary>
    private const int MaxPasses = 32;

    private static readonly ScriptMembers<UXManager> _members = new ScriptMembers<UXManager>()
        .Value("now", manager => manager.Now)
        .Value("real_time", manager => manager.RealTime);

    private readonly SerialTaskScheduler _taskManager;
    private readonly ParallelTaskScheduler _asyncTaskManager;
    private readonly CallbackToken.Registry _bindRegistry = new();
    private readonly EventDispatcher _eventDispatcher = new();
    private readonly EventAction _createActionUX;
    private readonly CallbackList _onUpdate = new();
    private readonly Dictionary<SimObject, UXObject> _simToUXMap = [];
    private readonly Dictionary<int, UXObject> _uxObjectsByID = [];
    private readonly Dictionary<Simulation, EpisodeScope> _episodes = [];
    private int _nextUXObjectID = 1;
    private Action<Action>? _sequenceAction;

    /// <param name="scope">The entries that the session's root adds to the scope.</param>
    public UXManager(IScriptInspectable? scope)
    {
        _home = Stage.Engine.Running?.Scenes.Active;
        _taskManager = new SerialTaskScheduler(this);
        _asyncTaskManager = new ParallelTaskScheduler(this);
        InitializeFXLights();
        Context = BuildContext(scope);
        _createActionUX = new EventAction(_eventDispatcher, CreateActionUX).Subscribe("begin_action");
    }

    /// <inheritdoc cref="EventDispatcher.HandlerCount"/>
    internal int HandlerCount => _eventDispatcher.HandlerCount;

    public Random Random { get; } = new();

    /// <summary>The scope at the root of all UX scripts.</summary>
    public Context Context { get; }

    public ITaskManager SerialTaskManager => _taskManager;

    public ITaskManager AsyncTaskManager => _asyncTaskManager;

    /// <summary>Holds the views of actions that nothing shown performs.</summary>
    public UXObject? DefaultActionUXParent { get; set; }

    /// <summary>Brings work that follows a change of the simulation into the order of the changes.</summary>
    public Action<Action> SequenceAction
    {
        get => _sequenceAction ??= QueueAction;
        set => _sequenceAction = value;
    }

    /// <summary>Runs work behind all that was recorded together with what is being shown.</summary>
    internal Action<Action>? RunAfterRecording { get; init; }

    /// <summary>
    /// Does what <see cref="SequenceAction"/> does. Work that waits for the serial tasks is told when it is cancelled with them.
    /// </summary>
    internal void Sequence(Action action, Action whenCancelled)
    {
        if (SequenceAction != QueueAction || _taskManager.Count == 0)
        {
            SequenceAction(action);
            return;
        }
        WaitTask task = WaitTask.Get("UXManager.QueueAction");
        (task.OnComplete, task.OnCancel) = (action, whenCancelled);
        _taskManager.Add(task);
    }

    /// <summary>Called in each frame after the tasks.</summary>
    public event Action? OnUpdate
    {
        add => _onUpdate.Add(value);
        remove => _onUpdate.Remove(value);
    }

    /// <summary>Game time. It moves in whole milliseconds.</summary>
    public virtual DateTime Now => GameManager.AppStartTime + TimeUtils.FromMilliseconds(Time.ExactNow * 1000);

    public virtual DateTime RealTime => GameManager.AppStartTime + TimeUtils.FromMilliseconds(Time.ExactRealNow * 1000);

    public bool IsSerial => _taskManager.IsSerial;

    /// <summary>Without the parallel tasks: 0 says that nothing is being played.</summary>
    public int Count => _taskManager.Count;

    /// <summary>
    /// Whether the simulations may get the player's commands now. What is played goes first, unless it waits itself for what a command
    /// may bring.
    /// </summary>
    public bool TakesCommands => Count == 0 || _taskManager.AwaitedNow != Awaited.Nothing;

    /// <summary>Whether scripts may hear now what has happened in the simulations.</summary>
    public bool ShowsEvents => Count == 0 || (_taskManager.AwaitedNow & (Awaited.Event | Awaited.Condition)) != Awaited.Nothing;

    public IEnumerable<ITask> Tasks => _taskManager.Tasks;

    /// <summary>The object whose script is making something.</summary>
    internal UXObject? Maker { get; private set; }

    /// <summary>Ends objects without leaving half of them.</summary>
    internal Teardown Teardown { get; } = new();

    public virtual void Update()
    {
        _taskManager.Update();
        _asyncTaskManager.Update();
        _onUpdate.Invoke();
    }

    public void Add(ITask task_) => _taskManager.Add(task_);

    public void Remove(ITask task) => _taskManager.Remove(task);

    public void RemoveDelayed(ITask task) => _asyncTaskManager.Remove(task);

    public void CancelTask(ITask task) => task.Cancel();

    /// <summary>Ends all tasks and what scripts have bound.</summary>
    public void CancelAll()
    {
        _taskManager.CancelAll();
        _asyncTaskManager.CancelAll();
        _bindRegistry.Invoke(null);
    }

    void ITaskManager.Discard() => throw new InvalidOperationException("That doesn't do what you think it does.");

    /// <summary>Runs the action when all serial tasks of now are over: at once where there are none.</summary>
    public void QueueAction(Action? action)
    {
        if (_taskManager.Count > 0) _taskManager.Invoke(action!, "UXManager.QueueAction");
        else action?.Invoke();
    }

    /// <summary>Publishes the event when all serial tasks of now are over.</summary>
    public void Queue(Event happened, params IEventScope?[] scopes) => QueueAction(() => Publish(happened, scopes));

    /// <summary>The delay is in real time.</summary>
    public ITask DelayedCall(TimeSpan delay_, Action? action)
    {
        WaitTask task = WaitTask.Get("UXManager.DelayedCall(delay_)");
        (task.Duration, task.RealTime) = (delay_, true);
        return StartDelayed(task, action);
    }

    /// <summary>Calls back in the next frame.</summary>
    public ITask DelayedCall(Action? action)
    {
        WaitTask task = WaitTask.Get("UXManager.DelayedCall()");
        task.MinUpdates = 1;
        return StartDelayed(task, action);
    }

    public ITask DelayedCall(Func<bool> until_, Action? action)
    {
        ArgumentNullException.ThrowIfNull(until_);
        WaitTask task = WaitTask.Get("UXManager.DelayedCall(until_)");
        task.Until = until_;
        return StartDelayed(task, action);
    }

    public void AddSubscription(IEventHandler handler_, IEventSubscription subscription_) =>
        _eventDispatcher.AddSubscription(handler_, subscription_);

    public void RemoveHandler(IEventHandler handler) => _eventDispatcher.RemoveHandler(handler);

    public bool Publish(Event event_, params IEventScope?[] scopes) => _eventDispatcher.Publish(event_, scopes);

    public virtual bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

    private ITask StartDelayed(WaitTask task, Action? action)
    {
        task.OnComplete = action;
        _asyncTaskManager.Add(task);
        return task;
    }
}
