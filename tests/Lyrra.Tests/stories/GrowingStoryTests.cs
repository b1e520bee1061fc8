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
    /// <summary>What players decide in chapters that have these.</summary>
    private static readonly string[] _decisions = ["a", "b", "c", "d"];

    private static readonly Person _ann = new("ann", "Ann"), _bob = new("bob", "Bob"), _eve = new("eve", "Eve"), _zoe = new("zoe", "Zoe");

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

    /// <summary>Ways on which no line comes meet behind the branch, whatever was decided there: in the middle, in an answer, and at the end.</summary>
    [Theory]
    [InlineData("", "start:right", "")]
    [InlineData("a", "start:right met", "ab")]
    [InlineData("b", "start:right", "b")]
    [InlineData("c", "bye_c start:left", "cd")]
    [InlineData("a b", "bye_ab start:right met", "ab")]
    [InlineData("b c", "bye_c start:left both", "bcd")]
    [InlineData("a b c", "bye_ab start:left both met", "abcd")]
    public void Ways_without_a_line_meet_again(string kept, string lines, string keptThen)
    {
        Term a = Kept["a"], b = Kept["b"], c = Kept["c"], d = Kept["d"];
        var season = new Season(hasGrown: false,
        [
            If(a == true, then: [If(b == true, then: [Line("bye_ab")], otherwise: [If(c == true, then: [Line("bye_ac")])])], otherwise: [If(c == true, then: [Line("bye_c")])]),
            If(a == true, then: [Set(b, true)], otherwise: [If(b == true, then: [If(c == true, then: [Set(d, true)])], otherwise: [Set(d, c)])]),
            Choose("start",
                Option("left", "Left", Set(d, true), then: [If(b == true, then: [If(c == true, then: [Line("both")], otherwise: [If(a == true, then: [Line("one")])])])]),
                Option("right", "Right")),
            If(a == true, then: [If(b == true, then: [Line("met")])], otherwise: [If(d == true, then: [If(a == true, then: [Line("never")])])]),
        ]);
        Load(season);
        _sim.PerformCreateAction();
        _sim.Process(() => { foreach (string name in _decisions) _sim.ScriptSet(name, kept.Contains(name)); });
        Send("season/night_1");
        var read = new List<string>();
        for (string line = Read("beat"); line != "night_1.end"; line = Read("beat"))
        {
            // A player can leave at any line.
            Load(season, CVSerializer.Serialize(_sim, SerializableTypes.Instance));
            Send("season/night_1");
            string answer = line.EndsWith(".start") ? kept.Contains('c') ? "left" : "right" : "";
            read.Add($"{line.Split('.')[^1]}{(answer == "" ? "" : $":{answer}")}");
            Send(answer == "" ? line : $"{line}.{answer}");
        }

        Assert.Equal((lines, keptThen), (string.Join(' ', read), string.Concat(_decisions.Where(name => Read(name) == "true"))));

        static Statement Line(string name) => Say(_ann, name, "…");
    }

    /// <summary>A player whose step failed reads the same line again, and not the chapter from its beginning.</summary>
    [Fact]
    public void A_decision_that_fails_leaves_the_story_at_its_line()
    {
        Load(new Season(hasGrown: false,
        [
            Say(_ann, "soup", "Soup?"),
            If(Kept["a"] == "", then: [If(Kept["b"] == 1, then: [Say(_ann, "tea", "Tea?")])]),
            Set(Kept["a"], Kept["b"]["spoons"]),
            Say(_ann, "bye", "Bye."),
        ]));
        _sim.PerformCreateAction();
        Send("season/night_1");
        Assert.ThrowsAny<Exception>(() => Send("night_1.kitchen.soup"));
        Assert.Equal("night_1.kitchen.soup", Read("beat"));
    }

    [Fact]
    public void Chapters_need_names_of_their_own() => Assert.Equal("season: error: several chapters have the name night_1", Assert.Throws<StoryException>(
        () => Load(new Season(hasGrown: false, [Say(_ann, "soup", "Soup?")], [Say(_ann, "tea", "Tea?")]))).Message);

    private static Term Kept => Terms.Name("sim");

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
    /// <param name="only">What is said in its first chapter, in place of all others.</param>
    private sealed class Season(bool hasGrown, params Statement[][] only) : Story
    {
        private readonly Company _company = new(Kept["beat"], Kept["roots"][0], hasGrown ? [_ann, _eve, _bob, _zoe] : [_ann, _bob]);

        public override string Project => "season";

        public override IReadOnlyList<Chapter> Chapters => field ??= only.Length > 0 ? [.. only.Select(night => Night(1, night))] : hasGrown
            ?
            [
                Night(1, Say(_ann, "soup", "Soup?")),
                new("season/night_2", _company,
                    Scene("stairs", set: "stairs", Enter(_eve, seat: 1), Say(_eve, "dark", "It’s dark.")),
                    Scene("kitchen", set: "kitchen",
                        Say(_bob, "bread", "Bread!"), Say(_ann, "salt", "Salt."), Enter(_eve, seat: 2), Say(_eve, "hello", "Hello."), Enter(_bob, seat: 4), Say(_bob, "you", "You?"))),
                Night(3, Say(_ann, "tea", "Tea.")),
                new("season/night_4", _company, Scene("kitchen", set: "kitchen", music: null, weather: Kept["lamp"],
                    Set(Kept["seen"], Kept["lamp"]), Set(Kept["met"], Kept["guests"]), Set(Kept["both"], Terms.List(Kept["lamp"], "dim")),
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
                    ProtoObjects = new Dictionary<string, ProtoBase> { ["ux_sim"] = new ProtoUXSimulation { Sim = House } }
                        .Concat(Chapters.SelectMany(static night => night.Scenes.Prepend(night.Graph)).Select(static graph => KeyValuePair.Create(graph.Name!, (ProtoBase)graph))).ToDictionary(),
                },
            },
        };

        private Dictionary<string, IProtoValue> Values
        {
            get
            {
                var values = ((string[])["beat", "seen", "met", "both", .. _decisions])
                    .ToDictionary(static name => name, static IProtoValue (_) => new ProtoVarValue { Value = (Term)"" });
                if (!hasGrown) return values;
                values["lamp"] = new ProtoVarValue { Value = (Term)"on" };
                values["guests"] = new ProtoListValue { Value = Terms.List("bob") };
                return values;
            }
        }

        private ProtoSimulation House => new()
        {
            Name = "house",
            Values = new() { Values = Values },
            Extensions = _company.People.Select(static person => person.Name).Prepend("stage").ToDictionary(static name => name, static ProtoBase (name) => new ProtoScriptedObject
            {
                Name = name, Values = new() { Values = name == "stage" ? Company.StageValues : new() { ["seat"] = new ProtoIntValue() } },
            }),
            Requirements = Company.Requirements,
            CreateAction = new() { Effects = [.. _company.People.Select(static person => person.Name).Prepend("stage").Select(static name => Effects.Spawn(Kept["proto"][name]))] },
            Commands = ChapterCommands.ToDictionary(),
        };

        private Chapter Night(int number, params Statement[] statements) => new($"season/night_{number}", _company, Scene("kitchen", set: "kitchen", statements));
    }
}
