using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Lyrra.Workshop.Scenes;
using Lyrra.Workshop.Stories;
using Xunit;
using static Lyrra.Workshop.Scenes.Script;

namespace Lyrra.Tests.Stories;

[Collection("Loaded data")]
public sealed class GrowingStoryTests : IDisposable
{
    private ScriptedSim _sim = null!;

    public void Dispose() => GameProtoData.UnloadData("season");

    [Fact]
    public void A_save_goes_on_in_a_story_that_has_grown()
    {
        Load(new Season(hasGrown: false));
        _sim.PerformCreateAction();
        Send("season/night_1", "night_1.kitchen.soup", "season/night_2", "night_2.kitchen.bread");
        Assert.Equal("night_2.kitchen.salt", Read("beat"));
        byte[] saved = CVSerializer.Serialize(_sim, SerializableTypes.Instance)!;

        Load(new Season(hasGrown: true), saved);
        Send("season/night_2");
        Assert.Equal(("night_2.kitchen.salt", "ann", "on"), (Read("beat"), Read("stage", "speaker"), Read("lamp")));
        Assert.Equal(["stage", "ann", "bob", "eve", "zoe"], _sim.Roots.Select(static root => root.Proto!.Name));
        Send("night_2.kitchen.salt");
        Assert.Equal(("night_2.kitchen.hello", "eve", "2", "0"), (Read("beat"), Read("stage", "speaker"), Read("eve", "seat"), Read("zoe", "seat")));
        Send("night_2.kitchen.hello");
        Assert.Equal(("bob", "4"), (Read("stage", "speaker"), Read("bob", "seat")));
        Send("season/night_3", "night_3.kitchen.tea", "season/night_4");
        Assert.Equal(("night_4.kitchen.late", "zoe", "5"), (Read("beat"), Read("stage", "speaker"), Read("zoe", "seat")));
        Assert.Equal(5, _sim.Roots.Count);

        // As it was before. What those had who are gone again is gone with them.
        Load(new Season(hasGrown: false), CVSerializer.Serialize(_sim, SerializableTypes.Instance));
        Send("season/night_3");
        Assert.Equal(("night_3.kitchen.tea", 3), (Read("beat"), _sim.Roots.Count));
    }

    /// <summary>Without a copy, the kept value would change with the other one until the next load.</summary>
    [Fact]
    public void What_is_kept_of_another_value_stays()
    {
        Load(new Season(hasGrown: true));
        _sim.PerformCreateAction();
        Send("season/night_4");
        _sim.Process(() =>
        {
            _sim.ScriptSet("lamp", "off");
            ((ListValue)_sim.ScriptGet("guests")!).Add("ann");
        });
        Assert.Equal(("on", "on", "[\"bob\"]", "[\"on\", \"dim\"]"), (Read("stage", "weather"), Read("seen"), Read("met"), Read("both")));
    }

    private void Load(Season season, byte[]? saved = null)
    {
        StoryBuilder.Write(season, out byte[] bytes);
        var data = CVDeserializer.Deserialize<GameProtoData>(bytes, SerializableTypes.Instance)!;
        GameProtoData.UnloadData("season");
        GameProtoData.LoadData("season", data);
        _sim = CVDeserializer.Deserialize<ScriptedSim>(saved, SerializableTypes.Instance)
            ?? new ScriptedSim(data.ScriptInspect<ProtoUXSimulation>("season", "ux_sim")!.Sim!, DateTime.UnixEpoch, 1);
        if (saved is not null) _sim.PostDeserialize();
    }

    private void Send(params string[] commands)
    {
        foreach (string command in commands) _sim.ProcessCommandNow(new NamedCommand(command));
    }

    private string Read(string name) => ScriptFunctions.Print(_sim.ScriptGet(name).UnwrapGettable()).Trim('"');

