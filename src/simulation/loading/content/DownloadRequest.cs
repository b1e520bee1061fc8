using System;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Stage.Web;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>Fetches an address in several attempts. One that was stopped is resumed where it was.</summary>
    internal class DownloadRequest(LoadManager manager, RequestInfo info, DataResource resource) : DataRequest(manager, info, resource)
    {
        private MemoryStream _content = new();

        /// <summary>Has what has come, and knows how many attempts remain, until the request is unloaded.</summary>
        private ResumableDownload? _download;

        private Task<WebRequestException?>? _run;
        private long _receivedBytes;

        public override DataSource Source => DataSource.Download;

        /// <summary>Grows with all that comes.</summary>
        public long ReceivedBytes => Interlocked.Read(ref _receivedBytes);

        protected override void Load()
        {
            CurrentState = State.InProgress;
            ResumableDownload download = _download ??= new(Ask, _content) { Received = bytes => Interlocked.Add(ref _receivedBytes, bytes) };
            Task<WebRequestException?> run = _run = download.Run();
            Stage.Engine engine = Stage.Engine.Current;
            run.ContinueWith(run => engine.PostCompletion(() => DownloadCompleted(run)), TaskContinuationOptions.ExecuteSynchronously);
        }

        protected override void StopLoad()
        {
            EndRun();
            Data = ReadContent();
        }

        protected override void Unload()
        {
            EndRun();
            (_download, _content) = (null, new MemoryStream());
        }

        private WebRequest Ask()
        {
            var request = new WebRequest(URI);
            foreach ((string name, string value) in AuthHeaders ?? [])
            {
                string? current = request.GetHeader(name);
                request.SetHeader(name, string.IsNullOrEmpty(current) ? value : $"{current}; {value}");
            }

            return request;
        }

        private void DownloadCompleted(Task<WebRequestException?> run)
        {
            lock (Manager._lockObj)
            {
                // The download was stopped or replaced.
                if (run != _run) return;
                _run = null;
                Exception? error = run.IsFaulted ? run.Exception.GetBaseException() : run.Result;
                if (error is null)
                {
                    Data = ReadContent();
                    CurrentState = State.Completed;
                    SetLoaded();
                }
                else
                {
                    if (error is WebRequestException { IsMissing: true }) Manager.MissingFiles++;
                    Fail(error.Message);
                }

                Manager.RequestFrameUpdate();
            }
        }

        private void EndRun()
        {
            _download?.Stop();
            _run = null;
        }

        private Data ReadContent() => new(_content.GetBuffer(), _content.Length);
    }

    /// <summary>Reads an entry of a zip file. These are large: not too many bytes are read at once.</summary>
    internal sealed class JarFileRequest(LoadManager manager, RequestInfo info, DataResource resource)
        : DownloadRequest(manager, info, resource)
    {
        public override DataSource Source => DataSource.JarFile;

        public override long LimitValue => ExpectedSize;
    }
}
