using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Walks a logic graph, and the graphs nested in it, from node to node. What the nodes do runs within this one task, one thing after the
/// other. It can be saved while it is active, and then goes on at the node where it was.
/// </summary>
public class LogicGraphTask : Task, ITaskParent, ICVSerializable, IExecutable, IBindable, IStorable
{
    /// <summary>The name under which the scopes of a running graph know its task.</summary>
    public const string TASK_NAME = "_GRAPH_EXECUTION_";

    /// <summary>A walk that takes so many steps in one frame goes round in a circle without a wait.</summary>
    private const int MaxStepsInUpdate = 100_000;

    /// <summary>The parameter of a node that names its outputs, by their "output_index".</summary>
    private const string OutputNames = "output_name_exp";

    private static readonly ConcurrentQueue<LogicGraphTask> _pool_ = new();

    /// <summary>The graphs that the walk is in, the outermost first. Null before the first one.</summary>
    private List<Visit>? _visits;

    private Context? _scope;
    private SerialTaskScheduler? _taskManager;
    private List<int>? _restoredGraphIDs;
    private List<int>? _restoredNodeIDs;
    private int _steps;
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

    public IEnumerable<ITask> Tasks => _taskManager?.Tasks ?? [];

    public override Awaited AwaitedNow => base.AwaitedNow | (_taskManager?.AwaitedNow ?? Awaited.Nothing);

    /// <summary>The innermost graph. Null when all are left.</summary>
    public ProtoLogicGraph? CurrentGraph => Current?.Graph;

    public ProtoLogicNode? CurrentNode => Current?.Node;

    /// <summary>0 for a graph without a first node yet, -1 without a graph.</summary>
    public int CurrentNodeId => Current?.NodeID ?? -1;

    /// <summary>A save can hold the task only while it is active.</summary>
    public bool CanBeStored => State == TaskState.Active;

    private Visit? Current => _visits is { Count: > 0 } visits ? visits[^1] : null;

    /// <summary>Takes a task from the pool. It comes back to the pool when it ends, so it has to be started.</summary>
    public static LogicGraphTask Get(object? instigator, ITimeProvider? timeProvider, IScriptInspectable? context)
    {
        if (_pool_.TryDequeue(out LogicGraphTask? task)) task.State = TaskState.Pending;
        else task = new LogicGraphTask();
        task.Initialize(timeProvider, context);
        return task;
    }

    /// <summary>Enters a graph. It is left before the graph below it goes on.</summary>
    /// <param name="input">Without one, or with one that the graph doesn't know, it is the first.</param>
    public void PushGraph(ProtoLogicGraph graph, string? input)
    {
        (_visits ??= []).Add(new Visit(graph));
        OrCancel(task =>
        {
            if (graph?.InputConnections is not { } inputs) throw new InvalidOperationException("No graph on the stack.");
            task.Follow(inputs.GetOrDefault(input) ?? inputs.Values.First()
                ?? throw new InvalidOperationException($"Unexpected input to logic_graph {graph.Name}: {input}"));
        });
    }

    public override void Update()
    {
        _steps = 0;
        base.Update();
        if (State != TaskState.Active) return;
        OrCancel(static task => task._taskManager?.Update());
        if (State == TaskState.Active && _taskManager is null or { Count: 0 } && _visits is { Count: 0 }) State = TaskState.Complete;
    }

    /// <summary>Goes on with a task that was read.</summary>
    /// <param name="parameters">Take a "task_id", and an "input" in place of the node's only one.</param>
    public void Execute(IScriptInspectable? context_, Dictionary<string, object?>? parameters)
    {
        ArgumentNullException.ThrowIfNull(context_);
        List<Visit> visits = Restore(context_);
        if (visits.Count == 0) return;
        ITaskManager taskManager = context_.TaskManager() ?? throw new InvalidOperationException("Unable to find task manager");
        Initialize(taskManager as ITimeProvider, context_);
        _visits = visits;
        _restoredGraphIDs = _restoredNodeIDs = null;
        taskManager.Add(this);
        Effect.RegisterTask(context_, this, parameters.GetOrDefaultAs<string>("task_id"));
        if (CurrentNode is { } node)
            OrCancel(task => task.Run(node, parameters.GetOrDefaultAs("input", node.Inputs is { Count: 1 } inputs ? inputs.Keys.First() : null)));
    }

