using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading.Tasks;
using CV.Core;
using CV.Engine;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.Util;
using Stage;
using Task = System.Threading.Tasks.Task;

namespace CV.Praxel.Data;

/// <summary>
/// Stores events at once, and sends what is stored when it is asked to. What the service hasn't taken is sent again the next time. One
/// upload runs at a time.
/// </summary>
public sealed class CVKinesisFirehoseSession : IDisposable
{
    /// <summary>After so many connections without a success the session only stores.</summary>
    public const int RESTART_LIMIT = 6;

    /// <summary>The service takes no more in one request.</summary>
    private const int MostRecords = 500;

    private readonly JsonWriter _writer = new(GameJson.CustomSerializer);
    private readonly Queue<string> _uploads = [];
    private readonly string _stream = "lyrra-dev1-telemetry";
    private readonly string _region = "us-west-2";
    private readonly string _identityPool = "us-west-2:c3e0b7d1-9f2a-4b6e-a815-7d0c3f9e1a2b";
    private TelemetryDataStorage? _storage;
    private IKinesisFirehoseClient? _client;
    private int _restartCount;
    private bool _isHardFail;
    private bool _isTransmitting;
    private bool _isDisposed;
    private bool _isDiskFull;

    /// <param name="config">Without it, the session uses the development stream.</param>
    public CVKinesisFirehoseSession(ConfigDataModel? config)
    {
        if (config is { TelemetryFirehoseName: { Length: > 0 } stream }) _stream = stream;
        if (config is { TelemetryRegionEndpoint: { Length: > 0 } region })
        {
            _region = region;
            if (config is { TelemetryCognitoIdentityKey: { Length: > 0 } key }) _identityPool = $"{region}:{key}";
        }

        try
        {
            _storage = TelemetryDataStorage.Open();
        }
        catch (Exception error)
        {
            _isHardFail = true;
            Log.Exception(error);
        }
    }

    /// <summary>Makes the client of a region and an identity pool.</summary>
    public static Func<string, string, IKinesisFirehoseClient> ClientFactory { get; set; } = CreateClient;

    /// <summary>Stored, and not yet taken into an upload.</summary>
    public int SavedEventCount { get; private set; }

    public int UploadingEventCount => _uploads.Count;

    /// <summary>Whether there is a new client.</summary>
    public bool CreateConnection(bool forceNewSession)
    {
        if (_isHardFail || _client is not null && !forceNewSession) return false;
        if (_restartCount == RESTART_LIMIT)
        {
            _isHardFail = true;
            return false;
        }

        _restartCount++;
        ShutdownConnection();
        try
        {
            _client = ClientFactory(_region, _identityPool);
        }
        catch (Exception error)
        {
            Log.Warning($"Telemetry has no connection. {error.Message}");
        }
        return _client is not null;
    }

    public void ShutdownConnection()
    {
        if (_client is { } client) Guarded.Run(client.Dispose);
        _client = null;
    }

    public void PauseSession(bool isPaused)
    {
    }

    /// <summary>An event that can't be stored is logged: the program goes on without it.</summary>
    public void RecordEvent(Dictionary<string, object?> record)
    {
        SavedEventCount++;
        if (_storage is null) return;
        try
        {
            _writer.Clear();
            _writer.Write(record);
            _storage.SaveToStorage(_writer.Text);
            _isDiskFull = false;
        }
        catch (IOException error)
        {
            ReportFullDisk(error);
        }
        catch (Exception error)
        {
            Log.Error($"The event {record.GetValueOrDefault(TelemetryConstants.Param_Event_Name)} can't be stored. {error.Message}");
        }
    }

    public void UploadCachedEvents()
    {
        if (_isHardFail || _storage is not { IsTransmitting: false } storage) return;
        try
        {
            storage.ReadFromStorage(_uploads);
        }
        catch (IOException error)
        {
            Log.Error($"Stored telemetry can't be read. {error.Message}");
        }

        string[] records = [.. _uploads];
        _uploads.Clear();
        if (records.Length == 0) return;
        SavedEventCount -= records.Length;
        _isTransmitting = storage.IsTransmitting = true;
        Upload(storage, records).Forget();
    }

    public void Dispose()
    {
        if (_isDisposed) return;
        _isDisposed = true;
        if (!_isTransmitting) CloseStorage();
    }

    private static IKinesisFirehoseClient CreateClient(string region, string identityPool) =>
        KinesisFirehoseClient.Create(CVPluginManager.Config, region, identityPool);

    private async Task Upload(TelemetryDataStorage storage, string[] records)
    {
        var refused = new List<string>();
        try
        {
            for (int sent = 0; sent < records.Length;)
            {
                string[] batch = [.. records.Skip(sent).Take(MostRecords)];
                if (StartRequest(batch) is not { } request) return;
                bool[] taken = await request;
                sent += batch.Length;
                _restartCount = 0;
                refused.AddRange(batch.Where((_, i) => i < taken.Length && !taken[i]));
                try
                {
                    storage.Keep(refused.Concat(records.Skip(sent)));
                }
                catch (IOException error)
                {
                    // Records that were sent may go a second time: better than that the rest is lost.
                    ReportFullDisk(error);
                }

                Log.Info($"Sent {taken.Length} Telemetry Records through Kinesis.");
            }
        }
        catch (Exception error)
        {
            ReportFailure(error.Message);
            HubDebug.LogError($"Non-Fatal exception response from sending telemetry to publisher, Ex:\n {error}", breadCrumb: true);
        }
        finally
        {
            _isTransmitting = storage.IsTransmitting = false;
            if (_isDisposed) CloseStorage();
        }
    }

    /// <summary>A request that can't even begin gets new connections, until there were too many of them. Then there is none.</summary>
    private Task<bool[]>? StartRequest(string[] batch)
    {
        byte[][] lines = [.. batch.Select(static record => Encoding.UTF8.GetBytes(record + "\n"))];
        while (!_isHardFail)
        {
            if (_client is null)
            {
                CreateConnection(forceNewSession: false);
                continue;
            }

            try
            {
                return _client.PutRecordBatch(_stream, lines);
            }
            catch (Exception error)
            {
                ReportFailure(error.ToString());
                CreateConnection(forceNewSession: true);
            }
        }
        return null;
    }

    /// <summary>Reports a full disk once: the next events will find it just as full.</summary>
    private void ReportFullDisk(IOException error)
    {
        if (!_isDiskFull) Log.Error($"Telemetry can't be stored. {error.Message}");
        _isDiskFull = true;
    }

    private static void ReportFailure(string text) => Telemetry.Publish(
        TelemetryConstants.Event_Telemetry_Upload_Fail, TelemetryScope.Corvane, TelemetryConstants.Param_Error_Log, text);

    private void CloseStorage()
    {
        _storage?.Dispose();
        _storage = null;
    }
}
