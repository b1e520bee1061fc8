using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Help for effects that give work to task managers.</summary>
internal static class EffectTasks
{
    /// <summary>The most effects of one frame that may run through loops and calls. More would go on for ever.</summary>
    private const int MaxStepsInFrame = 100_000;

    [ThreadStatic]
    private static int _steps;

    [ThreadStatic]
    private static DateTime _frame;

    /// <summary>The given manager, or that of the scope.</summary>
    public static ITaskManager FindTaskManager(
        this Effect effect, IScriptInspectable? context, ITaskManager? given, string key = "task_manager") =>
        given ?? context.ScriptGet(key) as ITaskManager ?? throw Missing(effect, "TaskManager");

    /// <summary>The given clock, or that of the scope, or else of the manager.</summary>
    public static ITimeProvider FindTimeProvider(
        this Effect effect, IScriptInspectable? context, ITimeProvider? given, ITaskManager taskManager) =>
        given ?? context.ScriptGet("time_provider") as ITimeProvider ?? taskManager as ITimeProvider ?? throw Missing(effect, "TimeProvider");

    /// <summary>
    /// Adds a task that scripts find by an id and cancel by a token. One that ends as it starts is filed nowhere: it may serve others
    /// already.
    /// </summary>
    public static void Run(
        this ITaskManager taskManager, Task task, IScriptInspectable? context, string? id = null, CallbackToken? cancelToken = null)
    {
        int run = task.Runs;
        taskManager.AddOrCancel(task);
        if (task.Runs != run) return;
        Effect.RegisterTask(context, task, id);
        cancelToken?.OnInvoke(task.Cancel, task.ResetToken);
    }

    /// <summary>
    /// The scope for effects that nothing waited for, as they begin: where their block has ended meanwhile, they run beside all else, those
    /// of a queue still one after the other. No scheduler can see to that itself: it also gets the rest of what was cancelled, which it has
    /// to drop. A handler that is called several times keeps the scope, so that its calls stay one after the other, too. Those of another
    /// one don't wait for them: it may be the one that brings what they wait for.
    /// </summary>
    public static IScriptInspectable? WhenLate(this IScriptInspectable? context) => context.TaskManager() switch
    {
        SerialTaskScheduler { IsDiscarded: true } ended when context.AsyncTaskManager() is not null =>
            context.With("task_manager", new LateQueue(ended, context)),
        TaskScheduler { IsDiscarded: true } => context.With("task_manager", context.AsyncTaskManager()),
        _ => context,
    };

    /// <summary>
    /// A scope for what happens later: with the queue that it has then, or beside all else where its block has ended meanwhile.
    /// </summary>
    /// <param name="queue">Takes its place as long as it gives one.</param>
    public static Context ForLater(this IScriptInspectable? context, Func<ITaskManager?>? queue = null) => Context.Create(
        Context.Create(context).SetGetter("task_manager", () => queue?.Invoke() ?? (context = context.WhenLate()).TaskManager()));

    /// <summary>Called by effects that can run themselves again: loops, calls and events.</summary>
    /// <param name="steps">How many effects are going to run.</param>
    public static void CountSteps(this Effect effect, IScriptInspectable? context, int steps = 1)
    {
        // Time stands still within a frame. Without a clock, a second counts as one.
        DateTime frame = (context.ScriptGet("time_provider") as ITimeProvider)?.RealTime ?? new DateTime(Environment.TickCount64 / 1000);
        if (frame != _frame) (_frame, _steps) = (frame, 0);
        if ((_steps += steps) <= MaxStepsInFrame) return;
        _steps = 0;
        throw new InvalidOperationException($"{effect.DebugDesc()} goes on without an end: {MaxStepsInFrame} effects have run in one frame");
    }

    private static InvalidOperationException Missing(Effect effect, string what) => new($"{effect.GetType().Name} unable to find {what}");

    /// <summary>A queue that is a task beside all others whenever it has tasks itself.</summary>
    private sealed class LateQueue(ITimeProvider time, IScriptInspectable? context) : SerialTaskScheduler(time)
    {
        private bool _runs;

        public override void Add(ITask task_)
        {
            if (_runs)
            {
                base.Add(task_);
                return;
            }
            // What the task adds as it starts belongs to the queue already.
            _runs = true;
            try
            {
                base.Add(task_);
            }
            finally
            {
                // Update does nothing until its task has been added.
                _runs = false;
                if (Count > 0) context.AsyncTaskManager()?.AddOrCancel(TaskManagerTask.Get(null, this, persist: false));
                _runs = Count > 0;
            }
        }

        /// <summary>
        /// Leaves out the update that belongs to the start of its task. What has just begun has had one already, and an error in it would keep
        /// the task from being added: no later call would run.
        /// </summary>
        public override void Update()
        {
            if (_runs) base.Update();
        }

        /// <summary>Its task is over. It may get more to do.</summary>
        public override void Discard() => _runs = false;
    }
}
