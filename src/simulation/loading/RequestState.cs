using System;
using System.Threading.Tasks;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    public enum RequestResult
    {
        Completed,
        Canceled,
    }

    /// <summary>
    /// One unit of work and how far it is. Everything here runs under the manager's lock. Each kind of request begins, stops and undoes
    /// its own work; when that happens, the manager decides.
    /// </summary>
    internal abstract partial class RequestState
    {
        private static readonly Task<RequestResult> _completedTask = Task.FromResult(RequestResult.Completed);
        private static readonly Task<RequestResult> _canceledTask = Task.FromResult(RequestResult.Canceled);

        private Status _self = Status.NotStarted;

        /// <summary>The answer for the generation <see cref="_processID"/>, where it is known.</summary>
        private Status _current = Status.NotStarted;

        private uint _processID;
        private bool _canceledSelf;
        private TaskCompletionSource<RequestResult>? _taskSource;

        protected RequestState(LoadManager manager, RequestInfo info) => (Manager, Info) = (manager, info);

        public RequestInfo Info { get; }

        /// <summary>How far its own work is, without regard to what it waits for.</summary>
        public Status Self => _self;

        public Status Status
        {
            get
            {
                lock (Manager._lockObj) return GetStatus(Manager._processID);
            }
        }

        /// <summary>Whether the work stays loaded after it has finished, until it is unloaded.</summary>
        public virtual bool Cached => false;

        public bool IsCanceled => _canceledSelf || _self == Status.Canceled;

        protected LoadManager Manager { get; }

        public override string ToString() => Info.ToString();

        /// <summary>Begins the work. Also called again while the request stays <see cref="Status.Ready"/>.</summary>
        internal abstract void TryStartProcessing();

        /// <summary>Goes on with work that takes several updates.</summary>
        internal virtual void UpdateProcessing()
        {
        }

        /// <summary>Pauses the work: something that it needs is missing again.</summary>
        internal virtual void Stop()
        {
        }

        /// <summary>Undoes the work, or the part of it that was done.</summary>
        internal virtual void StopAndUnload()
        {
        }

        /// <summary>A finished request is wanted again.</summary>
        protected virtual void OnWantedAgain()
        {
        }

        internal Status GetStatus(uint generation)
        {
            if (generation == _processID && _current != Status.Unknown) return _current;
            _processID = generation;
            // A request that is done no longer depends on anything.
            Status dependencies = _self == Status.Completed ? Status.Ready : GetDependencyStatus();
            if (dependencies == Status.Canceled || _canceledSelf) return _current = Status.Canceled;
            _current = _self switch
            {
                Status.Ready or Status.Queued => dependencies,
                Status.Processing => dependencies == Status.Ready ? Status.Processing : Status.Queued,
                _ => _self,
            };

            // IsRequired asks the requests that depend on this one, and they ask back: they must find it loaded.
            if (_self == Status.Loaded && !IsRequired(generation)) _current = _self = Status.Completed;
            return _current;
        }

        internal Task<RequestResult> GetTask() => Status switch
        {
            Status.Canceled => _canceledTask,
            Status.Completed => _completedTask,
            _ => (_taskSource ??= new()).Task,
        };

        /// <summary>Null where no caller waits for the result.</summary>
        internal TaskCompletionSource<RequestResult>? TakeTaskSource()
        {
            TaskCompletionSource<RequestResult>? source = _taskSource;
            _taskSource = null;
            return source;
        }

        /// <summary>
        /// Starts the request and everything that it waits for. One that was canceled lives on; one that failed begins anew. In any case
        /// it is the most recent request then, which older unloads leave alone.
        /// </summary>
        internal virtual void Start()
        {
            if (_self == Status.Canceled)
            {
                StopAndUnload();
                _self = Status.NotStarted;
            }

            if (_self == Status.Completed) OnWantedAgain();
            if (_self == Status.NotStarted)
            {
                _self = Status.Ready;
                Manager.AddRequest(this);
            }
            else if (Manager._unload.Contains(this))
            {
                Manager.AddRequest(this);
            }

            foreach (RequestState dependency in _dependencies.Keys) dependency.Start();
            Renew();
        }

        internal void Set(uint? loadPriority, uint? cachePriority, bool? pinnedStatus)
        {
            _loadPriority = loadPriority ?? _loadPriority;
            _cachePriority = cachePriority ?? _cachePriority;
            _pinnedSelf = pinnedStatus ?? _pinnedSelf;
            Refresh();
        }

        internal void Cancel()
        {
            MarkCanceled();
            // No update looks at requests that haven't started or that wait: they are collected here.
            if (_self is Status.NotStarted or Status.Waiting) Manager.Collect(this, RequestResult.Canceled);
        }

        /// <summary>Marks the request as canceled, unless it is done and holds nothing.</summary>
        internal void MarkCanceled()
        {
            if (_self == Status.Completed && !Cached) return;
            PropagateDependencyChange();
            _current = Status.Canceled;
            _canceledSelf = true;
        }

        /// <summary>Cancels what is older than the request with this stamp.</summary>
        internal void RequestCancel(uint stamp)
        {
            if (_request < stamp) Cancel();
        }

        internal void SetStatus(Status value)
        {
            _self = value;
            _current = Status.Unknown;
            _canceledSelf = false;
        }

        protected void SetCompleted() => Finish(Status.Completed);

        protected void SetLoaded() => Finish(Status.Loaded);

        protected void SetFailed() => Finish(Status.Canceled);

        /// <summary>All that wait for it look again. Where it was canceled meanwhile, it stays so.</summary>
        private void Finish(Status status)
        {
            PropagateDependencyChange();
            _self = status;
            _current = _canceledSelf ? Status.Canceled : status;
        }

        /// <summary>Changed settings revive a canceled request like a new start, unless nobody had started it yet.</summary>
        private void Refresh()
        {
            if (_self != Status.NotStarted && (_self != Status.Completed || _canceledSelf))
            {
                Start();
                return;
            }

            foreach (RequestState dependency in _dependencies.Keys) dependency.Refresh();
            Renew();
        }

        private void Renew()
        {
            _request = Manager.NextRequest();
            _changedIn = Manager._processID;
            _canceledSelf = false;
            _current = Status.Unknown;
        }
    }
}
