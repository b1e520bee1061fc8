using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Scenes;
using SkiaSharp;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <summary>A wanderer comes through a village at dusk. Its keeper has one lantern and one key, and can do without one of them.</summary>
/// <remarks>The values that are saved. The chapters are in <c>Lantern.Chapters.cs</c>, the rest in a file for each thing that shows them.</remarks>
internal sealed partial class Lantern : Story
{
    /// <summary>What players have decided, or have to find out.</summary>
    private static readonly Term _gaveLantern = Sim["gave_lantern"], _gaveKey = Sim["gave_key"], _packed = Sim["packed"], _finds = Sim["finds"];

    public override string Project => "lantern";

    public override IReadOnlyList<Chapter> Chapters => field ??= [new("lantern_begin", Company, Evening), new("lantern_morning", Company, Morning)];

    public override IReadOnlyDictionary<string, string> Texts => Chapters.SelectMany(static chapter => chapter.Texts).Concat(_signs)
        .Concat(Company.People.Select(static person => KeyValuePair.Create($"cast.{person.Name}", person.English))).ToDictionary();

    public override GameProtoData Write() => new()
    {
        Extensions = new()
        {
            [Project] = new ProtoMap
            {
                ProtoObjects = new Dictionary<string, ProtoBase>
                {
                    // The program looks for this name, and starts the story by that of the effect.
                    ["ux_sim"] = new ProtoUXSimulation
                    {
                        Sim = Village,
                        Values = new() { Values = new() { ["card"] = new ProtoVarValue { Value = (Term)"" }, ["answer"] = new ProtoVarValue { Value = (Term)"" } } },
                        NamedEffects = new()
                        {
                            ["start_graph"] = Start(Company.Beat), ["end"] = Block(Event("episode_end", global: true)), ["prepare"] = Block(Wait(until: _stage["started"], timeout: 10)),
                            ["say"] = ShowLine, ["title"] = ShowTitle(4), ["ending"] = ShowTitle(9, least: 6, isLast: true), ["hint"] = ShowHint, ["point"] = PointAt, ["pack"] = Pack, ["give"] = Give, ["search"] = SearchDrawer,
                        },
                    },
                    ["dialogs"] = new ProtoMap { ProtoObjects = new() { ["speech"] = SpeechCard } },
                }.Concat(Chapters.SelectMany(static chapter => chapter.Scenes.Prepend(chapter.Graph)).Select(static graph => KeyValuePair.Create(graph.Name!, (ProtoBase)graph))).ToDictionary(),
            },
        },
    };

    public override void Draw(string folder)
    {
        Making.Lantern.Pantry.Write(folder);
        Making.Lantern.Land.Write(folder);
        Making.Lantern.Village.Write(folder);
        Making.Lantern.Things.Write(folder);
        Making.Lantern.People.Write(folder);
    }

    public override SKBitmap PaintSeries() => Making.Lantern.View.Paint();

    private static Term Sim => Name("sim");

    private static Company Company => new(Sim["beat"], Sim["roots"][0], [Keeper, Wanderer]);

    private ProtoSimulation Village => new()
    {
        Name = "village",
        Values = new()
        {
            Values = new()
            {
                ["beat"] = new ProtoVarValue { Value = (Term)"" },
                ["oil"] = Thing(2, "oil"),
                ["soup"] = Thing(1, "soup"),
                // The keeper's arms. They get better while the story is played.
                ["strength"] = new ProtoRegen { Value = (Term)4, MinAttrib = (Term)0, MaxAttrib = (Term)4, StepAttrib = (Term)1, IntervalAttrib = Value(TimeSpan.FromMinutes(30)) },
                ["gave_lantern"] = new ProtoBoolValue(),
                ["gave_key"] = new ProtoBoolValue(),
                ["packed"] = new ProtoListValue(),
                ["is_open"] = new ProtoBoolValue(),
                ["finds"] = new ProtoListValue(),
            },
        },
        Extensions = new Dictionary<string, ProtoBase> { ["stage"] = Stage, ["drawer"] = Drawer }
            .Concat(Company.People.Select(static person => KeyValuePair.Create(person.Name, (ProtoBase)Player(person)))).ToDictionary(),
        Requirements = Company.Requirements,
        // The stage comes first: there the story finds it.
        CreateAction = new() { Effects = [Spawn(Sim["proto"]["stage"]), .. Company.People.Select(static person => Spawn(Sim["proto"][person.Name]))] },
        Commands = ChapterCommands.Concat(
        [
            // With the name of the "thing".
            KeyValuePair.Create("pack", new ProtoSimCommand { ActionRequirement = new() { Expression = Name("action")["thing"].Infix("not in", _packed) }, Effects = [Add(_packed, Name("action")["thing"])] }),
            KeyValuePair.Create("give_lantern", new ProtoSimCommand { Costs = [new() { Resource = Sim["oil"], Amount = (Term)2 }], Effects = [Set(_gaveLantern, true)] }),
            KeyValuePair.Create("give_key", new ProtoSimCommand { Costs = [new() { Resource = Sim["soup"], Amount = (Term)1 }], Effects = [Set(_gaveKey, true)] }),
            KeyValuePair.Create("unlock", new ProtoSimCommand { Effects = [Set(Sim["is_open"], true)] }),
            KeyValuePair.Create("search", new ProtoSimCommand
            {
                ActionRequirement = new()
                {
                    Expression = Sim["is_open"] & _finds["count"] < _things.Length, Message = If(Sim["is_open"], Localized("drawer.tired"), Localized("drawer.locked")),
                },
                Costs = [new() { Resource = Sim["strength"], Amount = (Term)1, Message = Localized("drawer.tired") }],
                Effects = [Add(_finds, Sim["proto"]["drawer"]["roll"].Call()[0]["name"])],
            }),
        ]).ToDictionary(),
    };

    /// <summary>The wick lies at the back: nothing is found behind it.</summary>
    private static ProtoRandomTable Drawer => new()
    {
        Items = [.. _things.Select(static name => new ProtoRandomItem
        {
            Name = name, IncludeIf = ((Term)name).Infix("not in", _finds) & (name == "wick" ? _finds["count"] > 0 : (Term)true), Params = new() { ["name"] = (Term)name },
        })],
    };

    /// <summary>Something that is paid with. Pop-ups show what it is.</summary>
    private static ProtoIntValue Thing(int amount, string name) => new()
    {
        Value = (Term)amount, MinAttrib = (Term)0,
        Params = new() { ["icon"] = (Term)$"lantern_{name}", ["friendly_name"] = Localized($"{name}.name"), ["friendly_description"] = Localized($"{name}.text") },
    };
}
