using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.RegularExpressions;
using CV.Config;
using CV.Core;
using Stage.Assets;
using Stage.Web;

namespace Lyrra.Desktop;

/// <summary>
/// The program's own small content server, for players without another one. Any page in the player's browser can reach it: it answers
/// only to its own address, allows no other origin to read its answers, and changes nothing.
/// </summary>
/// <param name="folder">The program's content.</param>
internal sealed class ContentServer : IDisposable
{
    /// <summary>A steady port keeps addresses in caches valid.</summary>
    private const int Port = 28470;

    private readonly string _settings;
    private readonly string _stories;
    private readonly ServedFiles _assets;
    private readonly Lazy<Regex> _unwanted;
    private readonly LocalServer _server;
    private volatile bool _hasAccounts;
    private volatile Dictionary<string, object?>? _session;

    public ContentServer(string folder, int port = Port)
    {
        (_settings, _stories) = (Path.Combine(folder, "server"), Path.Combine(folder, "stories"));
        _assets = new ServedFiles(_stories);
        _unwanted = new(() => AnyOf(File.ReadAllLines(Path.Combine(_settings, "moderation.txt"))));
        _server = new LocalServer(Answer, port);
    }

    /// <summary>Runs where the settings name no other server, and makes itself known there.</summary>
    public static ContentServer? StartIfNeeded(AssetLibrary assets)
    {
        if (PraxelBuildConfig.LoadBuiltIn(assets).GetDataDictionary().ContainsKey("runtimeURIs")) return null;
        var server = new ContentServer(assets.Folder);
        PraxelBuildConfig.DefaultRuntimeURIs = server.Addresses;
        return server;
    }

    /// <summary>The server's addresses, by the names that the program's settings have for them.</summary>
    public Dictionary<string, string> Addresses => new()
    {
        ["cms"] = _server.Address, ["config"] = _server.Address, ["assets"] = $"{_server.Address}/assets",
    };

    /// <summary>Lets players log in here, where the settings name no server for that. Called before they are read.</summary>
    public void OfferAccounts()
    {
        _hasAccounts = true;
        PraxelBuildConfig.DefaultAccountServer = _server.Address;
    }

    /// <summary>Begins sessions with one story here, where the settings name no game server. Called before they are read.</summary>
    /// <param name="session">The answer to a new session. Time and names are added to it.</param>
    public void OfferGame(Dictionary<string, object?> session)
    {
        _session = session;
        PraxelBuildConfig.DefaultAppUrl = _server.Address;
    }

    public void Dispose()
    {
        _server.Dispose();
        (PraxelBuildConfig.DefaultRuntimeURIs, PraxelBuildConfig.DefaultAccountServer, PraxelBuildConfig.DefaultAppUrl) = (null, null, null);
    }

    private void Answer(LocalRequest request)
    {
        // A page that has its own name lead to this machine would read all answers.
        if (request.Header("Host") != _server.Host)
        {
            request.Answer(421);
            return;
        }

        switch (request.Method, request.Path)
        {
            case ("GET", "/api/config/"): AnswerJson(request, File.ReadAllBytes(Path.Combine(_settings, "config.json"))); break;
            case ("GET", "/api/content/"): AnswerJson(request, ReadCatalog(ReadQuery(request.Query))); break;
            case ("POST", "/api/moderation/"): Moderate(request); break;
            case ("POST", "/account/create_guest_account") when _hasAccounts: AnswerJson(request, GuestAccounts.Create()); break;
            case ("POST", "/account/authenticate") when _hasAccounts:
                AnswerJson(request, GuestAccounts.Authenticate(ReadQuery(Encoding.UTF8.GetString(request.Body)).GetValueOrDefault("auth")));
                break;
            case ("POST", "/game/create_session") when _session is { } session: AnswerJson(request, BeginSession(session)); break;
            // Nothing is kept of what a story does.
            case ("POST", { } path) when _session is not null && path.StartsWith("/game/"): AnswerJson(request, "{}"u8); break;
            case ("GET", { } path) when path.StartsWith("/assets/"): _assets.Answer(request, path["/assets/".Length..]); break;
            case (not ("GET" or "POST"), _): request.Answer(405); break;
            default: request.Answer(404); break;
        }
    }

    private static void AnswerJson(LocalRequest request, ReadOnlySpan<byte> text) =>
        request.Answer(200, text, "Content-Type: application/json\r\n");

    private static byte[] BeginSession(Dictionary<string, object?> session) => Encoding.UTF8.GetBytes(Json.Write(new Dictionary<string, object?>(session)
    {
        ["now_ticks"] = DateTime.UtcNow.Ticks.ToString(CultureInfo.InvariantCulture),
        ["sid"] = Guid.NewGuid().ToString("N"), ["session_token"] = Guid.NewGuid().ToString("N"),
    }));

    private byte[] ReadCatalog(Dictionary<string, string> query)
    {
        byte[] text = File.ReadAllBytes(Path.Combine(_stories, "catalog.json"));
        string? only = query.GetValueOrDefault("series"), without = query.GetValueOrDefault("exclude_series");
        if (only is null && without is null) return text;
        var catalog = (Dictionary<string, object?>)Json.Read(Encoding.UTF8.GetString(text))!;
        catalog["children"] = ((List<object?>)catalog["children"]!)
            .Where(series => series is Dictionary<string, object?> node && node["id"] is string id && (only ?? id) == id && id != without)
            .ToList();
        return Encoding.UTF8.GetBytes(Json.Write(catalog));
    }

    private void Moderate(LocalRequest request)
    {
        string? message = null;
        try
        {
            message = (Json.Read(Encoding.UTF8.GetString(request.Body)) as Dictionary<string, object?>)?.GetValueOrDefault("message") as string;
        }
        catch (System.Text.Json.JsonException)
        {
        }

        if (message is null) request.Answer(400);
        else AnswerJson(request, _unwanted.Value.IsMatch(message) ? """{"result": "rejected"}"""u8 : """{"result": "accepted"}"""u8);
    }

    private static Dictionary<string, string> ReadQuery(string query)
    {
        var fields = new Dictionary<string, string>();
        foreach (string field in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = [.. field.Split('=', 2).Select(part => Uri.UnescapeDataString(part.Replace('+', ' ')))];
            fields.TryAdd(parts[0], parts.ElementAtOrDefault(1) ?? "");
        }

        return fields;
    }

    /// <summary>Whole words, in any case.</summary>
    private static Regex AnyOf(IEnumerable<string> words)
    {
        string choices = string.Join('|', words.Select(word => word.Trim()).Where(word => word.Length > 0).Select(Regex.Escape));
        return new Regex(choices.Length == 0 ? "(?!)" : $@"(?<!\w)(?:{choices})(?!\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
    }
}

internal static class Answers
{
    /// <summary>Sends a whole answer.</summary>
    /// <param name="headers">Each ends with a line break.</param>
    public static void Answer(this LocalRequest request, int status, ReadOnlySpan<byte> body = default, string headers = "")
    {
        request.AnswerHead(status, body.Length, headers);
        request.Send(body);
    }

    /// <summary>
    /// Answers with a status and headers. There is always a length: an answer without any header would count as a lost connection.
    /// </summary>
    public static void AnswerHead(this LocalRequest request, int status, long length, string headers) => request.Send(Encoding.ASCII.GetBytes(
        string.Create(CultureInfo.InvariantCulture, $"HTTP/1.1 {status} \r\nConnection: close\r\n{headers}Content-Length: {length}\r\n\r\n")));
}
