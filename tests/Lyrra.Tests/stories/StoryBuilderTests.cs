using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Stories;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Stories;

[Collection("Engine")]
public class StoryBuilderTests
{
    [Fact]
    public void Mistakes_stop_the_build_and_name_their_place()
    {
        var twin = new ProtoUX();
        (ProtoBase Proto, string Mistake)[] rows =
        [
            (Map(("x", new ProtoUX()), ("y", new ProtoUX { Name = "x" })),
                ".ProtoObjects.y: has the same id as Extensions.a.ProtoObjects.x: 120"),
            (new ProtoUX { ProtoID = -1 }, ": needs a name or a ProtoID, its id is -1"),
            (new ProtoUX { Extensions = new() { ["x"] = new ProtoList { ProtoObjects = [new ProtoUX()] } } },
                ".Extensions.x.ProtoObjects.0: needs a name or a ProtoID, its id is 0"),
            (Map(("x", twin), ("y", twin)), ".ProtoObjects.x: needs a name, since it has several keys: x, y"),
            (new ProtoUX { NamedEffects = new() { [""] = new() } }, ".NamedEffects.: an effect block needs a name"),
            (new ProtoUX { NamedEffects = new() { ["context"] = new() } },
                ".NamedEffects.context: an effect block can't have the name 'context'"),
            (Graph(new ProtoLogicNode { Name = "door", Connections = new() { ["open"] = new() { NodeID = 5, EffectName = "enter" } } }),
                ".Nodes.door.Connections.open: leads to 'enter', but neither to a node nor to an output of its graph"),
            (Graph(new ProtoLogicNode { Name = "door", NestedGraphID = 5 }), ".Nodes.door: no graph has the id 5"),
            (Graph(new ProtoLogicNode { Name = "door" }, new ProtoLogicNode { Name = "gate", ElementId = Story.ID("door") }),
                ".Nodes.gate: has the same ElementId as door: 3089326"),
            (new ProtoUX { Model = new() { Scale = default } }, ".Model: Scale can't be zero: it would be read as 1"),
            (new ProtoUX { Params = new() { ["from"] = List(Value(new Version(1, 2))) } },
                ".Params.from._expressions.0._value: System.Version can't be stored"),
            (Map(("new", new Unlisted())),
                ".ProtoObjects.new: Lyrra.Tests.Stories.StoryBuilderTests.Unlisted can't be stored: src/registrations/SerializableTypes.cs has to list it"),
            (new ProtoSimAction { Costs = [new() { Name = "fee", Resource = Name("gold") }] }, ".Costs.fee: names a Resource, but no Amount"),
            (Graph(new ProtoLogicNode { Name = "door" }), ": has no InputConnections, so that nothing can enter it"),
            (Graph(
                    new() { Name = "door", Connections = new() { ["open"] = new() { NodeID = Story.ID("hall"), EffectName = "entr" } } },
                    new() { Name = "hall", Inputs = new() { ["enter"] = new(), ["leave"] = new() } }),
                ".Nodes.door.Connections.open: leads to hall, which has no input 'entr'. There are: enter, leave"),
            (new ProtoLogicGraph
                {
                    InputConnections = new() { ["start"] = new() { NodeID = Story.ID("door"), EffectName = "start" } },
                    Nodes = [new() { Name = "door", NestedGraphID = Story.ID("a") }],
                }, ": begins with itself, in the node door"),
            (Values("old", new ProtoIntValue { Value = (Workshop.Term)"many" }), ".Values.Values.old: a ProtoIntValue can't begin with 'many'"),
            (Values("old", new ProtoVarValue()), ".Values.Values.old: needs a Value to begin with, such as (Term)\"\", or an Exp"),
            (Values("strings", new ProtoIntValue()), ".Values: no value can have the name 'strings': scripts get something else by it"),
            (Values("keys", new ProtoIntValue()), ".Values: no value can have the name 'keys': scripts get something else by it"),
            (new ProtoSimulation { Values = new() { Values = new() { ["now"] = new ProtoIntValue() } } },
                ".Values: no value can have the name 'now': scripts get something else by it"),
            (Map(("fate", new ProtoKarmaSystem { ShouldReset = new() })),
                ".ProtoObjects.fate: ShouldReset can't be called: let the effects clear the weights"),
        ];
        foreach ((ProtoBase proto, string mistake) in rows)
        {
            string message = Assert.Throws<StoryException>(() => Build(("a", proto))).Message;
            Assert.Contains($"test: error: Extensions.a{mistake}", message.Split('\n'));
        }
    }

