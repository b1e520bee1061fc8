using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>A game whose values read objects, lists and each other wherever a definition lets them.</summary>
[Collection("Loaded data")]
public sealed class SiegeTests() : ReplayTest(Siege, "spawn")
{
    private static readonly Term _this = Name("this"), _sim = Name("sim"), _hero = Name("hero"), _boss = Name("boss"), _party = Name("party"), _leader = _sim["hero"],
        _friend = Call("get_sim", _this["params"]["friend"]);

    private static ProtoSimulation Siege => new()
    {
        Name = "siege",
        NamedEffects = new() { ["note"] = new() { Name = "note", Effects = [Add(_sim["log"][Text($"{Name("what")}")]["times"], 1)] } },
        Values = new()
        {
            Values = new()
            {
                // These read what comes after them.
                ["wounded"] = new ProtoBoolValue
                {
                    Exp = _hero != "" & _hero["hp"] < 4, DynamicDependencies = List(_hero, Optional(_hero["hp"])), OnChange = Noted("wounded", Name("wounded")),
                },
                ["boss_hp"] = new ProtoIntValue { Exp = If(_boss == "", 0, _boss["hp"]), DynamicDependencies = List(_boss, Optional(_boss["hp"])) },
                ["strength"] = new ProtoIntValue
                {
                    Exp = Call("sum", _party.Map(one => one["hp"])), DependsOn = _party, DynamicDependencies = _party.Map(one => one["hp"]), Strict = true,
                },
                ["morale"] = new ProtoIntValue
                {
                    Value = (Term)3, MaxChild = new ProtoIntValue { Exp = Name("strength") + 1, DependsOn = Name("strength") }, OnChange = Noted("morale", Name("morale")),
                },
                ["assault"] = new ProtoInterval
                {
                    Frequency = new() { Value = Value(TimeSpan.FromSeconds(3)) },
                    Enabled = new() { Exp = Name("boss_hp") > 2, DependsOn = Name("boss_hp") },
                    OnTick = Noted("assault", Name("boss_hp") + Call("irange", 1, 6)),
                },
                ["guards"] = new ProtoFilterValue
                {
                    Collection = _party, Filter = Name("_")["params"]["n"] > 4, OnAddEffect = Noted("guard", Name("item")["id"]), OnRemoveEffect = Noted("no guard", Name("item")["id"]),
                },
                ["skills"] = new ProtoValueCollectionsByID
                {
                    IDs = Name("known"),
                    Values = new()
                    {
                        ["level"] = new ProtoIntValue { Value = Call("irange", 1, 3) },
                        ["worth"] = new ProtoIntValue { Exp = Name("level") * Name("strength"), DependsOn = List(Name("level"), Name("strength")), OnChange = Noted("skill", Name("id") * 1000 + Name("worth")) },
                    },
                },
                ["deeds"] = new ProtoValueCollectionsByID { Values = new() { ["times"] = new ProtoIntValue { OnChange = Noted("deed", Name("id")) } } },
                ["odds"] = new ProtoFunc { Args = new() { ["n"] = null }, Exp = Name("n") * Name("strength") + Name("deeds")[Name("n")]["times"], DependsOn = List(Name("strength"), Name("deeds")) },
                ["shop"] = new ProtoValueCollection
                {
                    Values = new()
                    {
                        ["daily"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(7)) }, OnTick = new() { Name = "gift", Effects = [Add(Name("gifts"), 1)] } },
                        ["price"] = new ProtoIntValue { Exp = Name("gifts") + Name("boss_hp"), DependsOn = List(Name("gifts"), Name("boss_hp")), OnChange = Noted("price", Name("price")) },
                        ["gifts"] = new ProtoIntValue(),
                    },
                },
                ["feats"] = new ProtoValueCollectionsByID
                {
                    Names = List("jump", "swim"),
                    Values = new()
                    {
                        ["train"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(4)) }, Enabled = new() { Exp = Name("strength") > 5, DependsOn = Name("strength") }, OnTick = new() { Name = "train", Effects = [Add(Name("grade"), Call("irange", 1, 3))] } },
                        ["grade"] = new ProtoIntValue { MaxChild = new ProtoIntValue { Exp = Name("strength") * 2, DependsOn = Name("strength") }, OnChange = Noted("grade", Name("grade")) },
                    },
                },
                ["kinds"] = new ProtoValueCollectionsByID
                {
                    ProtoObjects = List(_sim["proto"]["soldier"]),
                    Value = Name("seen") * 2,
                    Values = new() { ["seen"] = new ProtoIntValue { OnChange = Noted("seen", Name("proto_object")["name"]) } },
                },
                ["chest"] = new ProtoDictionaryValue(),
                ["treasure"] = new ProtoIntValue { Exp = Call("sum", _sim["chest"]["values"]), DependsOn = _sim["chest"], OnChange = Noted("treasure", Name("treasure")) },
                ["mana"] = new ProtoRegen { Value = (Term)2, StepChild = new ProtoFixValue { Exp = Name("boss_hp") + 1, DependsOn = Name("boss_hp") }, IntervalAttrib = Value(TimeSpan.FromSeconds(2)), MaxChild = new ProtoFixValue { Exp = Name("strength") + 5, DependsOn = Name("strength") }, OnChange = Noted("mana", 1) },
                ["quest"] = new ProtoValueCollection { Values = Quest },
                ["errands"] = new ProtoValueCollectionsByID { Values = new() { ["log"] = new ProtoValueCollection { Values = Quest } } },
                ["rumour"] = Late(new ProtoValueCollection { Values = Quest }),
                ["favours"] = Late(new ProtoValueCollectionsByID { Values = Quest }),
                ["target"] = new ProtoIntValue(),
                ["gold"] = new ProtoIntValue(),
                ["omen"] = new ProtoIntValue(),
                ["news"] = new ProtoVarValue { Value = (Term)"" },
                ["hero"] = new ProtoVarValue { Value = (Term)"" },
                ["boss"] = new ProtoVarValue { Value = (Term)"" },
                ["known"] = new ProtoListValue { Value = List(1) },
                ["party"] = new ProtoListValue(),
                // How often something happened: who hears of a change first depends on who came first.
                ["log"] = new ProtoValueCollectionsByID { Values = new() { ["times"] = new ProtoIntValue() } },
            },
        },
        Extensions = new() { ["soldier"] = Soldier, ["scout"] = Scout },
        Commands = new()
        {
            ["spawn"] = Command(new SpawnEffect { Proto = _sim["proto"]["soldier"], Parent = One("below"), For = Given("for"), Params = new() { ["n"] = Given("n") } }),
            ["scout"] = Command(new SpawnEffect { Proto = _sim["proto"]["scout"], Params = new() { ["friend"] = Given("who") } }),
            ["aim"] = Command(Set(_sim["target"], Given("who"))),
            ["tell_quest"] = Command(Add(_sim["quest"]["told"], 1)),
            ["hear"] = Command(Add(_sim["rumour"]["told"], 1)),
            ["favour"] = Command(Add(_sim["favours"][Given("n") % 3]["told"], 1)),
            ["errand"] = Command(Add(_sim["errands"][Given("n") % 3]["log"]["told"], 1)),
            ["clone"] = Command(new CloneEffect { Target = Optional(One("who")) }),
            ["move"] = Command(Set(Optional(One("who")["parent"]), One("below"))),
            ["remove"] = Command(new RemoveEffect { Target = Optional(One("who")) }),
            ["crown"] = Command(IfThere(Set(_sim["hero"], One("who")))),
            ["curse"] = Command(IfThere(Set(_sim["boss"], One("who")))),
            ["join"] = Command(IfThere(Add(_sim["party"], One("who")))),
            ["leave"] = Command(Effects.Make<ModifyEffect>(("Value", _sim["party"]), ("Sub", One("who")))),
            ["hit"] = Command(Add(One("who")["hp"], -Given("n")), Add(_sim["morale"], 1)),
            ["heal"] = Command(Add(_sim["hero"]["hp"], Given("n"))),
            ["learn"] = Command(Add(_sim["known"], Given("n")), Add(_sim["skills"][Given("n")]["level"], 1)),
            ["forget"] = Command(Effects.Make<ModifyEffect>(("Value", _sim["known"]), ("Sub", Given("n")))),
            ["do"] = Command(Add(_sim["deeds"][Given("n")]["times"], 1), Custom("note", ("what", _sim["odds"].Call(Given("n"))))),
            ["follow"] = Command(IfThere(Set(One("below")["friend"], One("who")))),
            ["load"] = Command(Add(One("who")["gear"]["weight"], Given("n"))),
            ["trust"] = Command(Add(One("who")["ties"][Given("below")]["trust"], Given("n"))),
            ["tell"] = Command(Set(_sim["news"], Localized("met", Given("n"), _sim["strength"].Now)), Custom("note", ("what", _sim["news"]["id"]))),
            ["bless"] = Command(Effects.Make<ModifyEffect>(("Value", One("who")["power"]), ("Add", Given("n")), ("Token", One("below")["token"]))),
            ["horn"] = Command(Event("horn", global: true)),
            ["march"] = Command(new PerformActionEffect { Scope = One("who"), Name = Value("march"), In = Given("in") }),
            ["store"] = Command(Set(_sim["chest"][Text($"{Given("below")}")], Given("n"))),
            ["run"] = Command(new PerformActionEffect { Scope = One("who"), Name = Value("run"), Params = new() { ["count"] = Given("n") } }),
        },
    };

    /// <summary>The first value can't be computed while the target is gone.</summary>
    private static Dictionary<string, IProtoValue> Quest => new()
    {
        ["near"] = new ProtoBoolValue { Exp = If(_sim["target"] == 0, false, Call("get_sim", _sim["target"])["hp"] < 5), DependsOn = _sim["omen"], OnChange = Noted("near", _sim["target"]) },
        ["won"] = new ProtoBoolValue { Exp = Name("told") >= 3, DependsOn = Name("told"), OnChange = new() { Name = "pay", Effects = [Add(_sim["gold"], 100)] } },
        ["hint"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(6)) }, OnTick = new() { Name = "hint", Effects = [Add(Name("told"), 1)] } },
        ["told"] = new ProtoIntValue(),
    };

    /// <summary>Reads a friend who is there when the scout comes, and often gone later. Nothing that is counted depends on that.</summary>
    private static ProtoScriptedObject Scout => new()
    {
        ScriptName = "scout",
        Params = new() { ["n"] = (Term)1, ["trust"] = _friend["hp"] },
        Values = new() { Values = new() { ["hp"] = new ProtoIntValue { Value = (Term)3 } } },
        DefaultActionHandler = new() { Dispatch = List(_friend["script_name"]), Effects = [] },
        EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["whistle"] = new() { Scope = _friend, Effects = [] },
                ["shout"] = new() { SubscribeIf = _friend["hp"] > 2, Effects = [] },
                ["horn"] = new() { Scope = Name("global"), Effects = [Add(_this["hp"], 1)] },
            },
        },
    };

    private static ProtoScriptedObject Soldier => new()
    {
        ScriptName = "soldier",
        Params = new() { ["n"] = (Term)1 },
        Requirements = new() { ["strong"] = new() { Expression = _this["hp"] > 5 } },
        Values = new()
        {
            Values = new()
            {
                ["brave"] = new ProtoBoolValue { Exp = _sim["boss_hp"] < 6, DependsOn = _sim["boss_hp"], OnChange = Noted("brave", _this["id"]) },
                ["led"] = new ProtoBoolValue
                {
                    Exp = _leader != "" & _leader["can_execute"].Call("run", Dict(("count", 2))), DynamicDependencies = List(_leader, Optional(_leader["hp"])), OnChange = Noted("led", _this["id"]),
                },
                ["safe"] = new ProtoBoolValue
                {
                    Exp = _leader != "" & _leader["eval_req"].Call("strong"), DynamicDependencies = List(_leader, Optional(_leader["hp"])), OnChange = Noted("safe", _this["id"]),
                },
                ["friend"] = new ProtoVarValue { Value = (Term)"" },
                ["worry"] = new ProtoIntValue
                {
                    Exp = If(Name("friend") == "", 0, 9 - Name("friend")["hp"]), DynamicDependencies = List(Name("friend"), Optional(Name("friend")["hp"])), OnChange = Noted("worry", _this["id"] * 100 + _this["worry"]),
                },
                ["hp"] = new ProtoIntValue { Value = _this["params"]["n"] + Call("irange", 1, 4), MinAttrib = (Term)0, MaxChild = new ProtoIntValue { Exp = 14 - Name("gear")["weight"], DependsOn = Name("gear")["weight"] } },
                ["gear"] = new ProtoValueCollection
                {
                    Values = new()
                    {
                        ["heavy"] = new ProtoBoolValue { Exp = Name("weight") > Name("hp"), DependsOn = List(Name("weight"), Name("hp")), OnChange = Noted("heavy", _this["id"]) },
                        ["wear"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(5)) }, Enabled = new() { Exp = Name("weight") > 1, DependsOn = Name("weight") }, OnTick = new() { Name = "wear", Effects = [Add(Name("weight"), -1)] } },
                        ["weight"] = new ProtoIntValue { Value = (Term)4 },
                    },
                },
                ["energy"] = new ProtoRegen { Value = (Term)5, MinAttrib = (Term)0, RateChild = new ProtoFixValue { Exp = Name("gear")["weight"] - 3, DependsOn = Name("gear")["weight"] }, PerAttrib = Value(TimeSpan.FromSeconds(3)), MaxAttrib = (Term)10, OnChange = Noted("energy", _this["id"]) },
                ["power"] = new ProtoModifiedLong { BaseChild = new ProtoIntValue { Exp = Name("hp") + _sim["morale"], DependsOn = List(Name("hp"), _sim["morale"]) }, OnChange = Noted("power", _this["id"] * 1000 + Name("power")) },
                ["calls"] = new ProtoIntValue { Exp = (Term)1, DependsOn = Call("event", "horn"), Strict = false, OnChange = Noted("calls", _this["id"]) },
                ["horns"] = new ProtoIntValue(),
                ["ties"] = new ProtoValueCollectionsByID { Values = new() { ["trust"] = new ProtoIntValue { OnChange = Noted("trust", Name("trust")) } } },
            },
        },
        CreateAction = Action(Add(_sim["kinds"]["soldier"]["seen"], 1)),
        RemoveAction = Action(Add(_sim["morale"], -1)),
        DefaultActionHandler = new() { Dispatch = List("march"), Effects = [Add(_this["energy"], -1)] },
        EventHandlers = new() { EventHandlers = new() { ["horn"] = new() { Scope = Name("global"), Effects = [Add(_this["horns"], _sim["morale"] + 0), Add(_this["hp"], 1)] } } },
        Actions = new()
        {
            ["run"] = new() { ActionRequirement = new() { Expression = _this["hp"] > 2 & Name("action")["count"] > 1 }, Effects = [Add(_this["hp"], -1), Custom("note", ("what", Name("action")["count"]))] },
        },
    };

    [Fact]
    public void A_load_at_any_moment_changes_nothing() => AssertThatSavesLeaveNoTrace(12);

    /// <summary>Made when it is first read.</summary>
    private static IProtoValue Late(IProtoValue proto)
    {
        ((ICVSerializable)proto).Deserialize(0, "_isLazy", true);
        return proto;
    }

    private static Effect IfThere(Effect effect) => If(One("who") != Null, then: [effect]);

    private static ProtoEffect Noted(string what, Term value) =>
        new() { Name = "noted", Effects = [Add(_sim["log"][Text($"{what} {value}")]["times"], 1)] };
}
