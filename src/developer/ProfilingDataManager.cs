/*
 * Holds counters and sample histories that other code fills, and turns them into text on request.
 * The metrics texts are formatted by Write, which uses one builder for all of them. Averages and
 * extremes of times are read through Stored, so that slots still empty don't spoil them.
 * GetFPSMetrics also changes state, since it counts spikes, so it matters how often it is called.
 * Callers reach the manager through Instance, which is null until one has woken and once that one
 * is no longer alive.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Text;
using CV.Core;
using CV.Engine;
using CV.Server;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Tells developers in words how the program does. It takes no measurements itself: samples, and the counters that can be set, are for the
/// tools that do.
/// </summary>
public class ProfilingDataManager : ScriptBehaviour
{
    public const int LATENCY_HISTORY_SIZE = 30;
    public const int LONG_POLL_LATENCY_HISTORY_SIZE = 30;
    /// <summary>
    /// Also the number of samples that GetFPSMetrics waits for before it counts spikes.
    /// </summary>
    public const int DELTA_TIME_HISTORY_SIZE = 60;
    public const int CREATED_ACTIONS_HISTORY_SIZE = 150;

    /// <summary>Frames that vary less than this are even.</summary>
    private const float SmallestVariance = 1.25e-9f;

    private const string Latencies = "Avg latency: {0:F2}, min latency: {1}, max latency: {2}";

    /// <summary>
    /// Write clears it before each use, so no text may be built in it across two calls of Write.
    /// </summary>
    private readonly StringBuilder _debugString = new();
    private long _successfulDownloadSize;
    private int _requestedBundleCount, _successfulBundleCount, _failedBundleCount, _packedBundleCount, _frameTimeSpikes;

    /// <summary>The one that woke last.</summary>
    public static ProfilingDataManager? Instance { get => field is { IsAlive: true } ? field : null; private set; }

    /// <summary>In milliseconds.</summary>
    public ProfilingSamples<long> LatencySamples { get; } = new(LATENCY_HISTORY_SIZE);

    /// <inheritdoc cref="LatencySamples"/>
    public ProfilingSamples<long> LongPollLatencySamples { get; } = new(LONG_POLL_LATENCY_HISTORY_SIZE);

    /// <summary>In seconds.</summary>
    public ProfilingSamples<float> DeltaTimeHistory { get; } = new(DELTA_TIME_HISTORY_SIZE);

    /// <summary>How many actions each frame brought.</summary>
    public ProfilingSamples<int> CreatedActionsHistory { get; } = new(CREATED_ACTIONS_HISTORY_SIZE);

    /// <summary>
    /// Raised by OnSimActionCreatedEvent. Nothing in this class sets it back to zero or moves it
    /// into CreatedActionsHistory.
    /// </summary>
    public int CreatedActionsThisFrame { get; set; }

    public int RequestCountSuccess { get; set; }

    public int RequestCountError { get; set; }

    public int RequestCountCancelled { get; set; }

    public int RequestCountAborted { get; set; }

    public ulong TotalBytesDownloaded { get; set; }

    public int TotalFrames { get; set; }

    /// <summary>In seconds.</summary>
    public float CurrentDeltaTime { get; set; }

    public uint TotalCollects { get; set; }

    public uint MemoryAtFirstCollection { get; set; }

    /// <summary>
    /// Zero stands for no collection yet: GetMemoryMetrics then gives a delta of 0.
    /// </summary>
    public uint MemoryAtLastCollection { get; set; }

    /// <summary>
    /// A fraction of one, as GetBatteryPower multiplies by 100 for percent. Left at 0, the drain
    /// reads "Unknown".
    /// </summary>
    public float StartingBatteryLevel { get; set; }

    private static float RunningTime => Time.RealNow;

    /// <summary>Called for each request that was answered. Tools that watch requests override it: by itself it counts none.</summary>
    public virtual void ReportRequestCompletion(
        long latency, bool isLongPoll, Request.State state, ulong bytesDownloaded, Response.ErrorType error)
    {
    }

    public void ReportSuccessfulDownloadSize(long size) => _successfulDownloadSize += size;

    /// <summary>
    /// Adds to the total: calls with 5 and then 3 make 8 requested bundles.
    /// </summary>
    public void ReportBundleCountToDownload(int count) => _requestedBundleCount += count;

    public void ReportBundleDownloadSuccess() => _successfulBundleCount++;

    public void ReportBundleDownloadFailure() => _failedBundleCount++;

    public void ReportPackedBundle() => _packedBundleCount++;

    public void OnSimActionCreatedEvent(IEventScope?[] scopes, Event happened) => CreatedActionsThisFrame++;

    public string GetLatencyTimeMetrics() => WriteLatencies(Latencies, LatencySamples);

    public string GetLongPollLatencyTimeMetrics() => WriteLatencies("(Long poll) " + Latencies, LongPollLatencySamples);

    public string GetRequestCountMetrics() => Write(
        "Success: {0}, Error: {1}, Aborted: {2}, Cancelled: {3}\nTotal Bytes Downloaded: {4}",
        RequestCountSuccess, RequestCountError, RequestCountAborted, RequestCountCancelled, TotalBytesDownloaded);

    /// <summary>The frame rates as text. The call counts the present frame where it is a spike.</summary>
    public string GetFPSMetrics()
    {
        (int count, double sum, double squares, float min, float max) = (0, 0, 0, 99999, 0);
        foreach (float delta in Stored(DeltaTimeHistory))
        {
            // Written as a negation so that NaN is left out as well as zero and negative times.
            if (!(delta > 0)) continue;
            (count, sum, squares) = (count + 1, sum + delta, squares + delta * delta);
            (min, max) = (Math.Min(min, delta), Math.Max(max, delta));
        }

        // Variance is the mean of the squares less the square of the mean. Frames of 0.01 and 0.03
        // s give a mean of 0.02 and a variance of 0.0005 - 0.0004 = 0.0001.
        double mean = count > 0 ? sum / count : 0, variance = count > 0 ? squares / count - mean * mean : 0;
        // Rounding can bring the variance of even frames slightly below zero, where the root would
        // be NaN; the limit prevents that. In the example the deviation is 0.01 s and the
        // threshold 0.02 + 3 * 0.01 = 0.05 s.
        double deviation = variance > SmallestVariance ? Math.Sqrt(variance) : 0, threshold = mean + 3 * deviation;
        // Spikes count only with a full history, as a few samples give no steady threshold. Two
        // calls in the same slow frame count it twice.
        if (DeltaTimeHistory.GetStoredValueCount() == DELTA_TIME_HISTORY_SIZE && threshold < CurrentDeltaTime) _frameTimeSpikes++;
        // Times are kept in seconds and written in milliseconds. The average rate is one over the
        // mean time, so 0.02 s gives 50.00 FPS, while the total rate divides all frames by the
        // running time.
        return Write(
            "{0:F2} Avg FPS, {1:F3} avg ms, {2:F3} ms std dev\n{3:F1} min {4:F1} max ms\nTotal avg FPS: {5:F2}\nSpikes: {6} Spike threshold: {7:F1}ms",
            mean > 0 ? 1 / mean : 0, mean * 1000, deviation * 1000, min * 1000, max * 1000,
            RunningTime > 0 ? TotalFrames / RunningTime : 0, _frameTimeSpikes, threshold * 1000);
    }

    /// <summary>
    /// The cast to long lets the delta fall below zero: 500 at first and 300 at last gives -200,
    /// where unsigned numbers would wrap around.
    /// </summary>
    public string GetMemoryMetrics() => Write(
        "Used OS memory: {0}\nMono Heap Size: {1:n0} Mono Used Size: {2:n0} Collects: {3}\n\nFirst Collection: {4:n0} Last Collection: {5:n0} Delta: {6:n0}",
        CVNativeAppUtility.GetUsedOSMemory(), CVNativeAppUtility.GetMonoHeapReservedSize(), CVNativeAppUtility.GetMonoHeapUsedSize(),
        TotalCollects, MemoryAtFirstCollection, MemoryAtLastCollection,
        MemoryAtLastCollection != 0 ? (long)MemoryAtLastCollection - MemoryAtFirstCollection : 0);

    public string GetBatteryPower()
    {
        float level = CVNativeAppUtility.GetBatteryLevel();
        // From 0.80 to 0.77 in 600 seconds is 0.03 / 600 * 60 * 100, so "0.30%" a minute. A level
        // that is the same or higher, as when charging, gives no drain.
        string drain = level < StartingBatteryLevel
            ? ((StartingBatteryLevel - level) / RunningTime * 60 * 100).ToString("F2", CultureInfo.InvariantCulture) + "%"
            : "Unknown";
        return Write(
            "Starting battery level: {0:F2}, Current battery level: {1:F2}\nApp running time: {2:F0} seconds\nBattery drain per minute: {3}\nCurrent battery state: {4}",
            StartingBatteryLevel, level, RunningTime, drain, CVNativeAppUtility.GetBatteryStatus());
    }

    public string GetContentDownloadMetrics() => Write(
        "Requested bundles: {0}, Successful: {1}, Failed: {2}\nPacked bundles: {3}",
        _requestedBundleCount, _successfulBundleCount, _failedBundleCount, _packedBundleCount);

    /// <summary>
    /// Reads all slots, also unfilled ones: their zeros leave the sum as it is, and Max has
    /// something to work on before the first sample.
    /// </summary>
    public string GetCVMLMetrics() => Write(
        "Most actions created in a single frame: {0}\nTotal recently created actions: {1}\n",
        CreatedActionsHistory.GetSamples().Max(), CreatedActionsHistory.GetSamples().Sum());

    public string GetStopwatchTimers() => CVTimers.GetString();

    /// <summary>Always fails, since bundles don't say how much memory they take.</summary>
    public long GetAssetBundleMetrics() => throw new NotImplementedException();

    /// <summary>
    /// A later manager replaces an earlier one. Nothing has to clear this at the end, because the
    /// getter checks that the manager is alive.
    /// </summary>
    protected override void WhenWoken() => Instance = this;

    /// <summary>
    /// Relies on AddValue filling slots from the front: until the history is full, the first ones
    /// are the stored ones. Without the cut, unused zeros would make the minimum latency 0.
    /// </summary>
    private static IEnumerable<T> Stored<T>(ProfilingSamples<T> samples) => samples.GetSamples().Take(samples.GetStoredValueCount());

    private string WriteLatencies(string format, ProfilingSamples<long> samples)
    {
        // Copied once, because Stored is evaluated anew at each pass. Latencies of 100, 200 and
        // 201 give 167.00, 100 and 201; with none, DefaultIfEmpty makes both extremes 0 where Min
        // and Max would throw.
        long[] stored = [.. Stored(samples)];
        return Write(format, stored.Length > 0 ? (float)stored.Sum() / stored.Length : 0, stored.DefaultIfEmpty().Min(), stored.DefaultIfEmpty().Max());
    }

    /// <summary>
    /// The invariant culture keeps the decimal point the same on devices of any language.
    /// </summary>
    private string Write(string format, params object[] values) =>
        _debugString.Clear().AppendFormat(CultureInfo.InvariantCulture, format, values).ToString();
}
