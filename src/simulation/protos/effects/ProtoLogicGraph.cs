using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>How a story goes on: nodes, and the connections that lead from one to the next.</summary>
[ProtoName("logic_graph")]
public class ProtoLogicGraph : ProtoIdentifiable, IExecutable, IAssetQueryable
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

    /// <summary>Starts the graph, or runs it within the one that is running in the scope.</summary>
    /// <param name="parameters">Takes the "input" by which the graph is entered, and a "task_id" by which scripts find its task.</param>
    public virtual void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack())
            throw new InvalidOperationException($"logic_graph {Name} runs itself, or is nested too deep");
        ITaskManager taskManager = context.TaskManager() ?? throw new InvalidOperationException("Unable to find task manager");
        string? input = parameters.GetOrDefaultAs<string>("input");
        if (context.ScriptGet(LogicGraphTask.TASK_NAME) is LogicGraphTask running)
        {
            running.PushGraph(this, input);
            return;
        }

        // The owner of the script has ended.
        if (taskManager is TaskScheduler { IsDiscarded: true }) return;
        LogicGraphTask task = LogicGraphTask.Get(this, taskManager as ITimeProvider, context);
        bool isStarted = false;
        try
        {
            taskManager.Add(task);
            Effect.RegisterTask(context, task, parameters.GetOrDefaultAs<string>("task_id"));
            task.PushGraph(this, input);
            isStarted = true;
        }
        finally
        {
            // Other tasks may wait behind this one.
            if (!isStarted) task.Cancel();
        }
    }

    public virtual void QueryAssets(IAssetQueryReport report)
    {
        foreach (ProtoLogicNode node in Nodes ?? []) report.QueryProtoForAssetReferences(node);
    }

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