    [Fact]
    public void A_build_that_fails_leaves_the_stories_that_were_built()
    {
        string folder = Directory.CreateTempSubdirectory().FullName, file = Path.Combine(folder, "test-0123456789abcdef");
        File.WriteAllText(file, "good");
        var story = new TestStory(new() { Extensions = new() { ["a"] = new ProtoSimAction { Costs = [new() { Resource = Name("gold") }] } } });
        Assert.Throws<StoryException>(() => StoryBuilder.Build([story], folder));
        Assert.Equal(("good", 1), (File.ReadAllText(file), Directory.GetFileSystemEntries(folder).Length));
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_story_without_assets_is_built()
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        StoryBuilder.Build([new TestStory(new())], folder);
        Assert.Equal(["index.json", "test"], Directory.GetFileSystemEntries(folder).Select(Path.GetFileName).Where(static name => !name!.StartsWith("test-")).Order());
        Directory.Delete(folder, true);
    }

    /// <summary>Values that draw keep their result, and those that name what they depend on keep it until that changes.</summary>
    [Fact]
    public void Calculated_values_follow_what_they_are_made_of()
    {
        (ProtoIntValue Proto, bool IsCached)[] rows =
        [
            (new() { Exp = Name("level") * 2 }, false),
            (new() { Exp = Name("items")["count"] + 1 }, false),
            (new() { Exp = Name("level") * 2, DependsOn = Name("level") }, true),
            (new() { Exp = Name("level") * 2, DynamicDependencies = Name("level") }, true),
            (new() { Exp = Name("level") + Call("irange", 1, 6) }, true),
            (new() { Exp = Call("max", 1, Name("pi")) }, true),
            (new() { Value = Name("level") }, true),
        ];
        var read = (ProtoUX)Build(("a", new ProtoUX { Values = new() { Values = rows.Select((row, i) => ($"{i}", (IProtoValue)row.Proto)).ToDictionary() } })).Extensions!["a"];
        for (int row = 0; row < rows.Length; row++) Assert.Equal((row, rows[row].IsCached), (row, ((ProtoIntValue)read.Values!.Values![$"{row}"]).Cached));
    }

    /// <summary>Saves refer to definitions by their ids, and live on when the story is edited.</summary>
    [Fact]
    public void Ids_come_from_names_and_not_from_the_order()
    {
        static ProtoScriptedObject Person() => new() { Actions = new() { ["greet"] = new(), ["leave"] = new() } };
        Dictionary<int, string> ids = IDs(("ann", Person()), ("bob", Person()));
        Assert.Equal(["ann", "greet", "leave", "bob", "greet", "leave"], ids.Values);

        ProtoScriptedObject renamed = Person();
        renamed.ProtoID = Story.ID("ann");
        Dictionary<int, string> edited = IDs(("new", new ProtoUX()), ("bob", Person()), ("eve", renamed));
        Assert.Equal(["bob", "eve", "greet", "greet", "leave", "leave"], ids.Keys.Select(id => edited[id]).Order());
        Assert.Equal("eve", edited[ids.First().Key]);

        static Dictionary<int, string> IDs(params (string, ProtoBase)[] protos) =>
            Build(protos).ProtosByID!.ToDictionary(entry => entry.Key, entry => ((ProtoNamed)entry.Value).Name!);
    }

