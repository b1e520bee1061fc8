using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>What something costs: an amount of a value, and further costs.</summary>
public class Cost : ProtoNamed
{
    public Expression? Amount;
    public List<Cost>? Costs;

    /// <summary>Says that the cost can't be paid.</summary>
    public Expression? Message;

    public Dictionary<string, Expression>? Params;

    /// <summary>Gives the costs that count in place of this one.</summary>
    public Expression? Ref;

    /// <summary>What those costs see first.</summary>
    public Expression? RefContext;

    /// <summary>The value that pays.</summary>
    public Expression? Resource;

    public static new readonly StoredMembers<Cost> Stored = new(ProtoNamed.Stored, script_: ProtoBase.Stored.Script)
    {
        { "Amount", "amount", cost => ref cost.Amount },
        { "Costs", cost => ref cost.Costs },
        { "Message", cost => ref cost.Message },
        { "Params", cost => ref cost.Params },
        { "Ref", cost => ref cost.Ref },
        { "RefContext", cost => ref cost.RefContext },
        { "Resource", "resource", cost => ref cost.Resource },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>Whether the cost can be paid.</summary>
    /// <param name="messages">Takes the texts that say what is missing.</param>
    public virtual bool Evaluate(IScriptInspectable? context, List<LocalizedString>? messages) =>
        throw new NotSupportedException("Cost.Evaluate is missing");

    /// <summary>Adds the amounts that the cost consists of to the list, or to a new one.</summary>
    public virtual List<Data>? EvaluateCost(IScriptInspectable? context, List<Data>? list) =>
        throw new NotSupportedException("Cost.EvaluateCost is missing");

    /// <summary>Pays, whether the cost can be paid or not.</summary>
    /// <param name="applied">Takes what was paid.</param>
    public virtual void Apply(IScriptInspectable? context, List<AppliedCost>? applied) =>
        throw new NotSupportedException("Cost.Apply is missing");

    /// <summary>An amount of a value, as a cost asks for it now.</summary>
    public readonly record struct Data(IValue? Resource, object? Amount, Cost Cost) : IScriptInspectable
    {
        private static readonly ScriptMembers<Data> _members = new ScriptMembers<Data>()
            .Value("amount", data => data.Amount)
            .Value("cost", data => data.Cost)
            .Value("cost_met", data => data.CostMet)
            .Value("resource", data => data.Resource);

        public bool CostMet => Resource is not null && Amount is not null && ScriptFunctions.GreaterThanOrEqualTo(Resource, Amount);

        public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
    }

    /// <summary>An amount that was paid.</summary>
    public class AppliedCost(IValue resource, object? amount) : IScriptInspectable
    {
        private static readonly ScriptMembers<AppliedCost> _members = new ScriptMembers<AppliedCost>()
            .Value("amount", cost => cost.Amount)
            .Value("resource", cost => cost.Resource);

        public IValue Resource { get; } = resource;

        public object? Amount { get; } = amount;

        public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
    }
}

public static class CostHelperExtensions
{
    /// <summary>Whether all costs can be paid. Those after the first that can't aren't asked.</summary>
    public static bool EvaluateAll(this List<Cost>? costs, IScriptInspectable? context, List<LocalizedString>? messages) =>
        costs is null || costs.TrueForAll(cost => cost.Evaluate(context, messages));

    /// <summary>All amounts in one list: the given one, or a new one.</summary>
    public static List<Cost.Data>? EvaluateCosts(this List<Cost>? costs, IScriptInspectable? context, List<Cost.Data>? list)
    {
        if (costs is null) return list;
        list ??= [];
        foreach (Cost cost in costs) cost.EvaluateCost(context, list);
        return list;
    }

    public static void ApplyAll(this List<Cost>? costs, IScriptInspectable? context, List<Cost.AppliedCost>? applied)
    {
        foreach (Cost cost in costs ?? []) cost.Apply(context, applied);
    }
}
