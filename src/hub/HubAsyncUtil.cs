using System;
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Server;
using Stage;

namespace CV.Hub.Core.Util;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// The waits of the hub. Each has a limit, which stands still while the program is minimised and while the player is asked something. The end of
/// a hub ends its waits, too: what waited never goes on.
/// </summary>
public static class HubAsyncUtil
{
    /// <summary>In seconds. What is on display goes on without a dialog that doesn't come or go.</summary>
    public const float DialogLimit = 10;

    /// <summary>For sign-in, saved records and sound banks.</summary>
    public const float ServiceLimit = 60;

    /// <summary>For the configuration and the catalog.</summary>
    public const float DownloadLimit = 300;

    private static readonly PerHub<Hub> _hub = new(static () => new Hub());

    /// <summary>Pages of the publisher, a lost connection, and what <see cref="AskPlayer"/> stands for.</summary>
    public static bool IsPlayerAsked => _hub.Current.Questions > 0 || CVOrmelleManager.SDKState is { IsOrmelleUIShowing: true }
        || RequestManager.IsWaitingForActiveConnection && RequestManager.PauseRequestQueue;

    /// <summary>
    /// The mark of the present hub. The time between two hubs has its own. Answers that come back to an earlier hub have come too late.
    /// </summary>
    public static object CurrentHub => _hub.Current;

    /// <summary>Lets no limit run out until the result is disposed, for a question to the player.</summary>
    public static IDisposable AskPlayer() => new Question(_hub.Current);

    /// <summary>Ends when the task does, or the time is up. It doesn't tell which, nor fail as the task does.</summary>
    public static Task AwaitWithTimeout(Task target, float timeoutSeconds) => Until(static task => task.IsCompleted, target, timeoutSeconds);

    /// <summary>The default value when the time was up first.</summary>
    public static async Task<T?> AwaitWithTimeout<T>(Task<T> target, float timeoutSeconds) =>
        (await AwaitWithTimeoutReturn(target, timeoutSeconds)).Result;

    /// <summary>The task itself goes on after its time. One that fails in time fails here.</summary>
    public static async Task<(T? Result, bool TimedOut)> AwaitWithTimeoutReturn<T>(Task<T> target, float timeoutSeconds) =>
        await Until(static task => task.IsCompleted, target, timeoutSeconds) ? (await target, false) : (default, true);

    /// <summary>Asks at once, and then in each frame.</summary>
    /// <returns>Whether the condition came true in time.</returns>
    public static Task<bool> Until(Func<bool> condition, float timeoutSeconds) => Until(static condition => condition(), condition, timeoutSeconds);

    public static async Task NextFrame()
    {
        Hub hub = _hub.Current;
        await Frame.Next();
        if (hub != _hub.Current) await Never();
    }

    /// <summary>Ends all waits, for the end of a hub.</summary>
    public static void EndWaits() => _hub.End();

    /// <summary>A task that never ends. Nothing holds on to the code that awaits it, and so that is gone.</summary>
    internal static Task Never() => new TaskCompletionSource().Task;

    private static async Task<bool> Until<T>(Func<T, bool> condition, T subject, float timeoutSeconds)
    {
        if (condition(subject)) return true;
        TimeProvider clock = Stage.Engine.ForegroundClock;
        TimeSpan left = float.IsFinite(timeoutSeconds) ? TimeSpan.FromSeconds(timeoutSeconds) : TimeSpan.MaxValue;
        for (long last = clock.GetTimestamp(); left > TimeSpan.Zero;)
        {
            await NextFrame();
            if (condition(subject)) return true;
            long now = clock.GetTimestamp();
            if (!IsPlayerAsked) left -= clock.GetElapsedTime(last, now);
            last = now;
        }

        return false;
    }

    private sealed class Hub
    {
        public int Questions;
    }

    private sealed class Question : IDisposable
    {
        private Hub? _hub;

        public Question(Hub hub)
        {
            _hub = hub;
            hub.Questions++;
        }

        public void Dispose()
        {
            if (_hub is { } hub) hub.Questions--;
            _hub = null;
        }
    }
}
