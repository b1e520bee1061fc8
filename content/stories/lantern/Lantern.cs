using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <summary>A wanderer comes through the village at dusk, and asks the keeper of the lanterns for a light.</summary>
internal sealed class Lantern : Story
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
                        NamedEffects = new() { ["start_graph"] = new() { Effects = [EveningGraph] } },
                    },
                    ["lighting"] = LightingGraph,
                    ["village"] = new ProtoUX { Model = new() { Scenes = ["demo/village/set"], Root = "Square" } },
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
                ["last_find"] = new ProtoVarValue { Value = (Term)"" },
                ["karma_datastore"] = new ProtoVarValue { Value = NewKarma },
            },
        },
        Extensions = new() { ["keeper"] = Keeper, ["wanderer"] = Wanderer, ["drawer"] = Drawer },
        CreateAction = new() { Effects = [Run("spawn", ("what", Sim["proto"]["keeper"]))] },
        Commands = new()
        {
            ["light"] = new() { Effects = [Add(Sim["oil"], -1), Set(Sim["is_lit"], true)] },
            ["fill"] = new() { Params = new() { ["amount"] = (Term)1 }, Effects = [Add(Sim["oil"], Name("action")["amount"])] },

            // The wanderer comes after some seconds, and doesn't stay.
            ["wait"] = new()
            {
                Effects =
                [
                    Run("spawn", ("what", Sim["proto"]["wanderer"]), ("below", Sim["roots"][0]), ("in", Call("irange", 2, 5)), ("for", 20)),
                ],
            },
            ["greet"] = new() { Effects = [Run("dispatch", ("what", "greet"))] },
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
        UX = Person("Villager", new CVColor(0.55, 0.75, 1, 1)),
        Actions = new() { ["greet"] = new() { Effects = [Add(Name("keeper")["trust"], 1)] } },
    };

    private static ProtoScriptedObject Wanderer => new()
    {
        Name = "wanderer",
        ScriptName = "wanderer",
        DispatchParentActions = true,
        Strings = new() { ["name"] = Localized("lantern_wanderer") },
        Values = new() { Values = new() { ["has_light"] = new ProtoBoolValue() } },
        UX = Person("Stranger", new CVColor(1, 0.7, 0.4, 1)),
        Actions = new() { ["greet"] = new() { Effects = [Add(Name("keeper")["trust"], 2)] } },
    };

    /// <summary>Is there as long as the one whom it shows.</summary>
    /// <param name="light_">Of the lantern that they can light.</param>
    private static ProtoUX Person(string figure_, CVColor light_) => new()
    {
        AutoCreate = (Term)true,
        AutoDestroy = (Term)true,
        Model = new()
        {
            Prefab = $"demo/village/{figure_}",
            DefaultBlendTime = 0.2f,
            Animations = new()
            {
                ["idle"] = new() { Name = "idle" }, ["walk"] = new() { Name = "walk" }, ["wave"] = new() { Name = "wave" }, ["greet"] = new() { Name = "greet" },
            },
        },
        Lights = new()
        {
            ["lantern"] = new() { Name = "lantern", Parent = "Left arm", Color = light_, Range = (FixedPointNumber)3, Intensity = FixedPointNumber.One },
        },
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

    private static ProtoLogicGraph EveningGraph => new()
    {
        Name = "evening",
        InputConnections = new() { ["start"] = To("arrival", "start") },
        Nodes =
        [
            new()
            {
                Name = "arrival",
                Inputs = Block("start", Add(Name("keeper")["trust"], 1), Run("done")),
                Connections = new() { ["done"] = To("lighting", "start") },
            },
            new() { Name = "lighting", NestedGraphID = ID("lighting"), Connections = new() { ["lit"] = To("farewell", "start") } },
            new() { Name = "farewell", Inputs = Block("start", Set(Name("wanderer")["has_light"], true)) },
        ],
    };

    private static ProtoLogicGraph LightingGraph => new()
    {
        InputConnections = new() { ["start"] = To("pour", "start") },
        Nodes =
        [
            new()
            {
                Name = "pour",
                Inputs = Block("start", Add(Name("oil"), -1), Set(Name("is_lit"), true), Run("done")),
                Connections = new() { ["done"] = Out("lit") },
            },
        ],
        Outputs = new() { ["lit"] = new() },
    };

    private static Dictionary<string, ProtoEffect> Block(string input, params IExecutable[] effects) =>
        new() { [input] = new() { Effects = [.. effects] } };
}
