using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>An action of an object or a simulation: its requirements, its costs, and the effects that perform it.</summary>
public class ProtoSimAction : ProtoScriptedObject
{
    public Requirement? ActionRequirement;
    public ProtoSimAction? Base;

    /// <inheritdoc cref="ProtoEffect.BaseEffects"/>
    public List<List<IExecutable>>? BaseEffects;

    /// <summary>The declared parameters, which are checked before the action runs.</summary>
    public ProtoParams? BlockParams;

    public List<Cost>? Costs;

    /// <summary>The names of the actions that it takes as an object's <see cref="ProtoScriptedObject.DefaultActionHandler"/>.</summary>
    public Expression? Dispatch;

    public List<IExecutable>? Effects;

    /// <summary>The scope that hears that the action begins and ends. None if not said.</summary>
    public Expression? EventScope;

    public static new readonly StoredMembers<ProtoSimAction> Stored = new(ProtoScriptedObject.Stored)
    {
        { "ActionRequirement", "action_requirement", proto => ref proto.ActionRequirement },
        { "Base", "base", proto => ref proto.Base },
        { "BaseEffects", "base_effects", proto => ref proto.BaseEffects },
        { "BlockParams", "block_params", proto => ref proto.BlockParams },
        { "Costs", "costs", proto => ref proto.Costs },
        { "Dispatch", "dispatch", proto => ref proto.Dispatch },
        { "Effects", "effects", proto => ref proto.Effects },
        { "EventScope", "event_scope", proto => ref proto.EventScope },
        Functions(null),
    };

    /// <summary>All that scripts read of those actions that don't show their content.</summary>
    protected static readonly ScriptMembers<ProtoSimAction> ClosedMembers = Functions(ProtoBase.Stored.Script)
        .Value("base", proto => proto.Base)
        .Value("proto_id", proto => proto.ProtoID);

    protected override StoredMembers Members => Stored;

    /// <summary>Runs the action, whether it may run or not. Only its parameters must be right.</summary>
    /// <param name="trigger">The event that caused it.</param>
    public void Execute(ScriptedObject parent, IScriptInspectable? context, Dictionary<string, object?>? parameters, Event? trigger) =>
        SimAction.Create(parent, this, ValidParameters(context, parameters), trigger).Execute(BuildExecutionContext(context, parameters));

    /// <inheritdoc cref="Execute(ScriptedObject, IScriptInspectable, Dictionary{string, object}, Event)"/>
    public void Execute(Simulation sim, IScriptInspectable? context, Dictionary<string, object?>? parameters, Event? trigger) =>
        SimAction.Create(sim, this, ValidParameters(context, parameters), trigger).Execute(BuildExecutionContext(context, parameters));

    /// <summary>Whether the action may run, and if not, why.</summary>
    /// <param name="requirementErrors">Takes the texts that say what is required.</param>
    /// <param name="costErrors">Takes the texts that say what can't be paid.</param>
    public EvalResult Evaluate(
        IScriptInspectable? context, Dictionary<string, object?>? parameters, List<LocalizedString>? requirementErrors = null,
        List<LocalizedString>? costErrors = null)
    {
        if (ActionRequirement is null && Costs is null) return EvalResult.Passed;
        if (BuildProxy(context, parameters) is not { } proxy) return EvalResult.ParameterValidationFailed;
        var result = EvalResult.Passed;
        if (ActionRequirement?.Evaluate(proxy, requirementErrors) == false) result |= EvalResult.ActionRequirementsFailed;
        if (!Costs.EvaluateAll(proxy, costErrors)) result |= EvalResult.CostsFailed;
        return result;
    }

    public bool CanExecute(IScriptInspectable? context, Dictionary<string, object?>? parameters, List<LocalizedString>? errors = null) =>
        CanExecute(context, parameters, errors, errors);

    public bool CanExecute(
        IScriptInspectable? context, Dictionary<string, object?>? parameters, List<LocalizedString>? requirementErrors,
        List<LocalizedString>? costErrors) =>
        Evaluate(context, parameters, requirementErrors, costErrors) == EvalResult.Passed;

