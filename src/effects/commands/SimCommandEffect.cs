using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Server;

namespace CV.Praxel;

/// <summary>Sends a command to the simulations that know it, and waits until it was carried out.</summary>
public class SimCommandEffect : Effect
{
    /// <summary>The name under which a scope has the handler of its commands.</summary>
    public const string HandlerKey = "sim_command_handler";

    public Expression? Name;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    /// <summary>Only kept: nothing here depends on it.</summary>
    public Expression? BlockingTask, SimName;

    public Dictionary<string, Expression>? Params;
    public ProtoEffect? OnSuccess, OnError;

    /// <summary>Run when the command was carried out, after what waits behind it.</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<SimCommandEffect> Stored = new(Effect.Stored)
    {
        { "BlockingTask", effect => ref effect.BlockingTask },
        { "Effects", effect => ref effect.Effects },
        { "Name", effect => ref effect.Name },
        { "OnError", effect => ref effect.OnError },
        { "OnSuccess", effect => ref effect.OnSuccess },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
        { "SimName", effect => ref effect.SimName },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (context.ScriptGet(HandlerKey) is not Handler handler) return;
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExp, context);
        string name = Name!.Evaluate<string>(context);
        Hold.Wait(context.TaskManager(), hold => handler.ProcessCommand(name, parameters, () =>
        {
            // An effect that was cancelled meanwhile has no queue any more.
            if (hold.IsOver) return;
            Effects.QueueAll(context);
            hold.Release();
        }, SimCommandEffectHelperExtensions.Dispatcher(context, OnSuccess, OnError)), this, Awaited.Command);
    }

    /// <summary>Takes the commands of a scope.</summary>
    public interface Handler
    {
        /// <param name="onResponse">Takes the answer of the server.</param>
        void ProcessCommand(string name, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse);
    }
}

/// <summary>Sends an action that stands where it is sent to the simulations that it names, and waits for them.</summary>
public class SimActionEffect : Effect
{
    /// <summary>The name under which a scope has the handler of its actions.</summary>
    public const string HandlerKey = "sim_action_handler";

    /// <summary>The action's number among those of the content.</summary>
    public int ID;

    /// <summary>Only kept: nothing here depends on it.</summary>
    public Expression? RequiresSync, ServerFirst, FetchParam;

    /// <inheritdoc cref="RequiresSync"/>
    public ExpressionMap? FetchChild;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    /// <summary>One simulation or several.</summary>
    public Expression? SimName;

    public Dictionary<string, Expression>? Params;
    public ProtoEffect? OnSuccess, OnError;

    public static new readonly StoredMembers<SimActionEffect> Stored = new(Effect.Stored)
    {
        { "FetchChild", effect => ref effect.FetchChild },
        { "FetchParam", effect => ref effect.FetchParam },
        { "ID", effect => ref effect.ID },
        { "OnError", effect => ref effect.OnError },
        { "OnSuccess", effect => ref effect.OnSuccess },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
        { "RequiresSync", effect => ref effect.RequiresSync },
        { "ServerFirst", effect => ref effect.ServerFirst },
        { "SimName", effect => ref effect.SimName },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        string[]? names = SimName.EvaluateAsArrayOrNull<string>(context);
        if (names is null) throw new InvalidOperationException($"Unable to find the simulations of action {ID}: {SimName}");
        if (context.ScriptGet(HandlerKey) is not Handler handler) return;
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExp, context);
        Hold.Wait(
            context.TaskManager(),
            hold => handler.ProcessAction(
                names, ID, parameters, hold.Release, SimCommandEffectHelperExtensions.Dispatcher(context, OnSuccess, OnError)),
            this, Awaited.Command);
    }

    /// <summary>Takes the actions of a scope.</summary>
    public interface Handler
    {
        /// <param name="onResponse">Takes the answer of the server.</param>
        void ProcessAction(
            string[]? simNames, int id, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse);
    }
}

public static class SimCommandEffectHelperExtensions
{
    /// <summary>Runs the block for a server's answer: for an error with "error_code" and "error_message", else with "response".</summary>
    public static void DispatchResponse(Response response, IScriptInspectable? context, ProtoEffect? onSuccess, ProtoEffect? onError)
    {
        if (response.IsError) onError?.Queue(context, "error_code", response.ErrorCode, "error_message", response.ErrorMessage);
        else onSuccess?.Queue(context, "response", response.JSONObject);
    }

    /// <summary>Null where no block waits for the answer.</summary>
    internal static Action<object?>? Dispatcher(IScriptInspectable? context, ProtoEffect? onSuccess, ProtoEffect? onError)
    {
        if (onSuccess is null && onError is null) return null;
        return response =>
        {
            if (response is Response answer) DispatchResponse(answer, context.WhenLate(), onSuccess, onError);
        };
    }
}
