using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>
/// The session as the scripts of one episode see it. What they do there stands in line with all else that is played, and ends with the episode:
/// the next one, and the catalog, find the session's queues as if nothing had been.
/// </summary>
internal sealed class EpisodeScope
{
    private readonly Part _serialTasks, _asyncTasks;

    /// <summary>The objects that play the episodes that this one has begun.</summary>
    private readonly List<UXObject> _within = [];

    /// <param name="player">The object that plays the episode.</param>
    /// <param name="outer">The episode that has begun it.</param>
    public EpisodeScope(UXManager manager, UXObject player, EpisodeScope? outer)
    {
        outer?._within.RemoveAll(static player => player.Destroyed);
        outer?._within.Add(player);
        _serialTasks = new Part((TaskScheduler)manager.SerialTaskManager);
        _asyncTasks = new Part((TaskScheduler)manager.AsyncTaskManager);
        Context = Context.Create(manager.Context)
            .Set("task_manager", _serialTasks)
            .Set("async_task_manager", _asyncTasks)
            .Set("bind_token", Bindings);
    }

    public Context Context { get; }

    /// <summary>Ends what lasts as long as the episode.</summary>
    public CallbackToken Bindings { get; } = new EndToken();

    public bool IsOver { get; private set; }

    /// <summary>Ends the episode's tasks before its views: the end of each view would let scripts go on that wait behind its own.</summary>
    public void EndTasks(Teardown teardown)
    {
        IsOver = true;
        _serialTasks.End(teardown);
        _asyncTasks.End(teardown);
    }

    /// <summary>Ends what is left when all that the episode has shown is gone.</summary>
    public void End(Teardown teardown)
    {
        foreach (UXObject player in (UXObject[])[.. _within]) teardown.Step(player.Destroy);
        teardown.Step(Bindings.Invoke);
    }

    /// <summary>A script that ends its own episode may go on to bind something.</summary>
    private sealed class EndToken : CallbackToken
    {
        private bool _isOver;

        public override void Invoke()
        {
            _isOver = true;
            base.Invoke();
        }

        public override void OnInvoke(Action onInvoke, CallbackToken? cancel_ = null)
        {
            if (_isOver) onInvoke();
            else base.OnInvoke(onInvoke, cancel_);
        }
    }

    /// <summary>The tasks of one episode on a task manager of the session.</summary>
    private sealed class Part(TaskScheduler session) : TaskScheduler(session)
    {
        public override IEnumerable<ITask> Tasks => session.Tasks;

        public override int Count => session.Count;

        public override bool IsSerial => session.IsSerial;

        public override Awaited AwaitedNow => session.AwaitedNow;

        public override void Add(ITask task_)
        {
            CheckPending(task_);
            CheckDiscarded(task_);
            var own = task_ as Task;
            own?.Owner = this;
            session.Add(task_);
            // The task's first step may have ended the episode.
            if (IsDiscarded && own?.Owner == this) own.Cancel();
        }

        public override void Remove(ITask task) => session.Remove(task);

        public override void Update() => session.Update();

        public override void CancelAll() => Own.ForEach(static task => task.Cancel());

        public void End(Teardown teardown)
        {
            Discard();
            Own.ForEach(task => teardown.Step(task.Cancel));
        }

        /// <summary>The last ones first: the end of a task starts the one behind it.</summary>
        private List<Task> Own => [.. session.Tasks.OfType<Task>().Where(task => task.Owner == this).Reverse()];
    }
}