    /// <summary>Whether the requirement is met. Wrong parameters don't count.</summary>
    public bool MeetActionReqs(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        Evaluate(context, parameters, []).ActionRequirementsMet();

    /// <summary>Null for wrong parameters.</summary>
    public List<Cost.Data>? GetCosts(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        BuildProxy(context, parameters) is { } proxy ? Costs.EvaluateCosts(proxy, null) : null;

    public bool CostsMet(IScriptInspectable? context, Dictionary<string, object?>? costParams, bool allowPurchases = false) =>
        Costs is null || GetCosts(context, costParams) is { } costs && (allowPurchases || costs.TrueForAll(static cost => cost.CostMet));

    /// <summary>One of the named requirements. Null where the definition has none at all.</summary>
    public bool? EvalRequirement(IScriptInspectable? context, string requirementName, Dictionary<string, object?>? parameters) =>
        Requirements is null ? null
        : Requirements.GetOrDefault(requirementName) is { } requirement && BuildProxy(context, parameters) is { } proxy
            && requirement.Evaluate(proxy, null);

    /// <summary>Adds the defaults of parameters that aren't given. False when the result isn't what the action takes.</summary>
    public bool BuildAndValidateParameters(
        IScriptInspectable? context, Dictionary<string, object?>? parameters, out Dictionary<string, object?>? actionParams)
    {
        actionParams = parameters.Merged(Params, context, "params");
        return BlockParams is null || BlockParams.Validate(context, actionParams, out actionParams);
    }

    /// <summary>The scope in which the effects run.</summary>
    public Context BuildExecutionContext(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        Context.Create(context).SetNamedEffect("base_effects", BaseEffects);

    /// <summary>
    /// The scope for requirements and costs, which are asked before there is a run. They read the parameters as members of "action", as the
    /// effects will.
    /// </summary>
    public Context BuildProxyContext(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        Dictionary<string, object?> action = new() { ["params"] = parameters, ["proto"] = this };
        return BuildExecutionContext(context, parameters).Set("action", Context.Create(action.Merge(parameters)));
    }

    private Dictionary<string, object?>? ValidParameters(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        BuildAndValidateParameters(context, parameters, out Dictionary<string, object?>? valid)
            ? valid
            : throw new InvalidOperationException("Action parameter validation failed");

    /// <summary>Null for wrong parameters.</summary>
    private Context? BuildProxy(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        BuildAndValidateParameters(context, parameters, out Dictionary<string, object?>? valid) ? BuildProxyContext(context, valid) : null;

    /// <summary>The functions that scripts call on an action. They get the caller's scope, and their arguments as expressions.</summary>
    private static ScriptMembers<ProtoSimAction> Functions(ScriptMembers? inherited) => new ScriptMembers<ProtoSimAction>(inherited)
        .Function("build_proxy_context", proto => proto.ScriptBuildProxyContext, false)
        .Function("can_execute", proto => proto.ScriptCanExecute, false)
        .Function("eval_requirement", proto => proto.ScriptEvalRequirement, false)
        .Function("get_costs", proto => proto.ScriptGetCosts, false)
        .Function("meet_action_reqs", proto => proto.ScriptMeetActionReqs, false);

    private Context? ScriptBuildProxyContext(IScriptInspectable? context, Expression? parameters = null) =>
        BuildProxy(context, MapOf(parameters, context));

    private bool ScriptCanExecute(IScriptInspectable? context, Expression? parameters = null) =>
        CanExecute(context, MapOf(parameters, context));

    private bool? ScriptEvalRequirement(IScriptInspectable? context, Expression requirementName, Expression? parameters = null) =>
        EvalRequirement(context, requirementName.Evaluate<string>(context), MapOf(parameters, context));

    private List<Cost.Data>? ScriptGetCosts(IScriptInspectable? context, Expression parameters) =>
        GetCosts(context, MapOf(parameters, context));

    private bool ScriptMeetActionReqs(IScriptInspectable? context, Expression parameters) =>
        MeetActionReqs(context, MapOf(parameters, context));

    private static Dictionary<string, object?>? MapOf(Expression? parameters, IScriptInspectable? context) =>
        parameters?.Evaluate<Dictionary<string, object?>?>(context);

    [Flags]
    public enum EvalResult
    {
        Passed = 0,
        CostsFailed = 1,
        ActionRequirementsFailed = 2,

        /// <summary>Wrong parameters. Requirements and costs weren't asked.</summary>
        ParameterValidationFailed = 4,
    }
}

public static class ProtoSimActionHelpers
{
    public static bool Passed(this ProtoSimAction.EvalResult result) => result == ProtoSimAction.EvalResult.Passed;

    public static bool RequirementsMet(this ProtoSimAction.EvalResult result) => result.ActionRequirementsMet();

    public static bool ActionRequirementsMet(this ProtoSimAction.EvalResult result) =>
        (result & ProtoSimAction.EvalResult.ActionRequirementsFailed) == 0;

    public static bool CostsMet(this ProtoSimAction.EvalResult result) => (result & ProtoSimAction.EvalResult.CostsFailed) == 0;
}
