using System;
using CV.Core;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Queues work for the player's side of the session, and waits for the engine's tweens.</summary>
public static class ITaskManagerExtensions
{
    /// <summary>Runs work beside all that the session's queue does, whichever manager it is called on.</summary>
    public static void Async(this ITaskManager? taskManager, Action<ITaskManager> callback, object? instigator = null)
    {
        ITaskManager session = GameManager.UX?.Manager.AsyncTaskManager ?? throw new InvalidOperationException("No session runs");
        if (instigator is null) callback(session);
        else session.Parallel(callback, instigator);
    }

    /// <summary>Runs work beside all that the session's queue does, one step after the other.</summary>
    public static void AsyncSerial(this ITaskManager? taskManager, Action<ITaskManager> callback, object? instigator = null) =>
        taskManager.Async(session => session.Serial(callback, instigator), instigator);

    /// <summary>Holds the queue until the tween is over, or killed.</summary>
    public static void Tween(this ITaskManager taskManager, Tween tween, object? instigator = null) =>
        taskManager.Wait(null, until: () => !tween.IsActive || tween.IsComplete, instigator: instigator ?? tween);
}
