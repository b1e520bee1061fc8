using System;
using System.Collections.Generic;
using CV.Hub.App;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.Server;
using Stage;

namespace CV.Hub.Core.DataProviders.Config;

/// <summary>Brings the server's settings for this program.</summary>
public interface IConfigDataProvider
{
    /// <param name="callback">Called once; with null when there are none.</param>
    void GetConfig(Action<ConfigDataModel?>? callback);
}

/// <summary>The hub's one provider of the server's settings.</summary>
public static class ConfigProvider
{
    private static readonly PerHub<IConfigDataProvider> _instance =
        new(static () => GameSession.RunOffline ? new ConfigOfflineProvider() : new ConfigRestfulProvider());

    /// <summary>Made at its first use.</summary>
    public static IConfigDataProvider Instance
    {
        get => _instance.Current;
        set => _instance.Known = value;
    }

    public static bool HasInstance => _instance.Known is not null;

    /// <summary>For a reset of the hub.</summary>
    public static void Cleanup() => _instance.End();
}

/// <summary>For a program that asks no server.</summary>
public sealed class ConfigOfflineProvider : IConfigDataProvider
{
    public void GetConfig(Action<ConfigDataModel?>? callback) => callback?.Invoke(new ConfigDataModel());
}

/// <summary>Asks the configuration server. One request runs at a time, and answers all who have asked meanwhile.</summary>
public sealed class ConfigRestfulProvider : IConfigDataProvider
{
    private readonly List<Action<ConfigDataModel?>> _pendingCallbacks = [];
    private Request? _request;

    public void GetConfig(Action<ConfigDataModel?>? callback)
    {
        if (callback is not null) _pendingCallbacks.Add(callback);
        if (_request is not null) return;
        if (GameManager.UX?.Session is not { } session)
        {
            Answer(null);
            return;
        }

        _request = session.CreateRequest(HubSession.GetURI(HubSession.URIType.config), "/api/config/", method: Request.Verb.GET);
        session.ProcessUserRequest(UserRequestType.Queue, _request, TakeResponse);
    }

    private void TakeResponse(Response? response)
    {
        _request = null;
        ConfigDataModel? config = null;
        if (response is { IsError: false })
        {
            HubDebug.Log($"Config Received: {response.Text?.Length} characters");
            if (response.JSONObject is { } answer) HubSession.SaveServerConfig(config = new ConfigDataModel(answer));
            else HubDebug.LogError("game config response did not contain valid json", true);
        }

        Answer(config);
    }

    private void Answer(ConfigDataModel? config)
    {
        Action<ConfigDataModel?>[] callbacks = [.. _pendingCallbacks];
        _pendingCallbacks.Clear();
        foreach (Action<ConfigDataModel?> callback in callbacks) Guarded.Run(callback, config);
    }
}
