using System;
using System.Threading.Tasks;

namespace CV.Ivra;

/// <summary>The requests that connect the manager with its callers' code.</summary>
public sealed partial class LoadManager
{
    /// <summary>Calls a caller's code when all requests that it waits for are done, or when one has failed: once in either case.</summary>
    private sealed class InvokeRequest<T>(LoadManager manager, RequestInfo info, Action<Request, T> invoke, T param)
        : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, (Action<Request, T> Invoke, T Param), RequestState> Create =
            static (manager, info, call) => new InvokeRequest<T>(manager, info, call.Invoke, call.Param);

        internal override void TryStartProcessing()
        {
            SetCompleted();
            invoke(new Request(this), param);
        }

        internal override void StopAndUnload() => invoke(new Request(this), param);
    }

    /// <summary>Done, or canceled, with an outside task.</summary>
    private sealed class AwaitRequest : RequestState
    {
        public static readonly Func<LoadManager, RequestInfo, Task, RequestState> Create =
            static (manager, info, task) => new AwaitRequest(manager, info, task);

        private readonly Task _task;

        private AwaitRequest(LoadManager manager, RequestInfo info, Task task) : base(manager, info)
        {
            _task = task;
            SetStatus(Status.Waiting);
            if (task.IsCompleted) TryStartProcessing();
            else task.ContinueWith(OnTaskComplete, TaskContinuationOptions.ExecuteSynchronously);
        }

        /// <summary>Takes over the task's outcome, which stays the same when a failed request is started again.</summary>
        internal override void TryStartProcessing()
        {
            if (_task.IsCompletedSuccessfully) SetCompleted();
            else SetFailed();
        }

        private void OnTaskComplete(Task task)
        {
            using UpdateLock batch = Manager.StartUpdate();
            lock (Manager._lockObj)
            {
                TryStartProcessing();
                Manager.Collect(this, task.IsCompletedSuccessfully ? RequestResult.Completed : RequestResult.Canceled);
                Manager.RequestFrameUpdate();
            }
        }
    }
}
