using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Walks a logic graph, and the graphs nested in it, from node to node.</summary>
public class LogicGraphTask : Task
{
    /// <summary>The name under which the scopes of a running graph know its task.</summary>
    public const string TASK_NAME = "_GRAPH_EXECUTION_";

    public LogicGraphTask() : base(null, null)
    {
    }

    public static LogicGraphTask Get(object? instigator_, ITimeProvider? time_, IScriptInspectable? context_) =>
        throw new NotSupportedException("LogicGraphTask.Get is missing");

    /// <summary>Enters a graph. It is left before the graph below it goes on.</summary>
    public virtual void PushGraph(ProtoLogicGraph graph_, string? input_) =>
        throw new NotSupportedException("LogicGraphTask.PushGraph is missing");
}
