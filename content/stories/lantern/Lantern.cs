using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <summary>A wanderer comes through the village at dusk, and asks the keeper of the lanterns for help.</summary>
/// <remarks>What is simulated of the evening.</remarks>
internal sealed partial class Lantern : Story
{
    public override string Project => "lantern";

    public override GameProtoData Write() => new()
    {
        GlobalFunctions = new()
        {
            // How far a lantern shines, in steps.
            ["brightness"] = new() { Args = new() { ["oil"] = null }, Exp = Call("min", Name("oil") * 4, 10) },
        },
        Extensions = new()
        {
            [Project] = new ProtoMap
            {
                ProtoObjects = new()
                {
                    // The program looks for this name, and starts the story by that of the effect.
                    ["ux_sim"] = new ProtoUXSimulation
                    {
                        Sim = Evening,
                        Values = new() { Values = new() { ["can_choose"] = new ProtoBoolValue() } },
                        NamedEffects = new()
                        {
                            ["start_graph"] = Block(If(Optional(Name("game_config")["episode_name"]).Infix("??", "") == "lantern_morning", then: [Custom("morning")], otherwise: [Custom("evening")])),
                            ["evening"] = new() { Effects = [EveningGraph] },
                            ["morning"] = new() { Effects = [MorningGraph] },
                            ["say"] = Say,
                        },
                    },
                    ["nightfall"] = NightfallGraph,
                    ["village"] = new ProtoUX { Model = new() { Scenes = ["demo/village/set"], Root = "Square" } },
                    ["post"] = Post,
                    ["chest"] = Chest,
                },
            },
            ["dialogs"] = new ProtoMap { ProtoObjects = new() { ["request"] = Request } },
        },
    };

    private static Term Sim => Name("sim");

    private static ProtoSimulation Evening => new()
    {
        Name = "evening_sim",
        Values = new()
        {
            Values = new()
            {
                ["oil"] = new ProtoIntValue { Value = (Term)2 },
                ["is_lit"] = new ProtoBoolValue(),
                ["burning"] = Burning,
                ["energy"] = Energy,
                ["has_key"] = new ProtoBoolValue(),
                // The lantern itself goes out with time.
                ["gave_light"] = new ProtoBoolValue(),
                ["last_find"] = new ProtoVarValue { Value = (Term)"" },
                ["karma_datastore"] = new ProtoVarValue { Value = NewKarma },
            },
        },
        Extensions = new() { ["keeper"] = Keeper, ["wanderer"] = Wanderer, ["drawer"] = Drawer },
        CreateAction = new() { Effects = [Spawn(Sim["proto"]["keeper"])] },
        Commands = new()
        {
            ["light"] = new() { Effects = [Add(Sim["oil"], -1), Set(Sim["is_lit"], true), Set(Sim["gave_light"], true)] },
            ["fill"] = new() { Params = new() { ["amount"] = (Term)1 }, Effects = [Add(Sim["oil"], Name("action")["amount"])] },

            // The wanderer comes after some seconds.
            ["wait"] = new() { Effects = [Spawn(Sim["proto"]["wanderer"], parent: Sim["roots"][0], after: Call("irange", 2, 5))] },
            ["part"] = new() { Effects = [Remove(Sim["roots"][0]["children"][0])] },
            ["greet"] = new() { Effects = [PerformAction("greet", scope: Sim)] },
            ["take_key"] = new() { Effects = [Set(Sim["has_key"], true)] },
            ["search"] = new()
            {
                ActionRequirement = new() { Expression = Sim["has_key"], Message = Localized("lantern_locked") },
                Costs = [new() { Resource = Sim["energy"], Amount = (Term)2, Message = Localized("lantern_tired") }],
                Effects = [Set(Sim["last_find"], Sim["proto"]["drawer"]["roll"].Call()[0]["name"])],
            },
        },
    };

    /// <summary>It comes back with time, also while nobody plays.</summary>
    private static ProtoRegen Energy => new()
    {
        Value = (Term)3, MinAttrib = (Term)0, MaxAttrib = (Term)10, StepAttrib = (Term)1, IntervalAttrib = Value(TimeSpan.FromMinutes(30)),
    };

    /// <summary>A lantern burns for as many hours as there is oil.</summary>
    private static ProtoInterval Burning => new()
    {
        Frequency = new() { Value = Value(TimeSpan.FromHours(1)) },
        OnTick = new()
        {
            Name = "burn",
            Effects =
            [
                Set(Sim["oil"], If(Sim["is_lit"], Call("max", Sim["oil"] - 1, 0), Sim["oil"])),
                Set(Sim["is_lit"], Sim["is_lit"] & Sim["oil"] > 0),
            ],
        },
    };

    /// <summary>What was found comes up less often for a while.</summary>
    private static ProtoRandomTable Drawer => new()
    {
        KarmaKey = "drawer",
        DefaultItem = new() { Weight = (Term)3 },
        Items = [Find("wick"), Find("letter"), Find("button")],
    };

    private static ProtoRandomItem Find(string name) => new() { Name = name, KarmaId = name, Params = new() { ["name"] = (Term)name } };

    private static ProtoScriptedObject Keeper => new()
    {
        Name = "keeper",
        ScriptName = "keeper",
        Strings = new() { ["name"] = Localized("lantern_keeper") },
        Values = new() { Values = new() { ["trust"] = new ProtoIntValue() } },
        UX = Person("Villager", side: -1),
        Actions = new() { ["greet"] = new() { Effects = [Add(Name("keeper")["trust"], 1)] } },
    };

    private static ProtoScriptedObject Wanderer => new()
    {
        Name = "wanderer",
        ScriptName = "wanderer",
        DispatchParentActions = true,
        Strings = new() { ["name"] = Localized("lantern_wanderer") },
        Values = new() { Values = new() { ["has_light"] = new ProtoBoolValue() } },
        UX = Person("Stranger", side: 1),
        Actions = new() { ["greet"] = new() { Effects = [Add(Name("keeper")["trust"], 2)] } },
    };

    private static ProtoDialog Request => new()
    {
        Strings = new()
        {
            ["text"] = Localized("lantern_request", ("steps", Call("brightness", Name("oil")))),
            ["yes"] = Localized("lantern_yes"),
            ["no"] = Localized("lantern_no"),
        },
    };
}
