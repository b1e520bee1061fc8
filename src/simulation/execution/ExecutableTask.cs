using System.Collections.Concurrent;
using CV.Core;

namespace CV.Ivra;

/// <summary>A step of a script that waits for its turn. It ends as soon as it has run: what takes time adds tasks of its own.</summary>
public class ExecutableTask : Task
{
    private static readonly ConcurrentQueue<ExecutableTask> _pool_ = new();

    private IExecutable? _executable;
    private IScriptInspectable? _context;

    private ExecutableTask() : base(null, null)
    {
    }

    /// <summary>Takes a task from the pool. It comes back to the pool when it ends, so it has to be started.</summary>
    public static ExecutableTask Get(IExecutable executable, IScriptInspectable? context)
    {
        if (_pool_.TryDequeue(out ExecutableTask? task)) task.State = TaskState.Pending;
        else task = new ExecutableTask();
        task._executable = executable;
        task._context = context;
        task.Time = context.ScriptGet("time_provider") as ITimeProvider;
        return task;
    }

    public override void Update()
    {
        base.Update();
        if (State != TaskState.Active) return;
        try
        {
            _executable?.Execute(_context, null);
        }
        finally
        {
            if (State == TaskState.Active) State = TaskState.Complete;
        }
    }

    public override bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "executable": result = _executable; return true;
            case "context": result = _context; return true;
            default: return base.ScriptTryGet(key, out result);
        }
    }

    public override string ToString() => _executable?.GetType().Name ?? base.ToString()!;

    protected override void Reset()
    {
        // The step itself may have cancelled the task, which is then still at work: it isn't used again.
        bool isFree = State != TaskState.Cancelled;
        base.Reset();
        _executable = null;
        _context = null;
        State = TaskState.Pooled;
        if (isFree) _pool_.Enqueue(this);
    }
}
