using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Raises an error.</summary>
public class ThrowEffect : Effect
{
    /// <summary>The name under which a scope has the handler of its errors.</summary>
    public const string HandlerName = "throw_handler";

    public Expression? Message;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<ThrowEffect> Stored = new(Effect.Stored)
    {
        { "Message", effect => ref effect.Message },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        string? message = Message?.Evaluate<string?>(context);
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExp, context);
        if (context.ScriptGet(HandlerName) is not Handler handler) throw new ThrowEffectException(message, parameters);
        handler.Throw(message, parameters);
    }

    /// <summary>Takes the errors of a scope, in place of raising them.</summary>
    public interface Handler
    {
        void Throw(string? message, Dictionary<string, object?>? parameters);
    }
}

/// <summary>An error that a story raises.</summary>
public class ThrowEffectException(string? message, IReadOnlyDictionary<string, object?>? parameters) : Exception(message)
{
    public IReadOnlyDictionary<string, object?>? Parameters { get; } = parameters;
}
