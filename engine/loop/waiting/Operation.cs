using System;
using System.Runtime.CompilerServices;
using System.Threading;
using Stage.Assets;

namespace Stage;

/// <summary>
/// Something that goes on while frames run: a load, a request, a scene change. It always ends, and tells its callers on the
/// main thread. Awaiting it never throws: the status says how it ended.
/// </summary>
public abstract class Operation
{
    private Action<Operation>? _completed;

    /// <summary>False once released: its result is given back then.</summary>
    public bool IsValid { get; private set; } = true;

    public OperationStatus Status { get; private set; }

    public bool IsDone => Status != OperationStatus.None;

    public Exception? Error { get; private set; }

    /// <summary>Whether somebody is told when it ends.</summary>
    internal bool IsAwaited => _completed is not null;

    /// <summary>The result, where the caller doesn't know its type.</summary>
    public abstract object? UntypedResult { get; }

    /// <summary>0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    /// <summary>Called once; at once where the operation is done already.</summary>
    public event Action<Operation> Completed
    {
        add
        {
            if (IsDone) Guarded.Run(value, this);
            else _completed += value;
        }
        remove => _completed -= value;
    }

    /// <summary>Gives the result back. A second call does nothing.</summary>
    public void Release()
    {
        if (!IsValid) return;
        IsValid = false;
        OnRelease();
        Guarded.Raise(Released, this);
    }

    /// <summary>Raised when the result has been given back, for lists of held results.</summary>
    public event Action<Operation>? Released;

    public Awaiter GetAwaiter() => new(this);

    /// <summary>Frees what the operation holds, or ends it where it still runs.</summary>
    protected virtual void OnRelease()
    {
    }

    private protected void End(Exception? error)
    {
        if (IsDone) return;
        Error = error;
        Status = error is null ? OperationStatus.Succeeded : OperationStatus.Failed;
        if (_completed is null) return;
        if (SynchronizationContext.Current is LoadSteps && Engine.Running is { } engine) engine.PostCompletion(Tell);
        else Tell();
    }

    /// <summary>Not in a load's steps: these also run in the middle of a call that waits for another asset.</summary>
    private void Tell()
    {
        Action<Operation>? completed = _completed;
        _completed = null;
        Guarded.Raise(completed, this);
    }

    public readonly struct Awaiter(Operation operation) : ICriticalNotifyCompletion
    {
        public bool IsCompleted => operation.IsDone;

        public void GetResult()
        {
        }

        public void OnCompleted(Action continuation) => operation.Completed += _ => continuation();

        public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
    }
}

/// <summary>An operation with a result. The work behind it ends it with <see cref="Succeed"/> or <see cref="Fail"/>.</summary>
public class Operation<T> : Operation
{
    private Action<Operation<T>>? _completed;

    /// <summary>The default value until the operation has succeeded, and once it is released.</summary>
    public T? Result { get; private set; }

    public sealed override object? UntypedResult => Result;

    /// <inheritdoc cref="Operation.Completed"/>
    public new event Action<Operation<T>> Completed
    {
        add
        {
            if (IsDone)
            {
                Guarded.Run(value, this);
                return;
            }

            if (_completed is null) base.Completed += _ => Guarded.Raise(_completed, this);
            _completed += value;
        }
        remove => _completed -= value;
    }

    /// <summary>Awaiting gives the result, or the default value after a failure.</summary>
    public new ResultAwaiter GetAwaiter() => new(this);

    /// <summary>From another thread than the main one, it takes effect in the next frame.</summary>
    protected internal void Succeed(T result)
    {
        if (!MainThread.IsCurrent)
        {
            Engine.Current.PostCompletion(() => Succeed(result));
        }
        else if (!IsDone)
        {
            Result = result;
            End(null);
        }
    }

    /// <inheritdoc cref="Succeed"/>
    protected internal void Fail(Exception error)
    {
        if (MainThread.IsCurrent) End(error);
        else Engine.Current.PostCompletion(() => End(error));
    }

    /// <summary>A reference to a released operation doesn't keep its result.</summary>
    protected override void OnRelease() => Result = default;

    public readonly struct ResultAwaiter(Operation<T> operation) : ICriticalNotifyCompletion
    {
        public bool IsCompleted => operation.IsDone;

        public T? GetResult() => operation.Result;

        public void OnCompleted(Action continuation) => ((Operation)operation).GetAwaiter().OnCompleted(continuation);

        public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
    }
}

public enum OperationStatus
{
    /// <summary>Still running.</summary>
    None,
    Succeeded,
    Failed,
}
