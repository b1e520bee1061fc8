using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using CV.Core;
using CV.Server;
using Stage;
using Stage.Device;
using Answer = (CV.Auth.CVProviderAuthData? Data, System.Exception? Error);
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <summary>
/// A provider behind a service of its own, which gives an access token for some time and another one to refresh it with. The device keeps
/// both. There is one login at a time: the next one ends it.
/// </summary>
public abstract class CVAuthService : CVAuthProvider
{
    private const int ExpiredToken = 222100;

    private ICVHttpClient? _client;
    private Attempt? _login;

    /// <exception cref="InvalidOperationException">The settings name none.</exception>
    private protected string Address => Config.GetValue<string>("serverUrl", null) is { Length: > 0 } address
        ? address : throw new InvalidOperationException($"The settings name no server for the login provider {Name}.");

    private protected string ClientId { get; private set; } = "";

    /// <summary>The player's id at the service; empty without a login.</summary>
    private protected string UserId { get; set; } = "";

    private protected string AccessToken { get; set; } = "";

    private protected string RefreshToken { get; set; } = "";

    private protected bool HasLogin => UserId.Length > 0 && AccessToken.Length > 0;

    /// <summary>The path at which the service says who the player is.</summary>
    private protected abstract string VerifyPath { get; }

    private protected abstract (string Path, Table Body) RefreshRequest { get; }

    public override void Initialize(Dictionary<string, object?>? config, ILogger? logger)
    {
        base.Initialize(config, logger);
        _client = CVNetworking.CreateHttpClient(sendPut: true);
        ClientId = Config.GetValue("clientId", "") ?? "";
        CVAuth.WarnOfOpenAddress(Config.GetValue<string>("serverUrl", null));
    }

    public override CVProviderAuthData GetProviderAuthData() => DataOf(UserId, AccessToken);

    private protected static string Escape(string? text) => Uri.EscapeDataString(text ?? "");

    /// <summary>Null for a text that isn't there, and for an empty one.</summary>
    private protected static string? Text(object? data, string key) => ServiceReply.Text(data, key);

    private protected static string ReadSecret(string key) => Secrets.Reveal(Preferences.GetText(key)) ?? "";

    private protected abstract void SaveLogin();

    /// <summary>Writes texts at once: an anonymous account exists nowhere else. What can't be protected isn't written at all.</summary>
    private protected static void Save(IEnumerable<KeyValuePair<string, string>> plain, IEnumerable<KeyValuePair<string, string>> secret)
    {
        try
        {
            var values = new Dictionary<string, string>(plain);
            foreach ((string key, string value) in secret) values[key] = Secrets.Protect(value);
            foreach ((string key, string value) in values) Preferences.SetText(key, value);
            Preferences.Save();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The login can't be kept: {error.Message}");
        }
    }

    private protected CVProviderAuthData DataOf(string id, string accessToken) => new()
    {
        provider = Name, uuid = id, token = Json.Write(new Table { ["token"] = accessToken, ["clientid"] = ClientId }),
    };

    /// <param name="callback">Gets what the work ends with, unless another login ends it.</param>
    private protected void Begin<T>(Action<T?, Exception?>? callback, Func<Attempt, Task<(T?, Exception?)>> work)
    {
        Attempt? former = _login;
        var login = new Attempt<T>(callback);
        _login = login;
        former?.Cancel(new OperationCanceledException("Another login has begun."));
        login.Run(work);
    }

    /// <summary>Ends the login under way. Its caller hears nothing.</summary>
    private protected void EndLogin() => _login?.Cancel(null);

    /// <param name="attempt">The attempt that this request belongs to.</param>
    /// <param name="method">Of HTTP.</param>
    /// <param name="path">Below the service's address, with what varies escaped.</param>
    /// <param name="body">Sent as JSON.</param>
    /// <param name="isForUser">Whether it is about the player who is signed in.</param>
    private protected async Task<ServiceReply> Send(Attempt attempt, string method, string path, Table? body = null, bool isForUser = false)
    {
        var request = new CVHttpRequest { Url = Address + path, Method = method, Headers = { ["Accept"] = "application/json" } };
        if (isForUser) request.Headers["Authorization"] = $"Bearer {AccessToken}";
        if (body is not null) (request.Content, request.Headers["Content-Type"]) = (Json.Write(body), "application/json");
        (CVHttpResponse? response, Exception? error) = await AccountServer.Send(attempt, _client!, () => request);
        if (error is not null) return new ServiceReply(null, error, 0);
        (object? value, error) = AccountServer.Read(response!);
        return new ServiceReply(value as Table, error, response!.Error is null ? 0 : CodeOf(response));
    }

    /// <summary>Asks whether the login still holds, and refreshes it once where it has only run out.</summary>
    private protected async Task<Answer> Verify(Attempt attempt)
    {
        for (bool isFresh = false; ; isFresh = true)
        {
            Logger?.Log(LogSeverity.Normal, "VerifyAccessToken");
            ServiceReply reply = await Send(attempt, "GET", VerifyPath, isForUser: true);
            if (reply.Error is null)
            {
                TakeUser(reply.Data);
                return (GetProviderAuthData(), null);
            }

            if (reply.Code != ExpiredToken) return (null, reply.Error);
            if (isFresh) return (null, new CVAuthExpiredTokenException());
            if (await Refresh(attempt) is { } error) return (null, error);
        }
    }

    /// <summary>Takes over the service's facts about the player.</summary>
    private protected virtual void TakeUser(Table? data)
    {
    }

    private async Task<Exception?> Refresh(Attempt attempt)
    {
        Logger?.Log(LogSeverity.Normal, "RefreshAccessToken");
        (string path, Table body) = RefreshRequest;
        ServiceReply reply = await Send(attempt, "POST", path, body);
        if (reply.Error is not null) return reply.Code == ExpiredToken ? new CVAuthExpiredTokenException() : reply.Error;
        if (Text(reply.Data, "accessToken") is not { } token) return ServiceReply.WithoutTokens;
        AccessToken = token;
        SaveLogin();
        return null;
    }

    private static long CodeOf(CVHttpResponse response)
    {
        (object? value, _) = AccountServer.Read(new CVHttpResponse { Content = response.Content });
        return ((value as Table).GetOrDefault("error") as Table).GetOrDefault("code") as long? ?? 0;
    }
}

/// <param name="Data">Null after an error, and for an answer that isn't an object.</param>
/// <param name="Error">Why there is no answer, or only one that says no.</param>
/// <param name="Code">The service's own number for an error, or 0.</param>
internal readonly record struct ServiceReply(Dictionary<string, object?>? Data, Exception? Error, long Code)
{
    public static Exception WithoutTokens => new CVAuthServerConnectionException("The service sent no tokens.");

    /// <summary>Null for a text that isn't there, and for an empty one.</summary>
    public static string? Text(object? data, string key) =>
        (data as Dictionary<string, object?>).GetOrDefault(key) is string { Length: > 0 } text ? text : null;

    /// <summary>Null unless all three are there.</summary>
    public (string Id, string AccessToken, string RefreshToken)? ReadLogin(string idKey, object? tokens) =>
        Text(Data, idKey) is { } id && Text(tokens, "accessToken") is { } access && Text(tokens, "refreshToken") is { } refresh
            ? (id, access, refresh) : null;
}
