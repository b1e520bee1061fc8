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
}
