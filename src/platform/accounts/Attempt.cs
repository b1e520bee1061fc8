using System;
using System.Threading.Tasks;

namespace CV.Auth;

/// <summary>
/// A login, or something else that takes several answers to end. Its caller hears once how it ended. What it still waits for then never
/// comes, so that nothing of it goes on: each step that awaits asks through here.
/// </summary>
internal abstract class Attempt
{
    public bool IsOver { get; protected set; }

    /// <summary>Whether the caller has stopped listening: nobody hears how the attempt ends.</summary>
    public bool IsMuted { get; protected set; }

    /// <summary>Waits for the callback of a call. An error that the call raises is an answer, too.</summary>
    public Task<(T? Value, Exception? Error)> Ask<T>(Action<Action<T?, Exception?>> call)
    {
        var answer = new TaskCompletionSource<(T?, Exception?)>();
        void Take(T? value, Exception? error)
        {
            if (!IsOver) answer.TrySetResult((value, error));
        }

        try
        {
            call(Take);
        }
        catch (Exception error)
        {
            Take(default, error);
        }

        return answer.Task;
    }

    /// <param name="reason">The error that the caller gets. Without one the caller gets no answer.</param>
    public abstract void Cancel(Exception? reason);

    /// <summary>Lets the attempt go on to its end without telling its caller.</summary>
    public abstract void Mute();
}

/// <inheritdoc/>
internal sealed class Attempt<T>(Action<T?, Exception?>? callback) : Attempt
{
    private Action<T?, Exception?>? _callback = callback;

    /// <summary>Does nothing when it has ended already.</summary>
    public async void Run(Func<Attempt, Task<(T? Value, Exception? Error)>> work)
    {
        if (IsOver) return;
        (T? Value, Exception? Error) end;
        try
        {
            end = await work(this);
        }
        catch (Exception error)
        {
            end = (default, error);
        }

        End(end.Value, end.Error);
    }

    public override void Cancel(Exception? reason)
    {
        if (reason is null) IsOver = true;
        else End(default, reason);
    }

    public override void Mute() => (_callback, IsMuted) = (null, true);

    private void End(T? value, Exception? error)
    {
        if (IsOver) return;
        IsOver = true;
        _callback?.Invoke(value, error);
    }
}
