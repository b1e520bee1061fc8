using System;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>Marks a kind of content as wanted. There is nothing to fetch for it.</summary>
    private sealed class GameContentRequest(LoadManager manager, RequestInfo info) : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, string, RequestState> Create =
            static (manager, info, _) => new GameContentRequest(manager, info);

        public override bool Cached => true;

        internal override void TryStartProcessing() => SetCompleted();
    }

    /// <summary>Cancels a load that was started before it. The update that does so unloads it.</summary>
    private sealed class UnloadRequest(LoadManager manager, RequestInfo info, Process loadProcess) : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, Process, RequestState> Create =
            static (manager, info, loadProcess) => new UnloadRequest(manager, info, loadProcess);

        internal override void TryStartProcessing()
        {
            if (Manager.TryGetState(new RequestKey(loadProcess, Info.Key.ID)) is { Self: not Status.NotStarted } load)
                load.RequestCancel(RequestIndex);
            SetCompleted();
        }

        /// <summary>Begins anew: there may be something new to unload.</summary>
        protected override void OnWantedAgain() => SetStatus(Status.NotStarted);
    }

    /// <summary>Cancels everything that was started before it, pinned or not.</summary>
    private sealed class ClearDataRequest(LoadManager manager, RequestInfo info) : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, object?, RequestState> Create =
            static (manager, info, _) => new ClearDataRequest(manager, info);

        internal override void TryStartProcessing()
        {
            foreach (RequestState state in Manager._stack) state.RequestCancel(RequestIndex);
            foreach (RequestState state in Manager._cached) state.RequestCancel(RequestIndex);
            SetCompleted();
        }
    }
}
