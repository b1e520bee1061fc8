using System;
using System.Runtime.CompilerServices;

namespace Stage;

/// <summary>An operation with a result. Whoever runs it ends it with <see cref="Succeed"/> or <see cref="Fail"/>.</summary>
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
            if (IsDone) Guarded.Run(value, this);
            else if (_completed is null) base.Completed += _ => Guarded.Raise(_completed, this);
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

    /// <summary>Whoever keeps a released operation doesn't keep its result.</summary>
    protected override void OnRelease() => Result = default;

    public readonly struct ResultAwaiter(Operation<T> operation) : ICriticalNotifyCompletion
    {
        public bool IsCompleted => operation.IsDone;

        public T? GetResult() => operation.Result;

        public void OnCompleted(Action continuation) => ((Operation)operation).GetAwaiter().OnCompleted(continuation);

        public void UnsafeOnCompleted(Action continuation) => OnCompleted(continuation);
    }
}
