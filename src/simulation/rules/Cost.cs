using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A price: an amount of a value, and further costs.</summary>
public class Cost : ProtoNamed
{
    public Expression? Amount;
    public List<Cost>? Costs;

    /// <summary>Says that the cost can't be paid.</summary>
    public Expression? Message;

    public Dictionary<string, Expression>? Params;

    /// <summary>Gives the costs that count in place of this one.</summary>
    public Expression? Ref;

    /// <summary>The scope that the costs of <see cref="Ref"/> see first.</summary>
    public Expression? RefContext;

    /// <summary>The value that pays.</summary>
    public Expression? Resource;

    public static new readonly StoredMembers<Cost> Stored = new(ProtoNamed.Stored, script: ProtoBase.Stored.Script)
    {
        { "Amount", "amount", cost => ref cost.Amount },
        { "Costs", cost => ref cost.Costs },
        { "Message", cost => ref cost.Message },
        { "Params", cost => ref cost.Params },
        { "Ref", cost => ref cost.Ref },
        { "RefContext", cost => ref cost.RefContext },
        { "Resource", "resource", cost => ref cost.Resource },
        new ScriptMembers<Cost>()
            .Function("apply", cost => cost.ScriptApply, evaluateArgs: false)
            .Function("eval", cost => cost.ScriptEvaluate, evaluateArgs: false)
            .Function("get_cost_data", cost => cost.ScriptGetCostData, evaluateArgs: false),
    };

    protected override StoredMembers Members => Stored;

    /// <summary>Whether the cost can be paid.</summary>
    /// <param name="messages">Takes the texts that say what is missing.</param>
    public virtual bool Evaluate(IScriptInspectable? context, List<LocalizedString>? messages)
    {
        Reference.EnsureEnd(this, Name ?? Ref?.ToString());
        context = WithCost(context);
        if (Ref is not null)
        {
            return Follow(Ref, context) switch
            {
                Cost cost => cost.Evaluate(GetRefContext(context), messages),
                List<Cost> costs => costs.EvaluateAll(GetRefContext(context), messages),
                _ => true,
            };
        }

        bool isMet = Resource is null || CanPay(context);
        if (!isMet && messages is not null && MessageIn(context) is { } message) messages.Add(message);
        foreach (Cost cost in Costs ?? []) isMet &= cost.Evaluate(context, messages);
        return isMet;
    }

    /// <summary>Adds the amounts that the cost consists of to the list, or to a new one.</summary>
    public virtual List<Data>? EvaluateCost(IScriptInspectable? context, List<Data>? list)
    {
        Reference.EnsureEnd(this, Name ?? Ref?.ToString());
        context = context.With(Params.Evaluate(context));
        if (Ref is not null)
        {
            return Follow(Ref, context) switch
            {
                Cost cost => cost.EvaluateCost(GetRefContext(context), list),
                List<Cost> costs => costs.EvaluateCosts(GetRefContext(context), list),
                _ => null,
            };
        }

        list ??= [];
        if (Resource is not null || Amount is not null) list.Add(new Data(ResourceIn(context), AmountIn(context), this));
        foreach (Cost cost in Costs ?? []) cost.EvaluateCost(context, list);
        return list;
    }

    /// <summary>Pays, whether the cost can be paid or not.</summary>
    /// <param name="applied">Takes what was paid.</param>
    public virtual void Apply(IScriptInspectable? context, List<AppliedCost>? applied)
    {
        Reference.EnsureEnd(this, Name ?? Ref?.ToString());
        context = WithCost(context);
        if (Ref is not null)
        {
            switch (Follow(Ref, context))
            {
                case Cost cost:
                    cost.Apply(GetRefContext(context), applied);
                    break;
                case List<Cost> costs:
                    costs.ApplyAll(GetRefContext(context), applied);
                    break;
            }
            return;
        }

        if (ResourceIn(context) is { } resource && AmountIn(context) is { } amount)
        {
            resource.Set(ScriptFunctions.Sub(resource, amount));
            applied?.Add(new AppliedCost(resource, amount));
            context.ScriptGetOrDefault<Simulation>("sim")?.Publish(
                new NamedEvent("cost_applied", "resource", resource, "amount", amount));
        }
        Costs.ApplyAll(context, applied);
    }

    /// <param name="parameters">Gives names that the cost sees first.</param>
    public bool ScriptEvaluate(IScriptInspectable? context, Expression? parameters = null) =>
        Evaluate(context.With(parameters?.Evaluate<Dictionary<string, object?>?>(context)), null);

    public List<AppliedCost> ScriptApply(IScriptInspectable? context)
    {
        List<AppliedCost> applied = [];
        Apply(context, applied);
        return applied;
    }

    public IScriptInspectable? GetRefContext(IScriptInspectable? context) =>
        RefContext is null ? context : Context.Create(RefContext.Evaluate(context), context);

    /// <summary>The definition of the value that pays.</summary>
    public ProtoValue? GetResourceProto(IScriptInspectable? context) =>
        ScriptConvert.ConvertOrDefault<BaseValue>(Resource?.Evaluate(context))?.ProtoValue;

    private List<Data>? ScriptGetCostData(IScriptInspectable? context) => EvaluateCost(context, null);

    private Context WithCost(IScriptInspectable? context) => context.With(Params.Evaluate(context)).With("cost", this);

    private IValue? ResourceIn(IScriptInspectable? context) => ScriptConvert.ConvertOrDefault<IValue>(Resource?.Evaluate(context));

    /// <summary>The present amount, as a plain value: the one that it is read from may be the one that pays.</summary>
    private object? AmountIn(IScriptInspectable? context) => Amount?.Evaluate(context).UnwrapGettable();

    private bool CanPay(IScriptInspectable? context) =>
        ResourceIn(context) is { } resource && Amount is not null && Amount.TryEvaluate(context, out object? amount)
        && new Data(resource, amount.UnwrapGettable(), this).CostMet;

    private LocalizedString? MessageIn(IScriptInspectable? context) =>
        Message?.Evaluate<LocalizedString?>(context)
        ?? ScriptConvert.Convert<LocalizedString?>(
            context.ScriptGetOrDefault<IScriptInvokable>("default_cost_message")?.Invoke(context, this));

    /// <summary>A cost or a list of them.</summary>
    private static object? Follow(Expression reference, IScriptInspectable? context) => Reference.Follow(
        reference, context, static value => value as Cost ?? (object?)ScriptConvert.ConvertOrDefault<List<Cost>>(value),
        "Ref is not a Cost or List<Cost>");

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

    /// <summary>The first amount that can't be paid. "ignore_iap_cost" tells the costs that purchases don't count.</summary>
    public static bool FindFirstUnaffordableCost(this List<Cost>? costs, IScriptInspectable? context, out Cost.Data data) =>
        costs.EvaluateCosts(context.With("ignore_iap_cost", true), null).FindFirstUnaffordableCost(out data);

    public static bool FindFirstUnaffordableCost(this List<Cost.Data>? costs, out Cost.Data data)
    {
        foreach (Cost.Data cost in costs ?? [])
        {
            if (cost.Resource is null || cost.CostMet) continue;
            data = cost;
            return true;
        }
        data = default;
        return false;
    }
}
