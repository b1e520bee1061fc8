/*
 * Gets the catalog's JSON for BaseCatalogProvider, over the hub's session or from a local file.
 * The base class calls Download from its one running fetch, parses the text, and catches and logs
 * what is thrown here, so a failure doesn't by itself replace the catalog it holds. In the restful
 * provider, Download raises the renewal flag and waits, and OnEvent lowers it when the SDK's state
 * changes.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.Server;
using Lyrra.Source.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Catalog;

/// <summary>Asks the content server.</summary>
public sealed class CatalogRestfulProvider : BaseCatalogProvider
{
    private const int Unauthorized = 401;

    private bool _isRenewingToken;

    protected override bool CanSendRequest => !string.IsNullOrEmpty(AccessToken);

    public override void OnEvent(IEventScope?[] scopes, Event happened)
    {
        // The base takes over the new token first, so that Download already finds it in
        // CanSendRequest once the flag falls.
        base.OnEvent(scopes, happened);
        if (happened is CVOrmelleSDKStateChangeEvent) _isRenewingToken = false;
    }

    /// <summary>A refused token is renewed, and the server asked once more.</summary>
    protected override async Task<string?> Download()
    {
        for (bool isRepeated = false; ; isRepeated = true)
        {
            // Kept before the await: an event can change AccessToken while the request runs, and
            // the refusal must name the earlier one.
            string? token = AccessToken;
            Response? response = await Send();
            if (response is not { ErrorCode: Unauthorized }) return response is { IsError: false } ? response.Text : null;
            // Raised before the call, so that a state change that arrives during it can still
            // lower the flag.
            _isRenewingToken = true;
            // Another request was refused before this one, and there is a newer token.
            if (!CVOrmelleManager.RequestInvalidateAccessToken(token, false)) _isRenewingToken = false;
            if (isRepeated) return null;
            // The wait is limited, so its end doesn't prove a renewal; the next line checks that
            // there is a token.
            await HubAsyncUtil.Until(() => !_isRenewingToken, HubAsyncUtil.ServiceLimit);
            if (!CanSendRequest) return null;
        }
    }

    private static async Task<Response?> Send()
    {
        if (GameManager.UX?.Session is not { } session) return null;
        var answer = new TaskCompletionSource<Response?>();
        Request request = session.CreateRequest(
            HubSession.GetURI(HubSession.URIType.cms), "/api/content/", fields: GetFields(), method: Request.Verb.GET);
        session.ProcessUserRequest(UserRequestType.Queue, request, answer.SetResult);
        Response? response = await answer.Task;
        if (response is null or { IsError: true })
            HubDebug.LogError($"Unable to retrieve CMS: {response?.ErrorMessage}: {response?.Text?.Length} characters", true);
        return response;
    }

    private static Dictionary<string, string> GetFields()
    {
        var fields = new Dictionary<string, string>();
        Add("language", PlayerManager.Instance?.Player.LanguageCode);
        Add("session_id", HubSessionsUtil.CurrentSessionID);
        IStandaloneLyrra settings = HubManager.StandaloneLyrraConfig;
        if (!settings.IsStandAlone) return fields;
        Add("series", settings.SeriesId);
        foreach (string id in settings.ExcludeSeriesIds ?? [])
        {
            // The ids [a, b] throw at b, because the dictionary holds one value for a name; no
            // request is sent then. Empty ids add no key and don't count.
            if (fields.ContainsKey("exclude_series"))
                throw new InvalidOperationException("CV.Server.Request does not support multiple params of the same name.");
            Add("exclude_series", id);
        }

        return fields;

        void Add(string name, string? value)
        {
            if (!string.IsNullOrEmpty(value)) fields.Add(name, value);
        }
    }
}

/// <summary>For a program that asks no server: the catalog lies beside it.</summary>
public sealed class CatalogOfflineProvider : BaseCatalogProvider
{
    protected override async Task<string?> Download()
    {
        string file = HubSession.GetLocalPath(HubSession.URIType.cms)!;
        return File.Exists(file) ? await File.ReadAllTextAsync(file) : throw new FileNotFoundException($"no catalog found at {file}");
    }
}
