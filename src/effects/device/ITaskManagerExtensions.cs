using System;
using CV.Core;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Queues work for the player's side of the session, and waits for the engine's tweens.</summary>
public static class ITaskManagerExtensions
{
    /// <summary>Runs work beside all that the session's queue does, whichever manager it is called on.</summary>
    public static void Async(this ITaskManager? taskManager_, Action<ITaskManager> callback_, object? instigator_ = null)
    {
        ITaskManager session = GameManager.UX?.Manager.AsyncTaskManager ?? throw new InvalidOperationException("No session runs");
        if (instigator_ is null) callback_(session);
        else session.Parallel(callback_, instigator_);
    }

    /// <summary>Runs work beside all that the session's queue does, one step after the other.</summary>
    public static void AsyncSerial(this ITaskManager? taskManager_, Action<ITaskManager> callback_, object? instigator_ = null) =>
        taskManager_.Async(session => session.Serial(callback_, instigator_), instigator_);

    /// <summary>Holds the queue until the tween is over, or killed.</summary>
    public static void Tween(this ITaskManager taskManager_, Tween tween_, object? instigator_ = null) =>
        taskManager_.Wait(null, until_: () => !tween_.IsActive || tween_.IsComplete, instigator_: instigator_ ?? tween_);
}
