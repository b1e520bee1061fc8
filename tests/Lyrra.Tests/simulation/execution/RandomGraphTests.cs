using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using Random = System.Random;

namespace Lyrra.Tests.Simulation;

/// <summary>Random graphs, nested in each other, whose outputs are called at once, after a wait, or by buttons.</summary>
[Collection("Loaded data")]
public sealed class RandomGraphTests : IDisposable
{
    public void Dispose() => GameProtoData.ClearLoadedData();

    [Fact]
    public void Each_effect_runs_once_and_in_order()
    {
        for (int seed = 0; seed < 300; seed++)
        {
            var play = new GraphPlay(seed);
            Assert.Equal((seed, string.Join(' ', play.Expected)), (seed, string.Join(' ', play.Run())));
            Assert.Equal((seed, 0), (seed, play.Tasks.Count));
        }
    }
}

internal sealed class GraphPlay
{
    private readonly Random _random;
    private readonly SimClock _clock = new();
    private readonly List<ProtoLogicGraph> _graphs = [];
    private readonly Dictionary<ProtoLogicNode, string> _outputs = [];
    private readonly HashSet<ProtoLogicNode> _notedTwice = [];
    private readonly List<string> _runs = [];
    private readonly List<Action> _buttons = [];

    /// <summary>Buttons of graphs that were left by them.</summary>
    private readonly List<Action> _late = [];

    public GraphPlay(int seed)
    {
        _random = new Random(seed);
        Tasks = new SerialTaskScheduler(_clock);
        for (int id = 1; id <= 4; id++) _graphs.Add(MakeGraph(id));
        GameProtoData.ClearLoadedData();
        GameProtoData.LoadData("test", new GameProtoData { LogicGraphsByID = _graphs.ToDictionary(graph => graph.ProtoID) });
        Walk(_graphs[^1]);
        Expected.Add("after");
    }

    public SerialTaskScheduler Tasks { get; }

    public List<string> Expected { get; } = [];

    public List<string> Run()
    {
        Context scope = Context.Create(ScriptFunctions.Context).Set("task_manager", Tasks)
            .MergeNamedEffects(new Dictionary<string, IExecutable> { ["x"] = Note("exit") });
        new List<IExecutable> { _graphs[^1], Note("after") }.QueueAll(scope);
        for (int frame = 0; frame < 500 && Tasks.Count > 0; frame++)
        {
            _clock.Advance(0.5);
            Tasks.Update();
            if (_late.Count > 0 && _random.Next(3) == 0) _late[_random.Next(_late.Count)]();
            if (_buttons.Count > 0 && _random.Next(3) == 0) Press();
        }
        foreach (Action press in _late) press();
        return _runs;
    }

    private void Press()
    {
        Action press = _buttons[^1];
        _buttons.RemoveAt(_buttons.Count - 1);
        press();
    }

    private CallEffect Note(string text) => new(_ => _runs.Add(text));

    private ProtoLogicGraph MakeGraph(int id)
    {
        int count = _random.Next(1, 5);
        var graph = new ProtoLogicGraph { Name = $"g{id}", ProtoID = id, InputConnections = new() { ["in"] = new() { NodeID = 1, EffectName = "in" } } };
        graph.Nodes = [.. Enumerable.Range(1, count).Select(element => MakeNode(id, element, count))];
        return graph;
    }

    private ProtoLogicNode MakeNode(int graph, int element, int count)
    {
        var node = new ProtoLogicNode { Name = $"{graph}.{element}", ElementId = element };
        if (_random.Next(4) > 0) node.Connections = new() { ["x"] = MakeConnection(element, count), ["y"] = MakeConnection(element, count) };
        if (_random.Next(8) == 0 && node.Connections is not null) node.Connections[""] = MakeConnection(element, count);
        if (graph > 1 && _random.Next(3) == 0)
        {
            node.NestedGraphID = _random.Next(1, graph);
            return node;
        }
        var effects = new List<IExecutable> { Note(node.Name) };
        if (_random.Next(3) == 0) effects.Add(new CallEffect(scope => scope.TaskManager()!.Wait(TimeSpan.FromSeconds(1))));
        if (_random.Next(3) == 0)
        {
            effects.Add(Note(node.Name + "'"));
            _notedTwice.Add(node);
        }
        if (node.Connections is not null)
        {
            string output = _outputs[node] = _random.Next(2) == 0 ? "x" : "y";
            node.Outputs = new() { ["x"] = CallEffect.Block(_ => _runs.Add($"{node.Name}>x")) };
            bool isButton = _random.Next(2) == 0, isOutside = _random.Next(2) == 0, isLeaving = node.Connections[output].NodeID == 0;
            effects.Add(new CallEffect(scope =>
            {
                void Call() => scope.ScriptInspect<IExecutable>("named_effects", output)!
                    .Execute(isOutside ? scope.With("task_manager", Tasks) : scope);
                if (isButton) _buttons.Add(Call);
                else Call();
                if (isLeaving) _late.Add(Call);
            }));
        }
        node.Inputs = new() { ["in"] = new() { Name = "in", Effects = effects } };
        return node;
    }

    /// <summary>Leads on, or out of the graph.</summary>
    private ProtoLogicGraph.Connection MakeConnection(int element, int count)
    {
        int next = _random.Next(element + 1, count + 2);
        return next > count ? new() { EffectName = _random.Next(2) == 0 ? "x" : "y" } : new() { NodeID = next, EffectName = "in" };
    }

    /// <summary>Writes down what is expected of a graph, and gives the output by which it is left.</summary>
    private string Walk(ProtoLogicGraph graph)
    {
        ProtoLogicNode node = graph.Nodes![0];
        while (true)
        {
            string output = node.NestedGraphID is { } id ? Walk(_graphs[id - 1]) : WalkEffects(node);
            if (node.Connections.GetOrDefault(output) is not { } connection) return "";
            if (connection.NodeID == 0)
            {
                if (connection.EffectName == "x") Expected.Add("exit");
                return connection.EffectName!;
            }
            node = graph.Nodes[connection.NodeID - 1];
        }
    }

    private string WalkEffects(ProtoLogicNode node)
    {
        Expected.Add(node.Name!);
        if (_notedTwice.Contains(node)) Expected.Add(node.Name + "'");
        if (!_outputs.TryGetValue(node, out string? output)) return "";
        if (output == "x") Expected.Add($"{node.Name}>x");
        return output;
    }
}
