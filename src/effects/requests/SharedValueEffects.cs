using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Server;

namespace CV.Praxel;

/// <summary>Lets the server change values that players share.</summary>
public class ModifySharedValuesEffect : Effect
{
    /// <summary>Whether later actions depend on this one. They do unless told otherwise.</summary>
    public Expression? Dependent;

    public Dictionary<string, Expression>? Params;
    public ProtoSharedValueOperation? Operation;
    public ProtoEffect? OnSucceed, OnFail;

    public static new readonly StoredMembers<ModifySharedValuesEffect> Stored = new(Effect.Stored)
    {
        { "Dependent", effect => ref effect.Dependent },
        { "OnFail", effect => ref effect.OnFail },
        { "OnSucceed", effect => ref effect.OnSucceed },
        { "Operation", effect => ref effect.Operation },
        { "Params", effect => ref effect.Params },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ProtoSharedValueOperation operation = Operation ?? throw new InvalidOperationException("No operation on shared values");
        var request = new Dictionary<string, object?>
        {
            ["id"] = operation.ID, ["params"] = Params.Evaluate(context).Merge(operation.Params, context),
        };
        if (context.ScriptGetOrDefault<string>("value_scope") == "UX") AskServer(operation, request, context);
        else if (context.ScriptGet("sim") is Simulation sim && context.ScriptGet(IServerActionHandler.Key) is IServerActionHandler handler)
            handler.PublishServerAction("modify_shared_state", operation.Decode(request, null, sim), Dependent?.Evaluate<bool>(context) ?? true);
    }

    /// <summary>The caller doesn't wait.</summary>
    private void AskServer(ProtoSharedValueOperation operation, Dictionary<string, object?> payload, IScriptInspectable? context)
    {
        if (context.ScriptGet(RequestEffect.FactoryKey) is not IRequestFactory factory) return;
        if (context.ScriptGet(RequestEffect.ProcessorKey) is not IUserRequestProcessor processor) return;
        if (operation.EvaluateValueSharedKeyParams(context) is { } keys) payload["key_params"] = keys;
        var fields = new Dictionary<string, string>
        {
            ["payload"] = Json.Write(payload, GameJson.CustomSerializer),
            ["user"] = operation.FetchSim?.Evaluate<bool>(context) == true ? "true" : "false",
        };
        Request request = factory.CreateRequest(null, "/game/shared/execute", null, fields, null, Request.Verb.Auto);
        processor.ProcessUserRequest(UserRequestType.Queue, request, response =>
        {
            if (response is null or { IsError: true }) OnFail?.Queue(context.WhenLate(), "error", response?.ErrorMessage);
            else OnSucceed?.Queue(context.WhenLate(), "response", response.JSONObject);
        });
    }
}

/// <summary>Asks the server for the present contents of values that players share.</summary>
public class RefreshSharedValuesEffect : RequestEffect
{
    public Expression? Values;

    public static new readonly StoredMembers<RefreshSharedValuesEffect> Stored = new(RequestEffect.Stored)
    {
        { "Values", effect => ref effect.Values },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        object? values = Values?.Evaluate(context);
        if (values.UnwrapGettable() is null)
        {
            if (Values is not OptionalExpression) throw new InvalidOperationException($"Unable to find values: {Values}");
            Effects.QueueAll(context.With("response", null));
            return;
        }
        var fetched = new Dictionary<string, object?>
        {
            ["shared_values"] = ScriptConvert.ConvertToArray<ISharedValue?>(values).OfType<ISharedValue>().GetSharedKeyParams(),
        };
        var fields = new Dictionary<string, string> { ["fetch"] = Json.Write(fetched, GameJson.CustomSerializer) };
        Request(context, UserRequestType.Queue, null, "/game/fetch_session_data", null, fields, null, CV.Server.Request.Verb.Auto);
    }
}

/// <summary>Takes what simulations ask of a server.</summary>
public interface IServerActionHandler
{
    /// <summary>The scope's name for it.</summary>
    const string Key = "server_action_handler";

    void PublishServerAction(string name, Dictionary<string, object?>? payload, bool dependent);
}
