using System;
using System.Collections;
using System.Collections.Generic;

namespace Stage;

/// <summary>Steps of a component that go on frame by frame. Another routine can wait for its end.</summary>
public sealed class Routine
{
    /// <summary>Steps that yielded further steps wait below them.</summary>
    private readonly Stack<IEnumerator> _steps = new(1);
    private object? _wait;
    private long _notBefore;
    private bool _isMoving;

    internal Routine(ScriptBehaviour owner, IEnumerator steps)
    {
        Owner = owner;
        Method = MethodOf(steps);
        _steps.Push(steps);
    }

    /// <summary>False once it ended or was stopped.</summary>
    public bool IsRunning { get; private set; } = true;

    internal ScriptBehaviour Owner { get; }

    /// <summary>The name of the method that made the steps.</summary>
    internal string Method { get; }

    internal bool WaitsForEndOfFrame => ReferenceEquals(_wait, Wait.EndOfFrame);

    internal bool WaitsForRoutine => _wait is Routine;

    private bool IsDue => Time.Frame >= _notBefore && _wait switch
    {
        null => true,
        Wait wait => wait.IsOver,
        Operation operation => operation.IsDone,
        Routine routine => !routine.IsRunning,
        _ => true,
    };

    /// <summary>
    /// Goes on to the next wait, or to the end, if it waits no longer. The end of a frame can only be waited for until it has come.
    /// </summary>
    internal void Advance(bool atEndOfFrame)
    {
        _isMoving = true;
        try
        {
            if (!IsDue) return;
            while (IsRunning && _steps.TryPeek(out IEnumerator? steps))
            {
                if (!steps.MoveNext())
                {
                    _steps.Pop();
                    (steps as IDisposable)?.Dispose();
                    continue;
                }

                if (!IsRunning) break;
                if (steps.Current is IEnumerator further)
                {
                    _steps.Push(further);
                    continue;
                }

                _wait = steps.Current;
                _notBefore = Time.Frame + (WaitsForEndOfFrame && !atEndOfFrame ? 0 : 1);
                return;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        finally
        {
            _isMoving = false;
        }

        Stop();
    }

    /// <summary>Ends the routine and runs its "finally" blocks: at once, or at its next pause, where it stops itself.</summary>
    internal void Stop()
    {
        if (IsRunning)
        {
            IsRunning = false;
            Owner.RoutineCount--;
        }

        if (_isMoving) return;
        while (_steps.TryPop(out IEnumerator? steps))
        {
            if (steps is IDisposable disposable) Guarded.Run(disposable.Dispose);
        }
    }

    /// <summary>The compiler names the class of such steps after their method: &lt;Method&gt;d__1.</summary>
    private static string MethodOf(IEnumerator steps)
    {
        string name = steps.GetType().Name;
        int end = name.LastIndexOf('>');
        return name.StartsWith('<') && end > 1 ? name[1..end] : name;
    }
}
