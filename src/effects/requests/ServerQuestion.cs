using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>Asks somebody outside the program, and makes the caller wait for the answer, but not for ever.</summary>
internal static class ServerQuestion
{
    /// <summary>By then each attempt of the request queue has failed.</summary>
    private static readonly TimeSpan _limit = TimeSpan.FromSeconds(75);

    /// <param name="ask">Gets what takes the answer.</param>
    /// <param name="giveUp">Called when no answer has come in time.</param>
    /// <param name="onAnswer">Called once, but not when the caller was cancelled. The default stands for no answer.</param>
    /// <param name="onEnd">Called in any case.</param>
    public static void Ask<T>(
        IScriptInspectable? context, object instigator, Action<Action<T?>> ask, Action giveUp, Action<T?> onAnswer, Action? onEnd = null)
    {
        bool isOver = false;
        Hold.Wait(context.TaskManager(), hold =>
        {
            ask(End);
            if (isOver) return;
            TimeProvider clock = Stage.Engine.ForegroundClock;
            long start = clock.GetTimestamp();
            // A script that has ended its own episode has nobody left who waits.
            if (context.AsyncTaskManager() is not { } beside || beside is TaskScheduler { IsDiscarded: true }) return;
            beside.Wait(
                null, until: () => isOver || clock.GetElapsedTime(start) >= _limit, onComplete: GiveUp, instigator: instigator);

            void GiveUp()
            {
                if (isOver) return;
                giveUp();
                End(default);
            }

            void End(T? answer)
            {
                if (isOver) return;
                isOver = true;
                onEnd?.Invoke();
                if (hold.IsOver) return;
                try
                {
                    onAnswer(answer);
                }
                finally
                {
                    hold.Release();
                }
            }
        }, instigator);
    }
}
