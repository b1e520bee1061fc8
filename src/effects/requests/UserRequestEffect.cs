using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Server;

namespace CV.Praxel;

/// <summary>Sends a request that the story describes.</summary>
public class UserRequestEffect : RequestEffect
{
    /// <summary>The session's own server, where there is none.</summary>
    public Expression? Host;

    public Expression? Endpoint, Headers;

    /// <summary>Gives further fields, as a map.</summary>
    public Expression? FieldsExp;

    public Dictionary<string, Expression>? Fields;

    /// <summary>Gives further entries of the body, as a map.</summary>
    public Expression? BodyExp;

    /// <summary>Sent as JSON.</summary>
    public ExpressionMap? Body;

    public Expression? Method;

    public UserRequestType _requestType;

    public static new readonly StoredMembers<UserRequestEffect> Stored = new(RequestEffect.Stored)
    {
        { "_requestType", effect => ref effect._requestType },
        { "Body", effect => ref effect.Body },
        { "BodyExp", effect => ref effect.BodyExp },
        { "Endpoint", effect => ref effect.Endpoint },
        { "Fields", effect => ref effect.Fields },
        { "FieldsExp", effect => ref effect.FieldsExp },
        { "Headers", effect => ref effect.Headers },
        { "Host", effect => ref effect.Host },
        { "Method", effect => ref effect.Method },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Request(
            context, _requestType, Host?.Evaluate<string?>(context), Endpoint?.Evaluate<string?>(context),
            Headers?.Evaluate<Dictionary<string, string>?>(context),
            Fields.Evaluate(context).Merge(FieldsExp, context)?.ToDictionary(pair => pair.Key, pair => GameJson.TextOf(pair.Value)!),
            Body?.Evaluate(context).Merge(BodyExp, context) ?? BodyExp.EvaluateAs<Dictionary<string, object?>>(context),
            Method?.Evaluate<Request.Verb>(context) ?? CV.Server.Request.Verb.Auto);
    }

    public override string ToString() => $"<{_requestType.ToString().ToLowerInvariant()}_request url=\"'{Host} + {Endpoint}'\"...";
}

public enum UserRequestType
{
    Send = 0,

    /// <summary>The request waits behind those that the session has to send already.</summary>
    Queue = 1,
}
