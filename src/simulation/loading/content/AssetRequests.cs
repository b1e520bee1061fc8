using System;
using System.Threading.Tasks;
using CV.Core;
using CV.Engine;
using Stage.Assets;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>Makes the assets of a catalog known.</summary>
    private sealed class CatalogRequest(LoadManager manager, RequestInfo info, string uri) : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, string, RequestState> Create =
            static (manager, info, uri) => new CatalogRequest(manager, info, uri);

        private Task<AssetCatalog?>? _load;

        /// <summary>A load can't be ended early: it is undone when it ends.</summary>
        private bool _unload;

        public override bool Cached => true;

        internal override void Start()
        {
            // Wanted again before the load has ended.
            _unload = false;
            base.Start();
        }

        internal override void TryStartProcessing()
        {
            if (_load is not null) return;
            _load = AddressablesCatalogManager.LoadContentCatalogAsync(uri, null);
            _load.ContinueWith(LoadComplete, TaskContinuationOptions.ExecuteSynchronously);
        }

        internal override void StopAndUnload()
        {
            if (_load is { IsCompleted: true }) Unload();
            else _unload = _load is not null;
        }

        private void LoadComplete(Task<AssetCatalog?> load)
        {
            lock (Manager._lockObj)
            {
                if (load != _load) return;
                if (_unload)
                {
                    Unload();
                    Cancel();
                }
                else if (!load.IsCompletedSuccessfully || load.Result is null)
                {
                    _load = null;
                    SetFailed();
                }
                else
                {
                    SetCompleted();
                }

                AddressablesManager.UpdateAddressablesAssetsCache();
                Manager.RequestFrameUpdate();
            }
        }

        private void Unload()
        {
            AddressablesCatalogManager.RemoveResourceLocator(uri);
            _load = null;
            _unload = false;
        }
    }

    private sealed class StringTableRequest(LoadManager manager, RequestInfo info, string tableName) : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, string, RequestState> Create =
            static (manager, info, tableName) => new StringTableRequest(manager, info, tableName);

        /// <summary>Answers count only for the load that asked last.</summary>
        private int _loads;

        public override bool Cached => true;

        internal override void TryStartProcessing()
        {
            int load = ++_loads;
            // A table that is there already answers inside the call.
            SetStatus(Status.Processing);
            StringTableManager.Instance.LoadStringTable(tableName, () => LoadComplete(load, SetCompleted), () => LoadComplete(load, SetFailed));
        }

        internal override void StopAndUnload()
        {
            _loads++;
            StringTableManager.Instance.UnloadStringTable(tableName);
        }

        private void LoadComplete(int load, Action end)
        {
            lock (Manager._lockObj)
            {
                if (load != _loads) return;
                end();
                Manager.RequestFrameUpdate();
            }
        }
    }
}
