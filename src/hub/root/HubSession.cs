using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.Server;
using Stage.Device;

namespace CV.Hub.App;

/// <summary>Knows the hub's servers, and signs what is sent to them. It asks nobody for a session.</summary>
public class HubSession : GameSession
{
    private static readonly Stage.PerEngine<ConfigDataModel> _serverConfig = new();

    /// <summary>The settings know them by these names.</summary>
    public enum URIType
    {
        none = 0,
        cms = 1,
        assets = 2,
        auth = 3,
        config = 4,
    }

    /// <summary>By the server's settings, or else by the program's own.</summary>
    public static string? GetURI(URIType type) => FindURIFromConfigs(type);

    public static string? FindURIFromConfigs(URIType type) =>
        _serverConfig.Known?.RuntimeURIs.GetValueOrDefault(type.ToString()) is { Length: > 0 } address
            ? address
            : CurrentConfig.GetValue<string>($"runtimeURIs.{type}", null);

    /// <summary>Where a program that runs offline has its content. Null for what it doesn't need.</summary>
    public static string? GetLocalPath(URIType type)
    {
        string folder = $"{Path.GetFullPath(Application.DataFolder)}/../../build/localBuild".Replace('\\', '/').Replace('/', Path.DirectorySeparatorChar);
        return type switch
        {
            URIType.assets => folder,
            URIType.cms => Path.Join(folder, "cms_data.json"),
            _ => null,
        };
    }

    /// <summary>Keeps the server's settings for the rest of the program's run, or until others come.</summary>
    public static void SaveServerConfig(ConfigDataModel? config) => _serverConfig.Known = config;

    /// <summary>The program's own texts that the hub says in its own words.</summary>
    /// <param name="language">Not used.</param>
    public static void LoadHubStrings(string? language)
    {
        StringTableManager.Instance.LoadStringTable("HubStringTable", null);
        BuiltInStrings texts = BuiltInStrings.Instance;
        texts.ERROR = new LocalizedString("hub_fatal_error");
        texts.CONNECT_FAILED = new LocalizedString("hub_fatal_network_error_desc");
        texts.UNSUPPORTED_VERSION = new LocalizedString("hub_force_update");
        texts.VERSION_OUTDATED_MSG = new LocalizedString("hub_force_update_description");
        (texts.APP_NAME, texts.BUTTON_OK, texts.BUTTON_CANCEL) = ("Quillmere", "OK", "Cancel");
    }

    /// <summary>Begins the session at once: no server has to know of it.</summary>
    public override void CreateSession(Action<Error?> callback) => OnCreateSessionSucceeded(null, callback);

    /// <summary>The hub's own servers, too.</summary>
    public override bool Serves(Uri address) => base.Serves(address)
        || Enum.GetValues<URIType>().Any(type => IsSameServer(GetURI(type), address));

    public override Uri? Origin => ServerOf(GetURI(URIType.assets));

    public override void ModerateText(string? text, Action<bool>? callback)
    {
        if (string.IsNullOrEmpty(text) || AccessToken is null)
        {
            callback?.Invoke(false);
            return;
        }

        Request request = CreateRequest(
            GetURI(URIType.cms), "/api/moderation/", body: new Dictionary<string, object?> { ["message"] = text }, method: Request.Verb.POST);
        QueueSessionRequest(request, response =>
            callback?.Invoke(!response.IsError && response.JSONObject?.GetValueOrDefault("result")?.ToString() == "accepted"));
    }

    protected override void OnRequestCreated(Request? request)
    {
        if (request is null) return;
        request.AddHeader("Authorization", $"Bearer {AccessToken}");
        if (HubManager.StandaloneLyrraConfig.ProductionAppId is { } id) request.AddHeader("app-id", id);
        request.AddHeader("client-version", $"android-{Application.Version}");
    }

    protected override void OnRequestComplete(Response response, Action<Response>? callback)
    {
        if (response.IsError)
        {
            string? state = response.Request?.CurrentState.ToString();
            Telemetry.Publish(
                "web_request_unsuccessful", TelemetryScope.Corvane, "web_request_response_code", response.ErrorCode, "web_request_result", state,
                "web_request_url", response.Request?.URL);
            // Whoever runs a server of their own has to know what it lacks.
            HubDebug.LogWarning($"{response.Request?.URL}: {response.ErrorMessage}");
            HubDebug.LogError($"Request response error: {response.ErrorMessage}, status: {state}, result: {response.Text}", true);
        }

        base.OnRequestComplete(response, callback);
    }
}
