using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public sealed class GeneratedScriptedObjectTests : SimTest
{
    /// <summary>A house with rooms, whose doors the house itself, the street and the simulation count.</summary>
    private readonly ProtoScriptedObject _house, _room, _counter;

    public GeneratedScriptedObjectTests()
    {
        _room = new()
        {
            Name = "room", ScriptName = "room",
            Params = new() { ["doors"] = (Workshop.Term)1, ["size"] = Name("doors") * 2 },
            GeneratedValues = new() { Values = new() { ["beds"] = new ProtoIntValue { Value = Call("irange", 1, 6), LazyDefault = false } } },
            Values = new() { Values = new() { ["space"] = new ProtoIntValue { Value = Name("this")["params"]["size"] } } },
        };
        _house = new()
        {
            Name = "house", ScriptName = "house",
            GenerateEffects = new()
            {
                Name = "rooms",
                Effects = [new CallEffect(scope =>
                {
                    for (int i = 0; i < 2; i++) _room.Generate(scope, scope.ScriptGet("generated") as GeneratedScriptedObject, new() { ["number"] = i });
                })],
            },
            NamedEffects = new()
            {
                ["modify_room_params"] = new()
                {
                    Name = "change",
                    // The room has no parameters yet, which mustn't stay so.
                    Effects = [new CallEffect(scope => scope.ScriptGet("generated").ScriptGet("params")), Set(Name("modified_params")["doors"], Name("room_params")["number"] + 3)],
                },
                ["modify_generated_room"] = new() { Name = "tell", Effects = [Note("house:{generated_room.params.size}")] },
            },
        };
        _counter = new()
        {
            Name = "counter",
            NamedEffects = new() { ["modify_generated_room"] = new() { Name = "count", Effects = [Note("counter:{generated_room.params.number}")] } },
        };
    }

    [Fact]
    public void Those_above_and_the_simulation_take_part_in_the_making()
    {
        Play(
            new ProtoSimulation { Values = new() { Values = new() { ["generation_modifiers"] = new ProtoDictionaryValue() } } },
            _house, _room, _counter);
        ScriptedObject counter = Make(_counter);
        GeneratedScriptedObject house = null!;
        Sim.Process(() =>
        {
            Sim.Values.ScriptGet("generation_modifiers").ScriptSet("modify_generated_room", new object[] { counter });
            house = _house.Generate(Sim.Context, null, new() { ["street"] = "north" })!;
        });
        Assert.Equal("house:6 counter:0 house:8 counter:1", Log());
        GeneratedScriptedObject room = house.Children![1];
        Rows.AreEqual(
            ("house.room", room.GeneratedParentPath), (house, room.Root), (Sim.Rand, room.Rand), (house, room.Parent));
        Assert.IsType<DictionaryValue>(room.ScriptGet("params"));
        house.FinalizeGeneration();
        Assert.Same(room.InitParams, room.ScriptGet("params"));

        // An object has the parameters of its template, also as a copy, and the template is saved with it.
        long beds = 0;
        Sim.Process(() =>
        {
            beds = room.ScriptGetOrDefault<long>("beds");
            Sim.CreateSimObject(null, room)!.Clone(null);
            Sim.Spawn(default, room, null, new() { ["size"] = 5 });
        });
        SaveAndLoad();
        Sim.Process(() => Assert.Equal([8L, 8L, 5L], new[] { 2, 3, 4 }.Select(id => Get(id).ScriptGetOrDefault<long>("space"))));
        Assert.Equal((null, null, "house.room"), (Get(3).Generated, Get(4).Generated, Get(2).Generated!.GeneratedParentPath));
        Assert.Equal(beds, Get(2).Generated!.ScriptGetOrDefault<long>("beds"));
    }

    [Fact]
    public void A_tree_can_show_what_is_possible_and_outlive_its_definition()
    {
        Play(_house, _room);
        GeneratedScriptedObject house = null!;
        var parameters = new Dictionary<string, object?> { ["potential"] = true };
        long seed = Sim.Rand!.CurrentSeed;
        Sim.Process(() => house = _house.Generate(Sim.Context, null, parameters)!);
        Assert.Equal(seed, Sim.Rand.CurrentSeed);
        Assert.Equal((true, true, null, 0), (house.Potential, house.Children![0].Potential, house.Children[0].Rand, parameters.Count));

        byte[] saved = CVSerializer.Serialize(house, SerializableTypes.Instance)!;
        var read = (GeneratedScriptedObject)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        Assert.Null(read.Children![0].ScriptGet("windows"));
        Load(_house);
        read = (GeneratedScriptedObject)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        Assert.Equal((_house, null, 2), (read.Proto, read.Children![1].Proto, read.Children.Count));
        Assert.Contains("is gone", Assert.Throws<InvalidOperationException>(() => Sim.Process(() => Sim.CreateSimObject(null, read.Children[1]))).Message);
        Assert.StartsWith("proto_ == null: object<null>", Assert.Throws<ArgumentNullException>(
            () => new GeneratedScriptedObject().Initialize(null, null!, null, null)).ParamName, StringComparison.Ordinal);
    }
}
