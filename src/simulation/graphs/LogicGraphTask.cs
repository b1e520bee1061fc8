using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Walks a logic graph, and the graphs nested in it, from node to node. What the nodes do runs within this one task, one thing after the
/// other. It can be saved while it is active, and then goes on at the node where it was.
/// </summary>
public class LogicGraphTask : Task, ITaskParent, ICVSerializable, IExecutable, IBindable
{
    /// <summary>The name under which the scopes of a running graph know its task.</summary>
    public const string TASK_NAME = "_GRAPH_EXECUTION_";

    private WeakEvent? _onChange;

    public LogicGraphTask() : base(null, null)
    {
    }

    /// <summary>Raised after each step.</summary>
    public WeakEvent OnChange
    {
        get => _onChange ??= new WeakEvent();
        set => _onChange = value;
    }

    public IEnumerable<ITask> Tasks => throw new NotSupportedException("LogicGraphTask.Tasks is missing");

    /// <summary>The innermost graph. Null when all are left.</summary>
    public ProtoLogicGraph? CurrentGraph => throw new NotSupportedException("LogicGraphTask.CurrentGraph is missing");

    public ProtoLogicNode? CurrentNode => throw new NotSupportedException("LogicGraphTask.CurrentNode is missing");

    /// <summary>0 for a graph without a first node yet, -1 without a graph.</summary>
    public int CurrentNodeId => throw new NotSupportedException("LogicGraphTask.CurrentNodeId is missing");

    /// <summary>A save can hold the task only while it is active.</summary>
    public bool CanBeStored => State == TaskState.Active;

    public static LogicGraphTask Get(object? instigator_, ITimeProvider? timeProvider_, IScriptInspectable? context_) =>
        throw new NotSupportedException("LogicGraphTask.Get is missing");

    /// <summary>Enters a graph. It is left before the graph below it goes on.</summary>
    /// <param name="input_">Without one, or with one that the graph doesn't know, it is the first.</param>
    public void PushGraph(ProtoLogicGraph graph_, string? input_) => throw new NotSupportedException("LogicGraphTask.PushGraph is missing");

    /// <summary>Goes on with a task that was read.</summary>
    /// <param name="params_">Take a "task_id", and an "input" in place of the node's only one.</param>
    public void Execute(IScriptInspectable? context_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("LogicGraphTask.Execute is missing");

    public void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);

    public override bool ScriptTryGet(object? key_, out object? result_)
    {
        switch (key_?.ToString())
        {
            case "current_node": result_ = CurrentNode; return true;
            case "current_node_id": result_ = CurrentNodeId; return true;
            case "current_graph": result_ = CurrentGraph; return true;
            default: return base.ScriptTryGet(key_, out result_);
        }
    }

    void ICVSerializable.Serialize(ICVMemberSerializer serializer_) => throw new NotSupportedException("LogicGraphTask.Serialize is missing");

    void ICVSerializable.Deserialize(byte version_, string member_, object? value_) =>
        throw new NotSupportedException("LogicGraphTask.Deserialize is missing");
}
