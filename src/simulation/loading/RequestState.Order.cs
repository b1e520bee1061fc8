using System;
using System.Collections.Generic;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>How requests wait for each other, and which of them come first.</summary>
    internal abstract partial class RequestState : IComparable<RequestState>
    {
        /// <summary>
        /// The requests that this one waits for, and since which generation. The two tables mirror each other, and never hold a circle.
        /// </summary>
        private readonly Dictionary<RequestState, uint> _dependencies = [];

        private readonly Dictionary<RequestState, uint> _dependents = [];

        /// <summary>Higher is more recent.</summary>
        private uint _request;

        /// <summary>The generation in which it was started last, or began to wait for something else.</summary>
        private uint _changedIn;

        private uint _loadPriority;
        private uint _cachePriority;
        private bool _pinnedSelf;

        // Worked out before each sorting, from its own settings and those of all that wait for it.
        private ulong _stackSort;
        private uint _dependencyDepth;
        private bool _pinned;
        private bool _isOutdated;

        internal ulong RequestPriority => _stackSort;

        internal uint RequestIndex => _request;

        /// <summary>An update knows nothing of what came up while it ran: it would take a new dependent for one that waits for nothing.</summary>
        internal bool IsNewerThan(uint generation) => _changedIn > generation;

        /// <summary>Updates work from the end: pinned requests first, then by priority, then the most recent.</summary>
        public int CompareTo(RequestState? other)
        {
            if (other is null) return 1;
            int order = _pinned.CompareTo(other._pinned);
            if (order == 0) order = _stackSort.CompareTo(other._stackSort);
            if (order == 0) order = _dependencyDepth.CompareTo(other._dependencyDepth);
            return order == 0 ? _request.CompareTo(other._request) : order;
        }

        /// <summary>Which of two loaded requests makes room first: the less important one, then the older one, and never a pinned one.</summary>
        internal static RequestState? ShouldRemoveFromCache(RequestState a, RequestState? b)
        {
            if (a._pinned || b is null) return a._pinned ? b : a;
            return (a._cachePriority, a._request).CompareTo((b._cachePriority, b._request)) < 0 ? a : b;
        }

        /// <summary>False for a pinned request.</summary>
        internal bool TryRemoveFromCache()
        {
            if (!_pinned) Cancel();
            return !_pinned;
        }

        internal void AddDependency(RequestState dependency)
        {
            uint generation = Manager._processID;
            if (dependency.GetStatus(generation) == Status.Completed)
            {
                dependency.OnWantedAgain();
                dependency.Renew();
                if (dependency._self == Status.Completed && !dependency.Cached) return;
            }

            dependency.CheckCycle(this);
            _dependencies[dependency] = dependency._dependents[this] = generation;
            _changedIn = generation;
            if (dependency.GetStatus(generation) == Status.Canceled)
            {
                MarkCanceled();
                return;
            }

            if (_self != Status.NotStarted) dependency.Start();
            _current = Status.Unknown;
        }

        /// <summary>
        /// Ends all waiting from and for this request that began in this generation or earlier. Those that wait for loaded content go on
        /// as long as they wait for others too: it may be unloaded before they are done.
        /// </summary>
        internal void RemoveDependency(uint generation)
        {
            if (!Cached || _self != Status.Completed) Remove(_dependents, static (dependent, state) => dependent._dependencies.Remove(state));
            Remove(_dependencies, static (dependency, state) => dependency._dependents.Remove(state));

            void Remove(Dictionary<RequestState, uint> edges, Action<RequestState, RequestState> removeMirrored)
            {
                foreach ((RequestState other, uint since) in edges)
                {
                    if (since > generation) continue;
                    edges.Remove(other);
                    removeMirrored(other, this);
                }
            }
        }

        internal void ResetHierarchy()
        {
            _dependencyDepth = 0;
            _stackSort = (ulong)_loadPriority << 32 | _request;
            _pinned = _pinnedSelf;
            _isOutdated = true;
        }

        /// <summary>Takes over the priority of the requests that wait for this one, so that it is served before them.</summary>
        internal void UpdateHierarchy()
        {
            if (!_isOutdated) return;
            _isOutdated = false;
            foreach (RequestState dependent in _dependents.Keys)
            {
                dependent.UpdateHierarchy();
                _stackSort = Math.Max(_stackSort, dependent._stackSort);
                _dependencyDepth = Math.Max(_dependencyDepth, dependent._dependencyDepth + 1);
                _pinned |= dependent._pinned;
            }
        }

        protected void StopWaitingFor(RequestState dependency)
        {
            _dependencies.Remove(dependency);
            dependency._dependents.Remove(this);
            _current = Status.Unknown;
        }

        private void PropagateDependencyChange()
        {
            _current = Status.Unknown;
            foreach (RequestState dependent in _dependents.Keys) dependent.PropagateDependencyChange();
        }

        private Status GetDependencyStatus()
        {
            Status status = Status.Ready;
            foreach ((RequestState dependency, uint since) in _dependencies)
            {
                if (since > _processID) continue;
                Status other = dependency.GetStatus(_processID);
                if (other == Status.Canceled) return Status.Canceled;
                if (other is not (Status.Completed or Status.Loaded)) status = Status.Queued;
            }

            return status;
        }

        private bool IsRequired(uint generation)
        {
            foreach ((RequestState dependent, uint since) in _dependents)
            {
                if (since <= generation && dependent.GetStatus(generation) is not (Status.Completed or Status.Loaded or Status.Canceled))
                    return true;
            }

            return false;
        }

        private void CheckCycle(RequestState root)
        {
            if (this == root) throw new InvalidOperationException($"dependency cycle detected in {nameof(LoadManager)} at process {this}");
            foreach (RequestState dependency in _dependencies.Keys) dependency.CheckCycle(root);
        }
    }
}
