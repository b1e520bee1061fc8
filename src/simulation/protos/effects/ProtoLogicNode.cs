using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>A step of a logic graph: effect blocks, or another graph in their place.</summary>
[ProtoName("logic_node")]
public class ProtoLogicNode : ProtoLogicElement, IProtoIdentifiable, IExecutable, IAssetQueryable
{
    private int _protoID;
    private ProtoLogicGraph? _nestedGraph;

    public int? BaseId;

    /// <summary>
    /// The connections of the node's outputs, by their names. One whose name starts with "ref_" names another node, whose connections count
    /// as this one's.
    /// </summary>
    public Dictionary<string, ProtoLogicGraph.Connection>? Connections;

    /// <summary>Each way into the node runs the block of its name.</summary>
    public Dictionary<string, ProtoEffect>? Inputs;

    public Dictionary<string, ProtoEffect>? NamedEffects;

    /// <summary>The graph that runs in place of the inputs.</summary>
    public int? NestedGraphID;

    /// <summary>The blocks that run on the way out, before the connection of the same name is followed.</summary>
    public Dictionary<string, ProtoEffect>? Outputs;

    public ProtoEffect? QueryAssetsEffect;

    public static new readonly StoredMembers<ProtoLogicNode> Stored = new(ProtoLogicElement.Stored)
    {
        { "BaseId", "base_id", node => ref node.BaseId },
        { "Connections", "connections", node => ref node.Connections },
        { "Inputs", "inputs", node => ref node.Inputs },
        { "NamedEffects", "named_effects", node => ref node.NamedEffects },
        { "NestedGraphID", "nested_graph_id", node => ref node.NestedGraphID },
        { "Outputs", "outputs", node => ref node.Outputs },
        { "ProtoID", "proto_id", node => ref node._protoID },
        { "QueryAssetsEffect", "query_assets_effect", node => ref node.QueryAssetsEffect },
        new ScriptMembers<ProtoLogicNode>().Value("nested_graph", node => node.NestedGraph),
    };

    public virtual int ProtoID
    {
        get => _protoID;
        set => _protoID = value;
    }

    /// <summary>Null while the current definitions have no such graph.</summary>
    public ProtoLogicGraph? NestedGraph => _nestedGraph ??=
        NestedGraphID is { } id ? GameProtoData.LoadedData?.LogicGraphsByID.GetOrDefault(id) : null;

    protected override StoredMembers Members => Stored;

    /// <param name="parameters">Takes the name of the "input". A node with a single one needs none.</param>
    public virtual void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        if (NestedGraphID is not null)
        {
            RequireNestedGraph().Execute(context, parameters);
            return;
        }

        string? input = parameters.GetOrDefaultAs("input", Inputs is { Count: 1 } ? Inputs.Keys.First() : null);
        if (Inputs.GetOrDefault(input) is not { } block)
            throw new InvalidOperationException($"Unexpected input to logic_node {Name}: {input}");
        block.Queue(context);
    }

    /// <summary>Reports the assets of the nested graph, or runs the node's own effect, which finds the node as "logic_node".</summary>
    public virtual void QueryAssets(IAssetQueryReport report)
    {
        if (NestedGraphID is not null) report.QueryProtoForAssetReferences(RequireNestedGraph());
        else QueryAssetsEffect?.Execute(report.QueryContext.With("logic_node", this));
    }

    private ProtoLogicGraph RequireNestedGraph() =>
        NestedGraph ?? throw new InvalidOperationException($"Unable to find nested_graph_id: {NestedGraphID}");
}
