using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using System.Threading;
using CV.Core;
using Stage.Tests;
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Tests.Platform.Accounts;

/// <summary>
/// The studio's account and stats servers and the two outside services, each below a path of its own. It knows what it has given out, and
/// remembers all secrets.
/// </summary>
internal sealed class LoginServer : IDisposable
{
    private readonly Lock _lock = new();
    private readonly LoopbackServer _server;
    private readonly Dictionary<string, string> _accounts = [];
    private readonly Dictionary<(string Provider, string User), string> _bindings = [];
    private readonly List<string> _asked = [];

    /// <summary>Of the outside services: access and refresh token by id.</summary>
    private readonly Dictionary<string, (string Access, string Refresh)> _sessions = [];

    private int _last = 100;

    public LoginServer() => _server = new LoopbackServer(Answer, canFallSilent: true);

    /// <summary>The outside services' answer to an access token that has run out.</summary>
    public static object Expired => Problem(222100);

    public string Address => _server.Address;

    /// <summary>All tokens, codes and passwords that came or went.</summary>
    public ConcurrentBag<string> Secrets { get; } = [];

    /// <summary>Answers to the next requests, in place of its own. A number is a status without a body, and at a <c>|</c> the server falls silent.</summary>
    public ConcurrentQueue<object> Next { get; } = [];

    /// <summary>Answers every request in place of the others, while it is there.</summary>
    public string? Always { get; set; }

    /// <summary>The body of the last request.</summary>
    public string LastBody => _server.Requests.Last().Split("\r\n\r\n", 2)[1];

    public string[] Requests => [.. _server.Requests];

    /// <summary>The requests since the last call, without "/account/".</summary>
    public string TakeAsked()
    {
        lock (_lock)
        {
            string asked = string.Join(' ', _asked);
            _asked.Clear();
            return asked;
        }
    }

    /// <summary>Gives a user of a provider an account.</summary>
    public string Bind(string provider, string user)
    {
        lock (_lock) return _bindings[(provider, user)] = NewId();
    }

    /// <summary>The access tokens of the outside services have run out.</summary>
    public void Expire()
    {
        lock (_lock)
        {
            foreach ((string id, (_, string refresh)) in _sessions) _sessions[id] = ("", refresh);
        }
    }

    public string NewSecret()
    {
        string secret = $"secret-{Guid.NewGuid():n}";
        Secrets.Add(secret);
        return secret;
    }

    /// <summary>An error of the outside services.</summary>
    public static object Problem(int code) => (403, $$"""{ "error": { "code": {{code}} } }""");

    public void Dispose() => _server.Dispose();

    private static string Text(Table? data, string key) => data?.GetValueOrDefault(key) as string ?? "";

    private string NewId() => $"{++_last}";

    private byte[] Answer(string request)
    {
        lock (_lock)
        {
            string[] target = request.Split(' ')[1].Split('?');
            _asked.Add(target[0].StartsWith("/account/") ? target[0]["/account/".Length..] : $"{request.Split(' ')[0]} {target[0]}");
            string body = request.Split("\r\n\r\n", 2)[1];
            object answer = Next.TryDequeue(out object? told) ? told : (object?)Always ?? (target[0].StartsWith("/account/")
                ? AnswerAccount(target[0]["/account/".Length..], body)
                : AnswerService(target[0].Split('/', StringSplitOptions.RemoveEmptyEntries), request.Split(' ')[0], request, body));
            return answer is int status ? LoopbackServer.Answer([], status)
                : answer is (int code, string problem) ? LoopbackServer.Answer(Encoding.UTF8.GetBytes(problem), code)
                : LoopbackServer.Answer(Encoding.UTF8.GetBytes(answer as string ?? Json.Write(answer)));
        }
    }

    private Table AnswerAccount(string command, string body)
    {
        Dictionary<string, string> form = body.Split('&').Select(field => field.Split('=')).ToDictionary(field => field[0], field => Uri.UnescapeDataString(field[1]));
        var auth = (Table?)Json.Read(form.GetValueOrDefault("auth", "null"));
        var binding = (Table?)Json.Read(form.GetValueOrDefault("binding", "null"));
        foreach (Table? data in new[] { auth, binding })
        {
            if (Text(data, "token") is { Length: > 0 } token) Secrets.Add(token);
        }

        if (command == "create_guest_account") return Admit(NewId());
        bool isAccount = auth!.ContainsKey("cvid");
        string? account = isAccount ? _accounts.GetValueOrDefault(Text(auth, "token")) : _bindings.GetValueOrDefault((Text(auth, "provider"), Text(auth, "uuid")));
        if (account is null || isAccount && account != Text(auth, "cvid")) return new Table { ["error"] = isAccount ? "Unauthorized" : "UnboundProviderUUID" };
        if (command == "authenticate") return Admit(account);

        (string, string) user = (Text(binding, "provider"), Text(binding, "uuid"));
        if (_bindings.GetValueOrDefault(user, account) != account && !form.ContainsKey("merge"))
            return new Table { ["error"] = "ExistingAuthBinding", ["cvid"] = _bindings[user] };
        _bindings[user] = account;
        return Admit(account);
    }

    /// <summary>Both services answer alike, but for their names.</summary>
    private object AnswerService(string[] path, string method, string request, string body)
    {
        Table? fields = string.IsNullOrWhiteSpace(body) ? null : (Table?)Json.Read(body);
        string service = path[0];
        if (service == "stats") return path[1] == "stat" ? "" : new Table { ["sid"] = NewId(), ["token"] = NewSecret() };
        switch (method, path[2..])
        {
            case ("GET", ["users", var id]):
                return request.Contains($"Authorization: Bearer {_sessions[id].Access}\r") ? new Table { ["accountType"] = id.Split('-')[1] } : Expired;
            case ("POST", ["tokens"]) or ("POST", ["tokens", "refresh"]):
                string owner = _sessions.First(session => session.Value.Refresh == Text(fields, "refreshToken")).Key;
                _sessions[owner] = (NewSecret(), Text(fields, "refreshToken"));
                return new Table { ["accessToken"] = _sessions[owner].Access };
            case ("PUT", _):
                return "";
            case ("POST", _):
                string user = $"{service}-{(path[2] == "auth" ? "full" : "anonymous")}-{NewId()}";
                (string access, string refresh) = _sessions[user] = (NewSecret(), NewSecret());
                var tokens = new Table { ["accessToken"] = access, ["refreshToken"] = refresh };
                return service == "uno"
                    ? new Table { ["dodID"] = user, ["accountType"] = user.Split('-')[1], ["tokens"] = tokens }
                    : new Table(tokens) { ["umbrellaID"] = user, ["accounts"] = new List<object?>() };
            default:
                return 404;
        }
    }

    private Table Admit(string account)
    {
        string token = NewSecret();
        _accounts[token] = account;
        return new Table { ["cvid"] = account, ["token"] = token };
    }
}