    public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public override bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "current_node": result = CurrentNode; return true;
            case "current_node_id": result = CurrentNodeId; return true;
            case "current_graph": result = CurrentGraph; return true;
            default: return base.ScriptTryGet(key, out result);
        }
    }

    void ICVSerializable.Serialize(ICVMemberSerializer serializer)
    {
        if (!CanBeStored) throw new InvalidOperationException($"Serializing a {State} {nameof(LogicGraphTask)}");
        List<Visit> visits = _visits ?? [];
        serializer.SerializeMember("_graphIds", visits.ConvertAll(visit => visit.Graph?.ProtoID ?? ProtoIDResolver.InvalidProtoID));
        serializer.SerializeMember("_nodeIds", visits.ConvertAll(visit => visit.NodeID));
    }

    void ICVSerializable.Deserialize(byte version, string member, object? value)
    {
        if (member == "_graphIds") _restoredGraphIDs = StoredMember.Convert<List<int>>(value);
        else if (member == "_nodeIds") _restoredNodeIDs = StoredMember.Convert<List<int>>(value);
    }

    protected override void Reset()
    {
        // A step of the graph may have cancelled the task, which is then still at work: it isn't used again.
        bool isFree = State != TaskState.Cancelled;
        base.Reset();
        // Code that still runs in the scope, such as a button's handler, uses the caller's task manager from now on.
        _scope?.Clear(TASK_NAME).Clear("task_manager");
        _scope = null;
        _visits = null;
        SerialTaskScheduler? taskManager = _taskManager;
        _taskManager = null;
        taskManager?.CancelAll();
        taskManager?.Discard();
        State = TaskState.Pooled;
        if (isFree) _pool_.Enqueue(this);
    }

    private void Initialize(ITimeProvider? timeProvider, IScriptInspectable? context_)
    {
        ArgumentNullException.ThrowIfNull(context_);
        _taskManager = new SerialTaskScheduler(timeProvider);
        _scope = context_.With(("task_manager", _taskManager), (TASK_NAME, this));
    }

    /// <summary>The graphs in which a task was that was read.</summary>
    private List<Visit> Restore(IScriptInspectable context)
    {
        List<int> nodes = _restoredNodeIDs ?? [], graphs = _restoredGraphIDs ?? [];
        var visits = new List<Visit>(graphs.Count);
        if (_restoredGraphIDs is not null)
        {
            GameProtoData data = context.ScriptGetOrDefault<GameProtoData>("proto_data")
                ?? throw new InvalidOperationException("Failed to get IGameProtoData \"proto_data\" from context.");
            if (data.ProtosByID is null) throw new InvalidOperationException("IGameProtoData missing ProtosByID.");
            foreach (int id in graphs)
            {
                visits.Add(new Visit(data.ProtosByID.GetOrDefault(id) as ProtoLogicGraph
                    ?? throw new InvalidDataException($"Failed to resolve ProtoGraph by ID: {id}")));
            }
        }
        if (graphs.Count != nodes.Count)
            throw new InvalidOperationException("Deserialization Error - graph count and node count mismatch.");
        for (int i = 0; i < nodes.Count; i++) visits[i].NodeID = nodes[i];
        return visits;
    }

    /// <summary>Others may wait for the task, and after a step that failed it would never end.</summary>
    private void OrCancel(Action<LogicGraphTask> step)
    {
        bool succeeds = false;
        try
        {
            step(this);
            succeeds = true;
        }
        finally
        {
            if (!succeeds) Cancel();
        }
    }

    private void Follow(ProtoLogicGraph.Connection connection)
    {
        Visit visit = Current ?? throw new InvalidOperationException("Cannot push node id before pushing a graph id");
        if (++_steps > MaxStepsInUpdate)
            throw new InvalidOperationException($"logic_graph {visit.Graph?.Name} goes round in a circle without waiting, at {visit.Node?.Name}");
        if (visit.FindNode(connection.NodeID) is { } node)
        {
            visit.NodeID = connection.NodeID;
            Run(node, connection.EffectName);
        }
        else
        {
            string output = connection.EffectName ?? "";
            if (_scope.ScriptGet(IExecutableExtensions.NAMED_EFFECTS).ScriptGet(output) is IExecutable effect) effect.Queue(_scope);
            Pop(output);
        }
        _onChange?.Invoke();
    }

    private void Run(ProtoLogicNode node, string? input)
    {
        if (string.IsNullOrEmpty(input)) return;
        Visit visit = Current!;
        node.Execute(BuildScope(node, visit), new Dictionary<string, object?>(1) { ["input"] = input });
        // A nested graph ends the node by itself.
        if (node.NestedGraphID is not null || node.Connections is { Count: > 0 }) return;
        new DelegateEffect(_ =>
        {
            // The node's effects may have entered another graph, or left this one.
            if (Current == visit) Pop("");
        }).Queue(_scope);
    }

    /// <summary>Leaves the innermost graph. The one around it goes on where the output leads.</summary>
    private void Pop(string output)
    {
        if (_visits is not { Count: > 0 }) throw new InvalidOperationException("Cannot pop graph before pushing graph");
        while (true)
        {
            _visits.RemoveAt(_visits.Count - 1);
            if (CurrentNode is not { } node) return;
            if (node.Connections.GetOrDefault(output) is { } connection)
            {
                Follow(connection);
                return;
            }
            if (node.Connections is { Count: > 0 })
                Stage.Log.Error($"logic_graph {CurrentGraph!.Name} ends at {node.Name}, which has no connection for the output '{output}'");
            output = "";
        }
    }

    /// <summary>The node's effects see the node, and its outputs as named effects.</summary>
    private Context BuildScope(ProtoLogicNode node, Visit visit)
    {
        Dictionary<string, IExecutable>? outputs = null;
        if (node.Connections is not null)
        {
            outputs = new Dictionary<string, IExecutable>(node.Connections.Count);
            var names = node.Params.GetOrDefault(OutputNames) as StringExpression;
            int index = 0;
            AddOutputs(node, visit, outputs, names, ref index);
        }
        return _scope.With("node", new NodeRecord(node, _scope)).MergeNamedEffects(outputs).MergeNamedEffects(node.NamedEffects);
    }

    private void AddOutputs(
        ProtoLogicNode node, Visit visit, Dictionary<string, IExecutable> outputs, StringExpression? names, ref int index)
    {
        foreach ((string key, ProtoLogicGraph.Connection connection) in node.Connections ?? [])
        {
            if (key.StartsWith("ref_", StringComparison.Ordinal))
            {
                if (!RuntimeHelpers.TryEnsureSufficientExecutionStack())
                    throw new InvalidOperationException($"The nodes of logic_graph {visit.Graph?.Name} refer to each other in a circle, at {node.Name}");
                if (visit.FindNode(connection.NodeID) is { } other) AddOutputs(other, visit, outputs, names, ref index);
                continue;
            }
            ProtoEffect? effect = node.NestedGraphID is null ? node.Outputs.GetOrDefault(key) : null;
            string name = names is null ? key : names.Evaluate<string>(_scope.With("output_index", index++));
            outputs.Add(name, new DelegateEffect(scope => Leave(name, connection, effect, visit, scope)));
        }
    }

    /// <summary>Follows a connection when what was queued before it is done.</summary>
    private void Leave(string output, ProtoLogicGraph.Connection connection, ProtoEffect? effect, Visit visit, IScriptInspectable? scope)
    {
        if (!IsCurrent()) return;
        // A queue in which this task stands goes on only when the graph does.
        if (scope.TaskManager() is { IsSerial: true } taskManager && Holds(taskManager)) scope = scope.With("task_manager", _taskManager);
        OrCancel(_ =>
        {
            // By then, an earlier call may have led on.
            if (effect is not null) new DelegateEffect(RunEffect).Queue(scope);
            scope.Invoke(() =>
            {
                if (IsCurrent()) OrCancel(task => task.Follow(connection));
            }, "BuildNodeContext");
        });

        void RunEffect(IScriptInspectable? runScope)
        {
            if (IsCurrent()) effect.Queue(runScope);
        }

        bool IsCurrent()
        {
            if (Current == visit) return true;
            Stage.Log.Info($"The output '{output}' of logic_graph {visit.Graph?.Name} was called when the graph had gone on");
            return false;
        }
    }

    private bool Holds(ITaskParent parent) => parent.Tasks.Any(task => task == this || task is ITaskParent inner && Holds(inner));

    /// <summary>One stay in a graph. What belongs to it does nothing in another, not even in one of the same graph.</summary>
    private sealed class Visit(ProtoLogicGraph? graph)
    {
        public int NodeID;

        public ProtoLogicGraph? Graph => graph;

        public ProtoLogicNode? Node => FindNode(NodeID);

        public ProtoLogicNode? FindNode(int id) => graph?.Nodes?.Find(node => node.ElementId == id);
    }

    /// <summary>A node as its own effects see it: its definition and its parameters.</summary>
    private sealed class NodeRecord(ProtoLogicNode node, IScriptInspectable? scope) : IScriptInspectable
    {
        private Dictionary<string, object?>? _params;

        public bool ScriptTryGet(object? key, out object? result)
        {
            string? name = key?.ToString();
            result = name == "proto" ? node : name == "params" ? _params ??= Evaluate() : null;
            return name is "proto" or "params";
        }

        /// <summary>The names of outputs can be computed for outputs alone.</summary>
        private Dictionary<string, object?>? Evaluate() => node.Params.GetOrDefault(OutputNames) is not StringExpression
            ? node.Params.Evaluate(scope)
            : node.Params!.Where(entry => entry.Key != OutputNames).ToDictionary().Evaluate(scope);
    }
}
