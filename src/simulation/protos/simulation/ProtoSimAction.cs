using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>What an object or a simulation can do: what it requires and costs, and the effects that do it.</summary>
public class ProtoSimAction : ProtoScriptedObject
{
    public Requirement? ActionRequirement;
    public ProtoSimAction? Base;

    /// <inheritdoc cref="ProtoEffect.BaseEffects"/>
    public List<List<IExecutable>>? BaseEffects;

    /// <summary>What the parameters must pass before the action runs.</summary>
    public ProtoParams? BlockParams;

    public List<Cost>? Costs;

    /// <summary>The names of the actions that it takes as an object's <see cref="ProtoScriptedObject.DefaultActionHandler"/>.</summary>
    public Expression? Dispatch;

    public List<IExecutable>? Effects;

    /// <summary>Who hears that the action begins and ends. Nobody if not said.</summary>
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
    };

    /// <summary>All that scripts read of those actions that don't show their content.</summary>
    protected static readonly ScriptMembers<ProtoSimAction> ClosedMembers = new ScriptMembers<ProtoSimAction>(ProtoBase.Stored.Script)
        .Value("base", proto => proto.Base)
        .Value("proto_id", proto => proto.ProtoID);

    protected override StoredMembers Members => Stored;
}
