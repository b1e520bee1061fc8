/*
 * Keeps a queue of archives that a single background thread works through. UnpackArchiveAsync adds
 * a request and, unless AutoStartUnpackThread is off, makes sure that the thread runs. The thread
 * loops in Work, waits in TakeRequest while the queue is empty, and reports through the status of
 * each request. Stopping is a flag that the thread looks at between archives, so requests still
 * queued then wait for the next start.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Threading;
using Stage;

namespace CV.Engine;

/// <summary>Unpacks archives one after the other, on a thread of its own.</summary>
public static class BundleComp
{
    /// <summary>
    /// Also the lock for the two fields below, and what the thread waits on. Read or change any of
    /// the three only while holding it.
    /// </summary>
    private static readonly Queue<UnpackRequest> _requests = [];
    private static Thread? _worker;
    private static bool _isStopping;

    public enum UnpackResult
    {
        /// <summary>
        /// Must stay first: a new request has this status because it is the enum's zero value.
        /// </summary>
        Created,
        Unpacking,
        Succeeded,
        Failed,
    }

    public static bool AutoStartUnpackThread { get; set; } = true;

    /// <summary>The number of requests that haven't begun.</summary>
    public static int NumUnpackRequests
    {
        get
        {
            lock (_requests) return _requests.Count;
        }
    }

    public static bool IsUnpacking
    {
        get
        {
            // True for a thread that waits for work, too, and false while a stopping thread
            // finishes its last archive.
            lock (_requests) return _worker is not null && !_isStopping;
        }
    }

    /// <summary>The request tells how far it is.</summary>
    public static UnpackRequest UnpackArchiveAsync(string inputPath, string outputPath)
    {
        var request = new UnpackRequest(inputPath, outputPath);
        lock (_requests)
        {
            _requests.Enqueue(request);
            Monitor.Pulse(_requests);
        }
        if (AutoStartUnpackThread) StartUnpackThread();
        return request;
    }

    /// <summary>A thread that was to stop but is still busy goes on.</summary>
    public static void StartUnpackThread()
    {
        lock (_requests)
        {
            _isStopping = false;
            // The running thread sees the cleared flag the next time it asks for a request. A
            // second one would unpack at the same time.
            if (_worker is not null) return;
            _worker = new Thread(Work) { Name = "bundlecomp", IsBackground = true };
            _worker.Start();
        }
    }

    /// <summary>An archive that is being unpacked is finished first.</summary>
    public static void StopUnpackThread()
    {
        lock (_requests)
        {
            _isStopping = true;
            // Wakes a thread that waits on an empty queue; otherwise it would never see the flag.
            Monitor.Pulse(_requests);
        }
    }

    /// <inheritdoc cref="StopUnpackThread"/>
    public static void CancelAllUnpackRequests()
    {
        // Requests dropped here keep the status Created, since only the thread changes it.
        lock (_requests) _requests.Clear();
        StopUnpackThread();
    }

    private static void Work()
    {
        while (TakeRequest() is { } request)
        {
            request.status = UnpackResult.Unpacking;
            // A broken archive fails alone, and the thread goes on with the next.
            try
            {
                Unpack(request);
                request.status = UnpackResult.Succeeded;
            }
            catch (Exception error)
            {
                Log.Error($"The archive {request.inputPath} can't be unpacked. {error.Message}");
                request.status = UnpackResult.Failed;
            }
        }
    }

    private static UnpackRequest? TakeRequest()
    {
        lock (_requests)
        {
            while (!_isStopping && _requests.Count == 0) Monitor.Wait(_requests);
            if (!_isStopping) return _requests.Dequeue();
            // Cleared under the same lock that saw the flag, so that a later StartUnpackThread
            // creates a new thread and doesn't count on this one.
            _worker = null;
            return null;
        }
    }

    /// <summary>Names in an archive could lead anywhere: nothing is written before all are known to stay in the folder.</summary>
    private static void Unpack(UnpackRequest request)
    {
        // The separator at the end matters for the comparison below: without it, "/data/out2/x"
        // would pass as lying in "/data/out".
        string folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(request.outputPath)) + Path.DirectorySeparatorChar;
        using ZipArchive archive = ZipFile.OpenRead(request.inputPath);
        (ZipArchiveEntry Entry, string Path)[] files = [.. archive.Entries
            .Select(entry => (entry, Path.GetFullPath(Path.Combine(folder, entry.FullName.Replace('\\', '/')))))];
        // With no file outside, FirstOrDefault gives an empty tuple whose Entry is null, and the
        // pattern doesn't match.
        if (files.FirstOrDefault(file => !file.Path.StartsWith(folder, StringComparison.Ordinal)) is { Entry: { } outside })
            throw new InvalidDataException($"It has a file that would lie outside of the folder: {outside.FullName}");

        foreach ((ZipArchiveEntry entry, string path) in files)
        {
            // A folder has no name of its own.
            Directory.CreateDirectory(entry.Name.Length == 0 ? path : Path.GetDirectoryName(path)!);
            // Folders are created, but not listed among the output files.
            if (entry.Name.Length == 0) continue;
            entry.ExtractToFile(path, overwrite: true);
            request.outputFilenames.Add(entry.FullName);
        }
    }

    public sealed class UnpackRequest(string inputPath, string outputPath)
    {
        public readonly string inputPath = inputPath;
        public readonly string outputPath = outputPath;

        /// <summary>Complete once the request has ended.</summary>
        public readonly List<string> outputFilenames = [];

        /// <summary>
        /// Written by the thread and read by others without the lock. Being volatile, an end status
        /// becomes visible only after the file names added before it.
        /// </summary>
        public volatile UnpackResult status;
    }
}
