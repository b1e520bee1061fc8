using System;
using System.IO;
using System.Net.Http.Headers;
using System.Runtime.ExceptionServices;
using System.Threading;
using System.Threading.Tasks;

namespace Stage.Web;

/// <summary>
/// Fetches a file in several attempts: what has come stays, and the next attempt asks for the rest. For any thread. Only attempts that bring
/// nothing new are counted, so that a line which keeps breaking off carries a file of any size.
/// </summary>
/// <param name="ask">Makes the request of an attempt.</param>
/// <param name="file">Takes the content, behind what it holds already.</param>
public sealed class ResumableDownload(Func<WebRequest> ask, Stream file)
{
    private const int PartialContent = 206;
    private const int RangeNotSatisfiable = 416;

    /// <summary>A dead connection costs no more than this, and all attempts together less than the time for which a loading story may stand still.</summary>
    private static readonly TimeSpan _longestSilence = TimeSpan.FromSeconds(30);

    private readonly Lock _lock = new();
    private int _inVain;
    private long _longest = file.Length;
    private string? _tag;
    private WebRequest? _request;
    private int _run;

    /// <summary>After a first attempt in vain. Each further one doubles it.</summary>
    public static TimeSpan FirstPause { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Whether the caller can tell the whole file from pieces of two versions. Otherwise the server's tag has to do that, which may differ between
    /// the machines that serve one file.
    /// </summary>
    public bool IsChecked { get; init; }

    /// <summary>Attempts in a row that bring nothing new: so many end the download.</summary>
    public int MostAttempts { get; init; } = 5;

    /// <summary>Called with the number of bytes that the file has just got. What it throws ends the download.</summary>
    public Action<int>? Received { get; init; }

    /// <summary>Fetches what is missing. After <see cref="Stop"/> or a failure, another call goes on there.</summary>
    /// <returns>What went wrong at last, if anything. What goes wrong with the file itself is thrown.</returns>
    public Task<WebRequestException?> Run()
    {
        lock (_lock)
        {
            int run = ++_run;
            return Task.Run(() => Run(run));
        }
    }

    /// <summary>Ends the run. The file has what has come, and gets no more.</summary>
    public void Stop()
    {
        lock (_lock)
        {
            _run++;
            _request?.Abort();
        }
    }

    private async Task<WebRequestException?> Run(int run)
    {
        TimeSpan pause = FirstPause;
        while (true)
        {
            WebRequestException? error = await Attempt(run).ConfigureAwait(false);
            lock (_lock)
            {
                if (run != _run) return new WebRequestException(WebFailure.Aborted, "Request aborted", error);
                if (error is null || error.IsMissing || error.Failure is WebFailure.NeverSent or WebFailure.Aborted) return error;
                if (file.Length > _longest)
                {
                    (_longest, _inVain, pause) = (file.Length, 0, FirstPause);
                    continue;
                }

                if (++_inVain >= MostAttempts) return error;
            }

            await Task.Delay(pause).ConfigureAwait(false);
            pause *= 2;
        }
    }

    private async Task<WebRequestException?> Attempt(int run)
    {
        while (true)
        {
            WebRequest request = ask();
            request.TimeOut = _longestSilence;
            bool isResumed, isBegun = false, isMisplaced = false;
            Exception? fault = null;
            lock (_lock)
            {
                // It may have been stopped while it paused: the server needn't hear of that.
                if (run != _run) return null;
                _request = request;
                isResumed = file.Length > 0;
                if (isResumed) request.SetHeader("Range", $"bytes={file.Length}-");
                if (isResumed && _tag is not null) request.SetHeader("If-Range", _tag);
            }

            WebRequestException? error = await request.Fetch(Take).ConfigureAwait(false);
            if (fault is not null) ExceptionDispatchInfo.Throw(fault);
            lock (_lock)
            {
                if (run != _run) return error;
                if (error is null && !isBegun) isMisplaced = !TryBegin(request);
                if (isMisplaced) error = new WebRequestException(WebFailure.Refused, "Unexpected range of bytes", error);
                if (!isResumed || !isMisplaced && request.StatusCode != RangeNotSatisfiable) return error;
                // The file on the server is another one now: this request only found that out.
                file.SetLength(0);
            }

            void Take(ReadOnlySpan<byte> bytes)
            {
                lock (_lock)
                {
                    if (run != _run) throw new OperationCanceledException();
                    try
                    {
                        isMisplaced = !isBegun && !TryBegin(request);
                        isBegun = true;
                        if (isMisplaced) throw new InvalidDataException();
                        file.Write(bytes);
                        Received?.Invoke(bytes.Length);
                    }
                    catch (Exception error) when (!isMisplaced)
                    {
                        fault = error;
                        throw;
                    }
                }
            }
        }
    }

    /// <summary>Makes the file ready for an answer: for its rest, or for all of it. False where it doesn't fit what is there.</summary>
    private bool TryBegin(WebRequest request)
    {
        if (request.StatusCode == PartialContent)
        {
            request.AnswerHeaders.TryGetValue("Content-Range", out string? range);
            if (ContentRangeHeaderValue.TryParse(range, out ContentRangeHeaderValue? place) && (place.From ?? 0) != file.Length) return false;
        }
        else
        {
            file.SetLength(0);
            // A weak tag doesn't promise the same bytes.
            _tag = !IsChecked && request.AnswerHeaders.TryGetValue("ETag", out string? tag) && !tag.StartsWith("W/") ? tag : null;
        }

        file.Seek(0, SeekOrigin.End);
        return true;
    }
}
