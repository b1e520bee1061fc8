using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public sealed class LogicGraphTaskTests : IDisposable
{
    private readonly SimClock _clock = new();
    private readonly SerialTaskScheduler _tasks;
    private readonly Context _scope;
    private readonly List<string> _runs = [];
    private Action? _button;

    public LogicGraphTaskTests()
    {
        _tasks = new SerialTaskScheduler(_clock);
        _scope = Context.Create(ScriptFunctions.Context).Set("task_manager", _tasks).SetGetter("proto_data", () => GameProtoData.LoadedData);
    }

    public void Dispose() => GameProtoData.ClearLoadedData();

    private LogicGraphTask Running => (LogicGraphTask)_tasks.ActiveTask!;

    private CallEffect Note(string text) => new(_ => _runs.Add(text));

    /// <summary>Shows a button that calls the output.</summary>
    private CallEffect Button(string output) => new(scope => _button = () => Call(scope, output));

    private static void Call(IScriptInspectable? scope, string output) => scope.ScriptInspect<IExecutable>("named_effects", output)!.Execute(scope);

    private static ProtoLogicGraph.Connection To(int node, string effect = "in") => new() { NodeID = node, EffectName = effect };

    private static ProtoLogicNode Node(int id, Dictionary<string, ProtoLogicGraph.Connection>? connections, params IExecutable[] effects) => new()
    {
        Name = $"node {id}", ElementId = id, Connections = connections, Inputs = new() { ["in"] = new() { Name = "block", Effects = [.. effects] } },
    };

    private static ProtoLogicGraph Graph(int id, params ProtoLogicNode[] nodes) =>
        new() { Name = $"graph {id}", ProtoID = id, InputConnections = new() { ["start"] = To(1) }, Nodes = [.. nodes] };

    private static void Load(params ProtoLogicGraph[] graphs)
    {
        GameProtoData.ClearLoadedData();
        GameProtoData.LoadData("test", new GameProtoData
        {
            LogicGraphsByID = graphs.ToDictionary(graph => graph.ProtoID),
            ProtosByID = graphs.ToDictionary(graph => graph.ProtoID, IProtoIdentifiable (graph) => graph),
        });
    }

    private void Pass(int frames)
    {
        for (; frames > 0; frames--)
        {
            _clock.Advance(0.1);
            _tasks.Update();
        }
    }

    /// <summary>The last node of a graph nests one that waits for a button, and then has more to do.</summary>
    private ProtoLogicGraph LoadButton()
    {
        ProtoLogicGraph inner = Graph(2, Node(1, new() { ["go"] = To(2) }, Note("shown"), Button("go")), Node(2, null, Note("inside")));
        ProtoLogicGraph outer = Graph(1, new ProtoLogicNode { ElementId = 1, NestedGraphID = 2 });
        Load(outer, inner);
        return outer;
    }

    [Fact]
    public void A_nested_graph_in_the_last_node_can_wait_for_a_button()
    {
        new List<IExecutable> { LoadButton(), Note("after") }.QueueAll(_scope);
        Pass(10);
        Assert.Equal((1, "graph 2", 2), (Running.CurrentNodeId, Running.CurrentGraph!.Name, _tasks.Count));
        _button!();
        Pass(2);
        Assert.Equal(("shown inside after", 0), (string.Join(' ', _runs), _tasks.Count));

        // A second click comes to a task that serves another graph by now.
        Action late = _button!;
        LoadButton().Execute(_scope, null);
        late();
        Pass(1);
        Assert.Equal((1, "shown"), (_tasks.Count, _runs[^1]));
    }

    [Fact]
    public void A_saved_graph_goes_on_where_it_was()
    {
        LoadButton().Execute(_scope, null);
        byte[] saved = CVSerializer.Serialize(Running, SerializableTypes.Instance)!;
        LogicGraphTask ended = Running;
        _tasks.CancelAll();
        Assert.Equal((false, false), (ended.CanBeStored, CVSerializer.CanSerialize(new List<object?> { ended }, SerializableTypes.Instance)));
        Assert.Throws<InvalidOperationException>(() => CVSerializer.Serialize(ended, SerializableTypes.Instance));

        var restored = (LogicGraphTask)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        restored.Execute(_scope, null);
        _button!();
        Pass(1);
        Assert.Equal(("shown shown inside", 0), (string.Join(' ', _runs), _tasks.Count));

        Load(Graph(1));
        restored = (LogicGraphTask)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        Assert.Equal("Failed to resolve ProtoGraph by ID: 2", Assert.Throws<InvalidDataException>(() => restored.Execute(_scope, null)).Message);
    }

    [Fact]
    public void A_graph_that_fails_frees_the_queue()
    {
        var failing = new CallEffect(_ => throw new InvalidTimeZoneException());
        var wait = new CallEffect(scope => scope.TaskManager()!.Wait(TimeSpan.FromSeconds(0.1)));
        ProtoLogicNode noInput = Node(1, null);
        noInput.Inputs = null;
        (ProtoLogicGraph Graph, Type Error)[] rows =
        [
            (Graph(1, noInput), typeof(InvalidOperationException)),
            (Graph(1, Node(1, null, wait, failing)), typeof(InvalidTimeZoneException)),
            (Graph(1, Node(1, new() { ["go"] = To(2, "other") }, wait, new CallEffect(scope => Call(scope, "go"))), Node(2, null)), typeof(InvalidOperationException)),
            (Graph(1, Node(1, new() { ["go"] = To(1) }, new CallEffect(scope => Call(scope, "go")))), typeof(InvalidOperationException)),
            (Graph(1, new ProtoLogicNode { ElementId = 1, NestedGraphID = 1 }), typeof(InvalidOperationException)),
        ];
        foreach ((ProtoLogicGraph graph, Type type) in rows)
        {
            Load(graph);
            Exception? error = Record.Exception(() =>
            {
                graph.Execute(_scope, null);
                Note("after").Queue(_scope);
                Pass(3);
            });
            Assert.IsType(type, error?.GetBaseException());
            Pass(2);
            Assert.Equal((graph, 0), (graph, _tasks.Count));
        }
    }

    [Fact]
    public void Outputs_can_have_names_that_are_computed_and_belong_to_other_nodes()
    {
        ProtoLogicNode menu = Node(1, new() { ["a"] = To(3), ["ref_more"] = To(2), ["b"] = To(4) }, new CallEffect(scope =>
        {
            _runs.Add(scope.ScriptInspect<string>("node", "params", "title")!);
            Call(scope, "option 1");
        }));
        menu.Params = new() { ["title"] = (Workshop.Term)"menu", ["output_name_exp"] = Workshop.Terms.Text($"option {Workshop.Terms.Name("output_index")}") };
        ProtoLogicNode more = Node(2, new() { ["c"] = To(5) });
        more.Outputs = new() { ["c"] = CallEffect.Block(_ => _runs.Add("c")) };
        Graph(1, menu, more, Node(3, null, Note("3")), Node(4, null, Note("4")), Node(5, null, Note("5"))).Execute(_scope, null);
        Pass(1);
        Assert.Equal(("menu c 5", 0), (string.Join(' ', _runs), _tasks.Count));
    }
}
