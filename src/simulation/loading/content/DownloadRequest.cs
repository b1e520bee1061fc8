using System;
using System.Net.Http.Headers;
using Stage.Web;

namespace CV.Ivra;

public sealed partial class LoadManager
{
    /// <summary>Fetches an address in several attempts. One that was stopped is resumed where it was.</summary>
    internal class DownloadRequest(LoadManager manager, RequestInfo info, DataResource resource) : DataRequest(manager, info, resource)
    {
        private const int _downloadAttemptCount = 5;
        private const int _partialContent = 206;
        private const int _rangeNotSatisfiable = 416;

        private int _remainingAttempts = _downloadAttemptCount;
        private WebRequest? _downloadRequest;

        /// <summary>Which content the held bytes are a part of, where the server says so.</summary>
        private string? _contentTag;

        public override DataSource Source => DataSource.Download;

        /// <summary>The number of bytes received in the attempt that runs.</summary>
        public long ReceivedBytes => _downloadRequest?.ReceivedBytes ?? 0;

        protected override void Load()
        {
            var request = new WebRequest(URI);
            foreach ((string name, string value) in AuthHeaders ?? [])
            {
                string? current = request.GetHeader(name);
                request.SetHeader(name, string.IsNullOrEmpty(current) ? value : $"{current}; {value}");
            }

            if (Data.Size > 0)
            {
                request.SetHeader("Range", $"bytes={Data.Size}-");
                if (_contentTag is not null) request.SetHeader("If-Range", _contentTag);
            }

            CurrentState = State.InProgress;
            _downloadRequest = request;
            request.Send().Completed += _ => DownloadCompleted(request);
        }

        protected override void StopLoad()
        {
            if (ReceivedBytes > 0) TryKeep(_downloadRequest!);
            EndRequest();
        }

        protected override void Unload()
        {
            EndRequest();
            _remainingAttempts = _downloadAttemptCount;
        }

        private void DownloadCompleted(WebRequest request)
        {
            lock (Manager._lockObj)
            {
                // The download was stopped or replaced.
                if (request != _downloadRequest) return;
                bool isResumed = Data.Size > 0;
                bool isMisplaced = isResumed && request.StatusCode == _rangeNotSatisfiable;
                (string? error, bool isMissing) = (request.ErrorText, request.Error is WebRequestException { IsMissing: true });
                if (error is null && !TryKeep(request)) (isMisplaced, error) = (isResumed, "Unexpected range of bytes");
                EndRequest();
                if (error is null)
                {
                    CurrentState = State.Completed;
                    SetLoaded();
                }
                else if (isMisplaced)
                {
                    // The content has changed: this attempt only found that out.
                    Data = default;
                    Load();
                }
                else if (--_remainingAttempts > 0 && request.Failure != WebFailure.NeverSent)
                {
                    Load();
                }
                else
                {
                    if (isMissing) Manager.MissingFiles++;
                    Fail(error);
                }

                Manager.RequestFrameUpdate();
            }
        }

        /// <summary>Adds what has come to the held bytes, or puts it in their place; false where it doesn't fit them.</summary>
        private bool TryKeep(WebRequest request)
        {
            byte[] bytes = request.Bytes;
            var data = new Data(bytes, bytes.Length);
            if (request.StatusCode == _partialContent)
            {
                request.AnswerHeaders.TryGetValue("Content-Range", out string? range);
                if (ContentRangeHeaderValue.TryParse(range, out ContentRangeHeaderValue? place) && (place.From ?? 0) != Data.Size) return false;
                Data += data;
            }
            else
            {
                Data = data;
                // A weak tag doesn't promise the same bytes.
                _contentTag = request.AnswerHeaders.TryGetValue("ETag", out string? tag) && !tag.StartsWith("W/") ? tag : null;
            }

            return true;
        }

        private void EndRequest()
        {
            _downloadRequest?.Dispose();
            _downloadRequest = null;
        }
    }

    /// <summary>Reads an entry of a zip file. These are large: not too many bytes are read at once.</summary>
    internal sealed class JarFileRequest(LoadManager manager, RequestInfo info, DataResource resource)
        : DownloadRequest(manager, info, resource)
    {
        public override DataSource Source => DataSource.JarFile;

        public override long LimitValue => ExpectedSize;
    }
}
