using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// A change notification that never keeps its listeners alive. A lambda that captures anything is therefore collected and never
/// called: subscribe methods of objects that live on, or pass the target and a lambda that captures nothing.
/// </summary>
public partial class WeakEvent
{
    private List<IWeakEventHandler>? _handlers;
    private List<IWeakEventHandler>? _dispatchList;
    private bool _invoking;

    private WeakEventEnabler? _enabler;
    private int _disableCount;
    private bool _invoked;
    private object?[] _invokedArgs = [];

    public WeakEvent Add(Action handler) => Add(new WeakDelegate(handler));

    /// <summary>The handler gets the first argument, or the default where the event passes none.</summary>
    public WeakEvent Add<T>(Action<T> handler) => Add(new WeakDelegate(handler));

    public WeakEvent Add(Delegate handler) => Add(new WeakDelegate(handler));

    /// <summary>Raises the other event, with the same arguments, whenever this one is raised.</summary>
    public WeakEvent Add(WeakEvent source) => Add(new WeakDelegate(source));

    /// <summary>Holds the action strongly and the target weakly: the action must capture nothing.</summary>
    public WeakEvent Add<T>(T target, Action<T> action) where T : class => Add(WeakAction.Create(target, action));

    public WeakEvent Remove(Action removed) => Remove((Delegate)removed);

    public WeakEvent Remove<T>(Action<T> removed) => Remove((Delegate)removed);

    public WeakEvent Remove(Delegate removed) => Remove(entry => entry is WeakDelegate handler && handler.Calls(removed));

    public WeakEvent Remove(WeakEvent source) => Remove(entry => entry is WeakDelegate handler && handler.Target == source);

    public WeakEvent Remove<T>(T target, Action<T> action) where T : class =>
        Remove(entry => entry is WeakAction<T> handler && handler.Target == target && handler.Action == action);

    public static WeakEvent operator +(WeakEvent source, Action handler) => source.Add(handler);

    public static WeakEvent operator +(WeakEvent source, Delegate handler) => source.Add(handler);

    public static WeakEvent operator +(WeakEvent source, WeakEvent chained) => source.Add(chained);

    public static WeakEvent operator -(WeakEvent source, Action handler) => source.Remove(handler);

    public static WeakEvent operator -(WeakEvent source, Delegate handler) => source.Remove(handler);

    public static WeakEvent operator -(WeakEvent source, WeakEvent chained) => source.Remove(chained);

    public bool HasWork() => _handlers is not null && _handlers.Exists(handler => handler.HasWork);

    /// <summary>Holds notifications back until the result is disposed: then the last of them goes out, alone.</summary>
    public IDisposable Disable()
    {
        Enabled = false;
        return _enabler ??= new WeakEventEnabler(this);
    }

    /// <summary>Counts: as many times true as false enables the event again.</summary>
    public bool Enabled
    {
        get => _disableCount == 0;
        set
        {
            if (!value)
            {
                _disableCount++;
            }
            else if (_disableCount > 0 && --_disableCount == 0 && _invoked)
            {
                object?[] args = _invokedArgs;
                _invokedArgs = [];
                Invoke(args);
            }
        }
    }

    /// <summary>Whether raising the event has any effect. Where it has none, its arguments needn't be made.</summary>
    internal bool IsHeard => _handlers is { Count: > 0 } || !Enabled;

    /// <summary>Whether a handler gets what the event passes. Otherwise that needn't be made.</summary>
    internal bool PassesArguments
    {
        get
        {
            if (!Enabled || !RuntimeHelpers.TryEnsureSufficientExecutionStack()) return true;
            if (_handlers is null) return false;
            foreach (IWeakEventHandler handler in _handlers)
            {
                if (handler.TakesArguments) return true;
            }

            return false;
        }
    }

    /// <summary>
    /// Calls the handlers in the order in which they were added. One that fails doesn't keep the others from being called: the
    /// errors are raised together at the end.
    /// </summary>
    public void Invoke(params object?[] args)
    {
        _invoked = !Enabled;
        if (_invoked) _invokedArgs = args;
        if (_invoked || _handlers is null) return;
        if (_invoking) throw new InvalidOperationException("Re-entrant WeakEvent.Invoke");
        // Content decides how long a chain of events is.
        RuntimeHelpers.EnsureSufficientExecutionStack();

        _invoking = true;
        List<Exception>? errors = null;
        List<IWeakEventHandler> handlers = _dispatchList ??= new List<IWeakEventHandler>(_handlers.Count);
        try
        {
            _handlers.RemoveAll(handler => !handler.IsAlive);
            handlers.AddRange(_handlers);
            foreach (IWeakEventHandler handler in handlers)
            {
                try
                {
                    handler.Invoke(args);
                }
                catch (Exception error)
                {
                    (errors ??= []).Add(error);
                }
            }
        }
        finally
        {
            handlers.Clear();
            _invoking = false;
        }
        if (errors is not null) throw new WeakEventException(errors);
    }

    private WeakEvent Add(IWeakEventHandler handler)
    {
        (_handlers ??= []).Add(handler);
        return this;
    }

    private WeakEvent Remove(Predicate<IWeakEventHandler> match)
    {
        _handlers?.RemoveAll(handler => !handler.IsAlive || match(handler));
        return this;
    }

    /// <summary>The errors that handlers raised during one notification.</summary>
    public class WeakEventException(List<Exception> exceptions) : Exception
    {
        public List<Exception> Exceptions { get; } = exceptions;

        /// <summary>Those of a long chain lie within each other. To read them takes more of the stack than the chain did.</summary>
        public override string Message => RuntimeHelpers.TryEnsureSufficientExecutionStack()
            ? $"WeakEvent Exception{(Exceptions.Count < 2 ? "" : "s")}:\n{string.Join('\n', Exceptions)}"
            : "…";

        public override string ToString() => Message;
    }

    public class WeakEventEnabler(WeakEvent source) : IDisposable
    {
        public void Dispose() => source.Enabled = true;
    }
}

/// <summary>One entry of a weak event.</summary>
public interface IWeakEventHandler
{
    /// <summary>False once the target is gone: the entry is dropped and never called again.</summary>
    bool IsAlive { get; }

    /// <summary>True when a call would reach some code.</summary>
    bool HasWork { get; }

    internal bool TakesArguments => true;

    /// <summary>Does nothing once the target is gone.</summary>
    void Invoke(object?[] args);
}
