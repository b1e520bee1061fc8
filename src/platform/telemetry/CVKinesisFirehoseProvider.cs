using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.Util;
using CV.Praxel.Data;
using Stage.Device;

namespace CV.Praxel;

/// <summary>The studio's own analytics: every event becomes a numbered record, which is stored and sent later.</summary>
public sealed class CVKinesisFirehoseProvider(ConfigDataModel? config) : ICVTelemetryProvider
{
    private readonly CVKinesisFirehoseSession _session = new(config);
    private long _sequence;

    public TelemetryScope Scope => TelemetryScope.Corvane;

    public void StartSession(string? newPlayerId) => _session.CreateConnection(forceNewSession: false);

    public void StopSession() => _session.ShutdownConnection();

    public void PauseSession(bool isPaused) => _session.PauseSession(isPaused);

    public void Publish(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters)
    {
        using var returner = DictionaryPool<string, object?>.Use(out Dictionary<string, object?> record);
        record[TelemetryConstants.Param_Event_Name] = name;
        record[TelemetryConstants.Param_Sequence] = ++_sequence;
        record[TelemetryConstants.Param_Timestamp] = DateTime.UtcNow.ToString("O");
        record[TelemetryConstants.Param_App_Session_ID] = Telemetry.Hub?.SessionId;
        foreach ((string key, object? value) in commonParameters) record.Add(key, value);
        record[TelemetryConstants.Param_Event_Payload] = data;
        _session.RecordEvent(record);
        HubDebug.Log($"Telemetry Event {name} Published. Params: {ScriptFunctions.Print(record)}");
    }

    public void PublishImmediately(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters)
    {
        Publish(name, data, commonParameters);
        PublishCachedEvents();
    }

    public void PublishCachedEvents()
    {
        if (Application.IsReachable) _session.UploadCachedEvents();
    }

    public void ResetEventSequenceCount() => _sequence = 0;

    public void Shutdown() => _session.Dispose();

    public bool ScopeMatches(TelemetryScope scope) => (scope & Scope) != 0;
}
