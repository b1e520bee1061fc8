using System.Text.Json;
using CV.Core;
using CV.Engine;
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace CV.Auth;

/// <summary>A user of a provider.</summary>
public sealed record ProviderKey(string? Provider, string? ProviderUUID);

/// <summary>A login in the form that servers and files have it.</summary>
public abstract class AuthData
{
    private const int ShortestShownToken = 30, ShownLetters = 10;

    /// <summary>In the order in which it is sent. Its token is plain.</summary>
    public abstract Table ToData();

    /// <inheritdoc cref="ToData"/>
    public string ToJson(bool prettyPrint = false) => Json.Write(ToData(), indent: prettyPrint);

    /// <summary>Enough of a secret to tell it from others in a log line; nothing of a short one.</summary>
    internal static string Shorten(string? token) =>
        token is null ? ""
        : token.Length < ShortestShownToken ? "..."
        : Utils.FirstAndLast(token, ShownLetters);

    /// <summary>Null for what isn't an object.</summary>
    protected static Table? Read(string? json)
    {
        try
        {
            return Json.Read(json ?? "") as Table;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}

/// <summary>How a player is known to the server of the accounts, and the login that says so.</summary>
public class CVLocalAuthData : AuthData
{
    public string? cvid { get; set; }

    /// <summary>A secret.</summary>
    public string? token { get; set; }

    public string? provider { get; set; }

    /// <summary>The user's id there.</summary>
    public string? providerUUID { get; set; }

    public bool IsValid => this is { cvid.Length: > 0, token.Length: > 0, provider.Length: > 0, providerUUID.Length: > 0 };

    /// <summary>Reads a login. Parts that can't be read stay null.</summary>
    public static CVLocalAuthData FromData(Table? data) => new()
    {
        cvid = data.GetOrDefault("cvid") as string, token = data.GetOrDefault("token") as string,
        provider = data.GetOrDefault("provider") as string, providerUUID = data.GetOrDefault("uuid") as string,
    };

    /// <inheritdoc cref="FromData"/>
    public static CVLocalAuthData FromJson(string? json) => FromData(Read(json));

    public override Table ToData() =>
        new() { ["cvid"] = cvid, ["token"] = token, ["provider"] = provider, ["uuid"] = providerUUID };

    public override string ToString() => $"cvid: {cvid} token: {Shorten(token)} provider: {provider} providerUUID: {providerUUID}";
}

/// <summary>The player's identity at a provider, and the token that proves it.</summary>
public class CVProviderAuthData : AuthData
{
    public string? provider { get; set; }

    /// <summary>A secret.</summary>
    public string? token { get; set; }

    /// <summary>The user's id at the provider.</summary>
    public string? uuid { get; set; }

    /// <summary>How the player is called there.</summary>
    public string? authname { get; set; }

    public bool IsValid => this is { provider.Length: > 0, token.Length: > 0, uuid.Length: > 0 };

    /// <inheritdoc cref="CVLocalAuthData.FromData"/>
    public static CVProviderAuthData FromData(Table? data) => new()
    {
        provider = data.GetOrDefault("provider") as string, token = data.GetOrDefault("token") as string,
        uuid = data.GetOrDefault("uuid") as string, authname = data.GetOrDefault("authname") as string,
    };

    /// <inheritdoc cref="CVLocalAuthData.FromData"/>
    public static CVProviderAuthData FromJson(string? json) => FromData(Read(json));

    public override Table ToData() =>
        new() { ["provider"] = provider, ["token"] = token, ["uuid"] = uuid, ["authname"] = authname };

    public override string ToString() => $"uuid: {uuid} token: {Shorten(token)} provider: {provider} alias: {authname}";
}