    private string Read(string owner, string name) =>
        ScriptFunctions.Print(_sim.Roots.First(root => root.Proto!.Name == owner).ScriptGet(name).UnwrapGettable()).Trim('"');

    /// <summary>Later it has one more person in the middle of the cast, and one at the end, a value, a scene and a chapter.</summary>
    private sealed class Season(bool hasGrown) : Story
    {
        private static readonly Person _ann = new("ann", "Ann"), _bob = new("bob", "Bob"), _eve = new("eve", "Eve"), _zoe = new("zoe", "Zoe");

        private static readonly Term _sim = Terms.Name("sim");

        private readonly Company _company = new(_sim["beat"], _sim["roots"][0], hasGrown ? [_ann, _eve, _bob, _zoe] : [_ann, _bob]);

        public override string Project => "season";

        public override IReadOnlyList<Chapter> Chapters => field ??= hasGrown
            ?
            [
                Night(1, Say(_ann, "soup", "Soup?")),
                new("season/night_2", _company,
                    Scene("stairs", set: "stairs", Enter(_eve, seat: 1), Say(_eve, "dark", "It’s dark.")),
                    Scene("kitchen", set: "kitchen",
                        Say(_bob, "bread", "Bread!"), Say(_ann, "salt", "Salt."), Enter(_eve, seat: 2), Say(_eve, "hello", "Hello."), Enter(_bob, seat: 4), Say(_bob, "you", "You?"))),
                Night(3, Say(_ann, "tea", "Tea.")),
                new("season/night_4", _company, Scene("kitchen", set: "kitchen", music: null, weather: _sim["lamp"],
                    Set(_sim["seen"], _sim["lamp"]), Set(_sim["met"], _sim["guests"]), Set(_sim["both"], Terms.List(_sim["lamp"], "dim")),
                    Enter(_zoe, seat: 5), Say(_zoe, "late", "Am I late?"))),
            ]
            : [Night(1, Say(_ann, "soup", "Soup?")), Night(2, Say(_bob, "bread", "Bread!"), Say(_ann, "salt", "Salt.")), Night(3, Say(_ann, "tea", "Tea."))];

        internal override Dictionary<string, KnownNames> NamesFor(Company company) => [];

        public override GameProtoData Write() => new()
        {
            Extensions = new()
            {
                [Project] = new ProtoMap
                {
                    ProtoObjects = new Dictionary<string, ProtoBase> { ["ux_sim"] = new ProtoUXSimulation { Sim = Sim } }
                        .Concat(Chapters.SelectMany(static night => night.Scenes.Prepend(night.Graph)).Select(static graph => KeyValuePair.Create(graph.Name!, (ProtoBase)graph))).ToDictionary(),
                },
            },
        };

        private ProtoSimulation Sim => new()
        {
            Name = "house",
            Values = new() { Values = new[] { "beat", "seen", "met", "both" }.ToDictionary(static name => name, static IProtoValue (_) => new ProtoVarValue { Value = (Term)"" })
                .Concat(hasGrown ? [new("lamp", new ProtoVarValue { Value = (Term)"on" }), new("guests", new ProtoListValue { Value = Terms.List("bob") })] : new Dictionary<string, IProtoValue>()).ToDictionary() },
            Extensions = _company.People.Select(static person => person.Name).Prepend("stage").ToDictionary(static name => name, static ProtoBase (name) => new ProtoScriptedObject
            {
                Name = name, Values = new() { Values = name == "stage" ? Company.StageValues : new() { ["seat"] = new ProtoIntValue() } },
            }),
            Requirements = Company.Requirements,
            CreateAction = new() { Effects = [.. _company.People.Select(static person => person.Name).Prepend("stage").Select(static name => Effects.Spawn(_sim["proto"][name]))] },
            Commands = ChapterCommands.ToDictionary(),
        };

        private Chapter Night(int number, params Statement[] statements) => new($"season/night_{number}", _company, Scene("kitchen", set: "kitchen", statements));
    }
}
