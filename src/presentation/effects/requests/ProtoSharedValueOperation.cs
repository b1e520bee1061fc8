using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A change of values that players share, which the server checks and carries out.</summary>
public class ProtoSharedValueOperation : ProtoBase, IScriptInspectable
{
    /// <summary>Parameters that are computed on the server. They win over those that are sent.</summary>
    public Dictionary<string, Expression>? DecodeParams;

    public List<Effect>? Effects;
    public Dictionary<string, LocalizedString>? Errors;
    public Dictionary<string, ExpressionMap>? ExternalFetch;

    /// <summary>The shared values that are read, by the names that scripts use.</summary>
    public Dictionary<string, Expression>? Fetch;

    public Expression? FetchSim;
    public int ID;

    /// <summary>The shared values that are changed, by the names that scripts use.</summary>
    public Dictionary<string, Expression>? Lock;

    public string? Name;
    public Dictionary<string, Expression>? Params;
    public List<Requirement>? Requirements;
    public Expression? Return;

    public static new readonly StoredMembers<ProtoSharedValueOperation> Stored = new(ProtoBase.Stored)
    {
        { "DecodeParams", operation => ref operation.DecodeParams },
        { "Effects", operation => ref operation.Effects },
        { "Errors", operation => ref operation.Errors },
        { "ExternalFetch", operation => ref operation.ExternalFetch },
        { "Fetch", operation => ref operation.Fetch },
        { "FetchSim", operation => ref operation.FetchSim },
        { "ID", operation => ref operation.ID },
        { "Lock", operation => ref operation.Lock },
        { "Name", operation => ref operation.Name },
        { "Params", operation => ref operation.Params },
        { "Requirements", operation => ref operation.Requirements },
        { "Return", operation => ref operation.Return },
    };

    protected override StoredMembers Members => Stored;
}
