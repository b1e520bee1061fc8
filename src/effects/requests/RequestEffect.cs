using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Server;

namespace CV.Praxel;

/// <summary>Asks a server, and makes the caller wait for the answer.</summary>
public abstract class RequestEffect : Effect
{
    /// <summary>The name under which a scope has the maker of its requests.</summary>
    public const string FactoryKey = "request_factory";

    /// <summary>The name under which a scope has the sender of its requests.</summary>
    public const string ProcessorKey = "request_processor";

    /// <summary>Shown while the answer is on its way.</summary>
    public Expression? Message;

    /// <summary>How long it takes until the message is shown: 3 seconds if this doesn't say.</summary>
    public Expression? MessageDelay;

    /// <summary>Run when the answer is there. They know it as "response", or as "error".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<RequestEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Message", effect => ref effect.Message },
        { "MessageDelay", effect => ref effect.MessageDelay },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// The session's own servers get what they need to know of the player. Any other one gets only what the story sends, and its answer
    /// reaches only the story. One that came from the internet asks nobody else on the player's own network.
    /// </summary>
    protected void Request(
        IScriptInspectable? context, UserRequestType type, string? host, string? endpoint, Dictionary<string, string>? headers,
        Dictionary<string, string>? fields, object? body, Request.Verb verb)
    {
        if (context.ScriptGet(FactoryKey) is not IRequestFactory factory) return;
        if (context.ScriptGet(ProcessorKey) is not IUserRequestProcessor processor) return;

        endpoint ??= "";
        if (body is not null) body = Json.Read(Json.Write(body, GameJson.CustomSerializer));
        Request? request = host is null ? factory.CreateRequest(null, endpoint, headers, fields, body, verb) : null;
        Uri? address = AddressOf(request?.URL ?? host + endpoint);
        bool isOwn = address is not null && factory.Serves(address);
        if (isOwn) request ??= factory.CreateRequest(host, endpoint, headers, fields, body, verb);
        else request = Plain(request?.Host ?? host!, endpoint, headers, fields, body, verb);
        // A server of the session may lead on to others.
        request.Origin = isOwn ? address : factory.Origin;

        UIManager? shown = Message is null ? null : UIManager.Instance;
        string? message = Message.EvaluateAs<string>(context);
        if (string.IsNullOrEmpty(message)) message = BuiltInStrings.Instance.CONNECTING?.ToString();
        shown?.ShowConnectingPopUp(
            "", message, (float)MessageDelay.EvaluateAs(context, TimeSpan.FromSeconds(3)).TotalSeconds);
        ServerQuestion.Ask<Response>(
            context, this,
            answer =>
            {
                if (isOwn) processor.ProcessUserRequest(type, request, answer);
                else if (address is not null) RequestManager.StartRequest(request, answer);
                else answer(Response.Unsent(request, $"Stories can't send anything to '{request.URL}'"));
            },
            request.Abort,
            response => Effects.QueueAll(
                response is null ? context.With("error", "No answer")
                : response.IsError ? context.With("error", response.ErrorMessage)
                : context.With("response", response.JSONObject)),
            shown is null ? null : shown.HideConnectingPopUp);
    }

    /// <summary>Null for what isn't on the net. A path alone would be a file's address on some systems.</summary>
    private static Uri? AddressOf(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out Uri? address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps)
            ? address
            : null;

    private static Request Plain(
        string host, string endpoint, Dictionary<string, string>? headers, Dictionary<string, string>? fields, object? body, Request.Verb verb)
    {
        var request = new Request(host, endpoint, verb);
        if (body is not null) request.SetJsonBody(body);
        foreach ((string name, string value) in headers ?? []) request.AddHeader(name, value);
        foreach ((string name, string value) in fields ?? []) request.AddField(name, value);
        return request;
    }
}

/// <summary>Asks the game's server for data of the session.</summary>
public class FetchDataEffect : RequestEffect
{
    /// <summary>The arguments of each thing that is asked for.</summary>
    public Dictionary<string, ExpressionMap>? Fetch;

    public static new readonly StoredMembers<FetchDataEffect> Stored = new(RequestEffect.Stored)
    {
        { "Fetch", effect => ref effect.Fetch },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Dictionary<string, object?>? fetched = Fetch?.ToDictionary(pair => pair.Key, object? (pair) => pair.Value.Evaluate(context));
        var fields = new Dictionary<string, string> { ["fetch"] = Json.Write(fetched, GameJson.CustomSerializer) };
        Request(context, UserRequestType.Queue, null, "/game/fetch_session_data", null, fields, null, CV.Server.Request.Verb.Auto);
    }
}

/// <summary>Sends the requests of scripts.</summary>
public interface IUserRequestProcessor
{
    /// <param name="callback">Gets exactly one answer.</param>
    void ProcessUserRequest(UserRequestType type, Request request, Action<Response?>? callback);
}
