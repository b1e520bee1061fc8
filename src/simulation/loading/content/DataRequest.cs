using System;
using System.Collections.Generic;
using System.IO;
using System.Text;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>The address of bytes, and their number; 0 where that isn't known.</summary>
    public readonly record struct DataResource(string URI, long ExpectedSize);

    /// <summary>How much of a source is fetched at once; 0 for as much as is wanted.</summary>
    internal enum DataSource
    {
        Download,
        File,
        JarFile,
    }

    /// <summary>The beginning of an array.</summary>
    internal readonly struct Data(byte[]? data, long size)
    {
        private readonly byte[]? _data = data;

        public long Size { get; } = size;

        public byte this[long index] => (ulong)index < (ulong)Size ? _data![index] : throw new IndexOutOfRangeException();

        /// <summary>Reads the bytes where they are.</summary>
        public Stream ToStream() => new MemoryStream(_data ?? [], 0, checked((int)Size), writable: false);

        /// <summary>The array itself where it holds nothing else.</summary>
        public byte[] ToArray() => _data?.LongLength == Size ? _data : ((MemoryStream)ToStream()).ToArray();

        public override string ToString() => Encoding.Unicode.GetString(_data ?? [], 0, checked((int)Size));
    }

    /// <summary>
    /// Fetches bytes for the data sets that hold it. When the last one lets go, it ends and is forgotten: the next load of its address
    /// makes another.
    /// </summary>
    internal abstract class DataRequest(LoadManager manager, RequestInfo info, DataResource resource) : RequestState(manager, info)
    {
        public static readonly Func<LoadManager, RequestInfo, DataResource, RequestState> Create = static (manager, info, resource) =>
            resource.URI.StartsWith("jar:file://") ? new JarFileRequest(manager, info, resource)
            : resource.URI.StartsWith("file:") || Path.IsPathRooted(resource.URI) ? new FileRequest(manager, info, resource)
            : new DownloadRequest(manager, info, resource);

        private readonly List<ProtoDataRequest> _holders = [];

        public enum State
        {
            NotLoaded,
            Stopped,
            InProgress,
            Failed,
            Completed,
        }

        public string URI { get; } = resource.URI;

        public long ExpectedSize { get; } = resource.ExpectedSize;

        public Data Data { get; protected set; }

        public State CurrentState { get; protected set; }

        /// <summary>How much of its source's limit it takes.</summary>
        public virtual long LimitValue => 1;

        public abstract DataSource Source { get; }

        /// <summary>Whether the request was neither canceled nor forgotten.</summary>
        public bool IsUsable => !IsCanceled && Manager.TryGetState(Info.Key) == this;

        internal override void TryStartProcessing()
        {
            if (CurrentState is not (State.NotLoaded or State.Stopped)) return;
            if (Manager.PrioritizeRequest(this))
            {
                SetStatus(Status.Processing);
                Load();
            }
            else if (Source == DataSource.File)
            {
                Manager.RequestFrameUpdate();
            }
        }

        internal override void Stop()
        {
            if (CurrentState != State.InProgress) return;
            SetStatus(Status.Ready);
            CurrentState = State.Stopped;
            StopLoad();
        }

        internal override void StopAndUnload()
        {
            Unload();
            Data = default;
            CurrentState = State.NotLoaded;
        }

        internal void Hold(ProtoDataRequest holder) => _holders.Add(holder);

        internal void LetGo(ProtoDataRequest holder)
        {
            if (!_holders.Remove(holder) || _holders.Count > 0) return;
            StopAndUnload();
            Manager.Forget(this);
        }

        protected abstract void Load();

        /// <summary>Pauses, and keeps what has come.</summary>
        protected abstract void StopLoad();

        /// <summary>Ends the attempt that runs.</summary>
        protected abstract void Unload();

        protected void Fail(string why)
        {
            Stage.Log.Error($"Error while downloading assets from {URI} with response: {why}");
            foreach (ProtoDataRequest holder in _holders.ToArray()) holder.TryLoadPastCache();
            StopAndUnload();
            CurrentState = State.Failed;
            SetFailed();
        }
    }

    /// <summary>Reads a file at once.</summary>
    internal sealed class FileRequest(LoadManager manager, RequestInfo info, DataResource resource) : DataRequest(manager, info, resource)
    {
        private const string _scheme = "file://";

        public override DataSource Source => DataSource.File;

        /// <summary>A path may hold what ends or escapes an address: it is taken as it stands, where there is such a file.</summary>
        private string Path
        {
            get
            {
                string path = URI.StartsWith(_scheme) ? URI[_scheme.Length..] : URI;
                return !File.Exists(path) && Uri.TryCreate(URI, UriKind.Absolute, out Uri? address) ? address.LocalPath : path;
            }
        }

        protected override void Load()
        {
            try
            {
                byte[] bytes = File.ReadAllBytes(Path);
                Data = new Data(bytes, bytes.Length);
                CurrentState = State.Completed;
                SetCompleted();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
            {
                Fail(error.Message);
            }
        }

        protected override void StopLoad()
        {
        }

        protected override void Unload()
        {
        }
    }
}
