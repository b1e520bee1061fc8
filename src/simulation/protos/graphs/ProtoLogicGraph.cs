using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>How a story goes on: nodes, and the connections that lead from one to the next.</summary>
[ProtoName("logic_graph")]
public class ProtoLogicGraph : ProtoIdentifiable
{
    public string? FilePath;

    /// <summary>The first node for each of the graph's inputs.</summary>
    public Dictionary<string, Connection>? InputConnections;

    public Dictionary<string, ProtoLogicElement>? Inputs;

    /// <summary>The next free id, for story tools.</summary>
    public int NextElementId;

    public List<ProtoLogicNode>? Nodes;
    public Dictionary<string, ProtoLogicElement>? Outputs;
    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<ProtoLogicGraph> Stored = new(ProtoIdentifiable.Stored)
    {
        { "FilePath", "file_path", graph => ref graph.FilePath },
        { "InputConnections", graph => ref graph.InputConnections },
        { "Inputs", "inputs", graph => ref graph.Inputs },
        { "NextElementId", "next_element_id", graph => ref graph.NextElementId },
        { "Nodes", "nodes", graph => ref graph.Nodes },
        { "Outputs", "outputs", graph => ref graph.Outputs },
        { "Params", "params", graph => ref graph.Params },
    };

    protected override StoredMembers Members => Stored;

    public class Connection : StoredObject
    {
        /// <summary>The input of the node, or the output by which the graph is left when it has no such node.</summary>
        public string? EffectName;

        /// <summary>The <see cref="ProtoLogicElement.ElementId"/> of the node.</summary>
        public int NodeID;

        public static readonly StoredMembers<Connection> Stored = new()
        {
            { "EffectName", connection => ref connection.EffectName },
            { "NodeID", connection => ref connection.NodeID },
        };

        protected override StoredMembers Members => Stored;
    }
}