    /// <summary>If they waited, a load would change when they are made, and with that how the story goes on.</summary>
    [Fact]
    public void Values_that_cannot_wait_are_made_at_once()
    {
        var effect = new ProtoEffect { Name = "ring" };
        ProtoIntValue moving = new() { Exp = Name("level") * 10, DependsOn = Name("level") }, rolled = new() { Value = Call("irange", 1, 6) };
        (IProtoValue Proto, bool IsLazy)[] rows =
        [
            (new ProtoIntValue { Value = (Workshop.Term)3 }, true),
            (new ProtoIntValue { Value = Call("irange", 1, 6) }, false),
            (new ProtoListValue { Value = List(RollDice(2, 6)) }, false),
            (new ProtoTagsValue { Value = List(Name("rand")["int"]) }, false),
            (new ProtoVarValue { Value = Name("fate") }, false),
            (new ProtoVarValue { Value = Name("sword")["range"] }, true),
            (new ProtoIntValue { Exp = Name("level") }, true),
            (new ProtoIntValue { Exp = Name("level"), OnChange = effect }, false),
            (new ProtoIntValue { Value = (Workshop.Term)3, OnChange = effect }, true),
            (new ProtoModifiedLong { OnChange = effect }, false),
            (new ProtoIntValue { MaxAttrib = (Workshop.Term)5 }, true),
            (new ProtoIntValue { MaxChild = moving }, false),
            (new ProtoIntValue { MaxChild = rolled }, false),
        ];
        Dictionary<string, IProtoValue> values = rows.Select((row, i) => ($"{i}", row.Proto)).ToDictionary();
        values["luck"] = new ProtoFunc { Exp = Call("chance", 0.5) };
        values["fate"] = new ProtoVarValue { Exp = Name("luck") };
        var read = (ProtoUX)Build(("a", new ProtoUX { Values = new() { Values = values } })).Extensions!["a"];
        for (int row = 0; row < rows.Length; row++) Assert.Equal((row, rows[row].IsLazy), (row, read.Values!.Values![$"{row}"].Lazy));
    }

    [Fact]
    public void The_stories_that_ship_are_translated_and_built_alike_each_time()
    {
        foreach (Story story in Story.All)
        {
            string version = StoryBuilder.Write(story, out byte[] data);
            Assert.Equal(version, StoryBuilder.Write(story, out _));
            Assert.Equal(Path.GetFileName(version), version);
            string gaps = string.Join('\n', Workshop.Scenes.TextTables.FindGaps(story));
            Assert.True(gaps.Length == 0, gaps);
            Assert.NotNull(Read(data).ScriptGet(story.Project).ScriptGet("ux_sim").ScriptGet("sim"));
        }
    }

    [Fact]
    public void Data_are_shown_with_shared_objects_once()
    {
        var person = new ProtoNamed { Name = "ann" };
        var writer = new StringWriter { NewLine = "\n" };
        StoredText.Write(Map(("x", person), ("y", person), ("z", new ProtoUX { Params = new() { ["age"] = Name("years") + 1 } })), writer);
        Assert.Equal(
            """
            ProtoMap
              ProtoObjects:
                x: ProtoNamed #1
                  Name: 'ann'
                y: see #1 ann
                z: ProtoUX
                  Params:
                    age: years + 1

            """, writer.ToString());
    }

    private sealed class Unlisted : ProtoNamed;

    private static ProtoMap Map(params (string Key, ProtoBase Proto)[] protos) =>
        new() { ProtoObjects = protos.ToDictionary(entry => entry.Key, entry => entry.Proto) };

    private static ProtoScriptedObject Values(string name, IProtoValue value) => new() { Values = new() { Values = new() { [name] = value } } };

    private static ProtoLogicGraph Graph(params ProtoLogicNode[] nodes) => new() { Nodes = [.. nodes] };

    private static GameProtoData Build(params (string, ProtoBase)[] extensions)
    {
        StoryBuilder.Write(new TestStory(new() { Extensions = Map(extensions).ProtoObjects }), out byte[] data);
        return Read(data);
    }

    private static GameProtoData Read(byte[] data) => CVDeserializer.Deserialize<GameProtoData>(data, SerializableTypes.Instance)!;

    private sealed class TestStory(GameProtoData data) : Story
    {
        public override string Project => "test";

        public override GameProtoData Write() => data;
    }
}
