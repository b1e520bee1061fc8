using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>An action that the player's side sends into a simulation.</summary>
public class ProtoSimCommand : ProtoSimAction
{
    public Expression? ConnectingPopUpDelay;

    /// <summary>Data that a server is asked for along with the command. <see cref="FetchParam"/> gives it as one map.</summary>
    public ExpressionMap? FetchChild;

    /// <inheritdoc cref="FetchChild"/>
    public Expression? FetchParam;

    public Expression? RequiresSync;
    public Expression? ServerFirst;

    public static new readonly StoredMembers<ProtoSimCommand> Stored = new(ProtoSimAction.Stored)
    {
        { "ConnectingPopUpDelay", "connecting_pop_up_delay", proto => ref proto.ConnectingPopUpDelay },
        { "FetchChild", "fetch_child", proto => ref proto.FetchChild },
        { "FetchParam", "fetch_param", proto => ref proto.FetchParam },
        { "RequiresSync", "requires_sync", proto => ref proto.RequiresSync },
        { "ServerFirst", "server_first", proto => ref proto.ServerFirst },
        new ScriptMembers<ProtoSimCommand>().Value("has_fetch", proto => proto.HasFetch),
    };

    public bool HasFetch => FetchParam is not null || FetchChild is not null;

    protected override StoredMembers Members => Stored;

    /// <summary>The data that the server is asked for. Null when there is none.</summary>
    public Dictionary<string, object?>? EvaluateFetch(IScriptInspectable? context) =>
        (FetchParam?.Evaluate<Dictionary<string, object?>?>(context)).CopyOrNull().Merge(FetchChild?.Evaluate(context));
}

/// <summary>One command for several simulations. Scripts read the command of a simulation by that simulation's name.</summary>
public class ProtoMultiSimCommand : ProtoNamed
{
    public ProtoParams? BlockParams;
    public Dictionary<string, ProtoSimCommand>? CommandsBySim;

    public static new readonly StoredMembers<ProtoMultiSimCommand> Stored = new(ProtoNamed.Stored, script: ProtoBase.Stored.Script)
    {
        { "BlockParams", proto => ref proto.BlockParams },
        { "CommandsBySim", proto => ref proto.CommandsBySim },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => CommandsBySim;
}
