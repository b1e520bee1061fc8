using System;
using System.IO;
using CV.Core;
using CV.Hub.Core;
using Stage;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>Reads a data set from its bytes and registers it. Downloaded bytes go into the cache.</summary>
    internal sealed class ProtoDataRequest : RequestState
    {
        public static readonly Func<LoadManager, RequestInfo, (string Id, string Version), RequestState> Create =
            static (manager, info, set) => new ProtoDataRequest(manager, info, set.Id, set.Version);

        private bool _wasUnloaded;
        private string? _nextVersion;
        private DataRequest? _request;

        private ProtoDataRequest(LoadManager manager, RequestInfo info, string id, string version) : base(manager, info)
        {
            Id = id;
            Version = version;
            DropOldVersion();
        }

        public string Id { get; }

        public string Version { get; private set; }

        public override bool Cached => true;

        /// <summary>
        /// A request that is new, running or loaded keeps its version. After an unload or a failure, the first one that is asked for
        /// counts from the next start on.
        /// </summary>
        public void Ask(string version)
        {
            if (_wasUnloaded || Status == Status.Canceled) _nextVersion ??= version;
        }

        internal override void Start()
        {
            if (_nextVersion is { } version && version != Version)
            {
                if (Self != Status.NotStarted)
                {
                    StopAndUnload();
                    SetStatus(Status.NotStarted);
                }

                Version = version;
                DropOldVersion();
            }

            _nextVersion = null;
            _wasUnloaded = false;
            if (Self != Status.Completed) Fetch(GameContentManager.GetProtoDataResource(Version));
            base.Start();
        }

        internal override void TryStartProcessing()
        {
            switch (_request?.Status)
            {
                case Status.Completed or Status.Loaded:
                    Read(_request);
                    break;
                case Status.Canceled:
                    Cancel();
                    break;
            }
        }

        internal override void UpdateProcessing() => TryStartProcessing();

        internal override void StopAndUnload()
        {
            LetGo();
            _wasUnloaded = true;
            if (Self == Status.Completed) GameProtoData.UnloadData(Id);
        }

        /// <summary>A cached file that is no good makes room for a download. False where there was none.</summary>
        internal bool TryLoadPastCache()
        {
            DataResource origin = GameContentManager.GetResource(Version);
            if (_request is null || _request.URI == origin.URI) return false;
            Guard(() => ProtoDataCache.DeleteVersion(Version));
            LetGo();
            Fetch(origin);
            return true;
        }

        protected override void OnWantedAgain() => GameProtoData.MakeCurrent(Id);

        /// <summary>An error of the cache never fails a load.</summary>
        private static void Guard(Action useCache)
        {
            try
            {
                useCache();
            }
            catch (Exception error)
            {
                Log.Warning($"The cache of data sets can't be used: {error.Message}");
            }
        }

        private void Fetch(DataResource resource)
        {
            if (_request is not { IsUsable: true })
            {
                LetGo();
                _request = Manager.GetDataRequest(resource.URI, resource.ExpectedSize);
                _request.Hold(this);
            }

            _request.Start();
            AddDependency(_request);
        }

        private void LetGo()
        {
            if (_request is not { } request) return;
            _request = null;
            StopWaitingFor(request);
            request.LetGo(this);
        }

        private void Read(DataRequest request)
        {
            GameProtoData set;
            try
            {
                set = CVDeserializer.Deserialize<GameProtoData>(request.Data.ToArray(), SerializableTypes.Instance)
                    ?? throw new InvalidDataException("It holds no data set.");
            }
            catch (Exception error)
            {
                Log.Error($"Error loading ProtoData from request: {request}\n{error}");
                if (!TryLoadPastCache())
                {
                    Cancel();
                    LetGo();
                }

                Manager.RequestFrameUpdate();
                return;
            }

            Guard(() => Keep(request));
            LetGo();
            SetCompleted();
            Manager.RequestFrameUpdate();
            GameProtoData.LoadData(Id, set);
        }

        private void Keep(DataRequest request)
        {
            // Data from a folder of this machine needs no copy in the cache.
            if (request is not FileRequest && !ProtoDataCache.VersionExists(Version))
            {
                using Stream content = request.Data.ToStream();
                ProtoDataCache.WriteVersion(Version, content);
            }

            if (ProtoDataCache.VersionExists(Version) && !ProtoDataCache.AliasExists(Id)) ProtoDataCache.AddAlias(Version, Id);
        }

        private void DropOldVersion() => Guard(() =>
        {
            if (ProtoDataCache.AliasExists(Id) && !ProtoDataCache.AliasMatchesVersion(Id, Version)) ProtoDataCache.DeleteAlias(Id);
        });
    }
}
