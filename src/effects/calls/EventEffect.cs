using System;
using System.Collections.Generic;
using System.IO;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Publishes an event.</summary>
public class EventEffect : Effect
{
    /// <summary>One name or several.</summary>
    public Expression? EventName;

    /// <summary>One scope or several, where they aren't the caller's.</summary>
    public Expression? Scope;

    public Expression? GlobalScope, Dispatcher, Log;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<EventEffect> Stored = new(Effect.Stored)
    {
        { "Dispatcher", effect => ref effect.Dispatcher },
        { "EventName", effect => ref effect.EventName },
        { "GlobalScope", effect => ref effect.GlobalScope },
        { "Log", effect => ref effect.Log },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
        { "Scope", effect => ref effect.Scope },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        this.CountSteps(context);
        if ((Dispatcher.EvaluateAs<IEventDispatcher>(context) ?? context.ScriptGet("event_dispatcher") as IEventDispatcher) is not { } dispatcher)
        {
            LogWarning("EventEffect: dispatcher is null. No event published.");
            return;
        }
        string[] names = FindNames(context);
        if (Array.TrueForAll(names, string.IsNullOrEmpty))
        {
            LogWarning("EventEffect: names is null or empty. No event published.");
            return;
        }
        Dictionary<string, object?>? parameters = FindParameters(context);
        var published = new NamedEvent(names, parameters);
        if (GlobalScope.EvaluateAs<bool>(context))
        {
            dispatcher.Publish(published);
            return;
        }
        object? found = Scope is null
            ? context.ScriptGet("event_scope")
            : Scope.Evaluate(context.With("global", CV.Core.GlobalScope.Instance));
        IEventScope?[] scopes = found.UnwrapGettable() is null ? [] : ScriptConvert.ConvertToArray<IEventScope?>(found);
        if (scopes.Length == 0)
        {
            LogWarning($"EventEffect: scopes is null or empty. No event published. names={string.Join(", ", names)}");
            return;
        }
        dispatcher.Publish(published, scopes is [CV.Core.GlobalScope] ? [] : scopes);
        if (Log?.Evaluate<bool>(context) == true)
            LogEffect.Log(LogEffect.LogType.Log, true, string.Join(", ", names), parameters.Merged("scope", scopes));
    }

    public override string DebugDesc() => $"(EventEffect ({ScriptFunctions.Print(EventName)}))";

    public static void LogWarning(string text) => Stage.Log.Error(text);

    private string[] FindNames(IScriptInspectable? context)
    {
        Exception failure;
        try
        {
            return EventName.EvaluateAsArray<string>(context) ?? [];
        }
        catch (Exception error)
        {
            failure = error;
        }
        throw new InvalidDataException("Failed to parse Event Name.  Did you forget single-quotes?", failure);
    }

    /// <summary>An event of an action carries it.</summary>
    private Dictionary<string, object?>? FindParameters(IScriptInspectable? context)
    {
        Dictionary<string, object?>? parameters = Params.Evaluate(context)
            .Merge(ParamsExpression?.Evaluate<Dictionary<string, object?>?>(context));
        if (parameters?.ContainsKey("action") == true) return parameters;
        object? action = context.ScriptGet("action") as SimAction ?? context.ScriptGet("event").ScriptGet("action") as SimAction;
        return action is null ? parameters : parameters.Merge("action", action);
    }
}
