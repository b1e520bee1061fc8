/*
 * Defines a small game for the replay test, made to bring up what a save could lose. Meadow holds
 * the simulation with its commands, and Creature the one kind of object that these spawn, clone,
 * move and remove. The base class picks the commands and their numbers at random and compares
 * games with and without saves. Many effects fail on purpose for certain numbers, because a game
 * has to go on alike after errors too.
 */
using System;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>
/// The constructor hands the base class the definitions and spawn as the first command, so that
/// there are creatures for the others to work on. Tests of one collection don't run at the same
/// time, which matters as the loaded definitions are static.
/// </summary>
[Collection("Loaded data")]
public sealed class ReplayTests() : ReplayTest(Meadow, "spawn")
{
    /// <summary>
    /// Terms are looked up when an effect or value is evaluated, so _this means whichever creature
    /// is concerned at that moment.
    /// </summary>
    private static readonly Term _this = Name("this"), _sim = Name("sim"), _creature = Name("sim")["proto"]["creature"];

    /// <summary>
    /// Commands get ids that may belong to no object, so several targets are optional and others
    /// simply fail. A luck of 8 makes the action for an added object read a name that isn't
    /// defined, which is an error after the creature was made. part removes the very creature that
    /// foe refers to, and recall then reads its values, parameters and name, so a reference to a
    /// removed object has to come through a save as well. fail draws a random number before its
    /// error.
    /// </summary>
    private static ProtoSimulation Meadow => new()
    {
        Name = "meadow",
        Values = new() { Values = new() { ["gold"] = new ProtoIntValue { Value = Call("irange", 1, 100) }, ["last"] = new ProtoVarValue { Value = (Term)0 }, ["foe"] = new ProtoVarValue { Value = (Term)"" } } },
        Extensions = new() { ["creature"] = Creature },
        SimObjectAdded = Action(Add(_sim["gold"], If(Name("action")["sim_object"]["params"]["luck"] == 8, Name("nothing"), 1))),
        SimObjectRemoved = Action(Set(_sim["last"], Name("action")["sim_object"]["id"])),
        Commands = new()
        {
            ["spawn"] = Command(new SpawnEffect
            {
                Proto = _creature, Parent = One("below"), In = Given("in"), For = Given("for"),
                Params = new() { ["luck"] = Given("n"), ["maker"] = One("who"), ["bag"] = If(Given("n") > 5, Name("get_sim").Call(1)["bag"], Null) },
            }),
            ["clone"] = Command(new CloneEffect { Target = Optional(One("who")) }),
            ["move"] = Command(Set(Optional(One("who")["parent"]), One("below"))),
            ["remove"] = Command(new RemoveEffect { Target = Optional(One("who")), In = Given("in") }),
            ["dispatch"] = Command(new PerformActionEffect { Scope = One("who"), Name = Value("grow"), In = Given("in"), Params = new() { ["n"] = Given("n"), ["from"] = One("below") } }),
            ["all"] = Command(new PerformActionEffect { Scope = _sim, Name = Value("eat"), In = Given("in") }),
            ["shout"] = Command(Event("shout", scope: One("who").Infix("??", Name("global")))),
            ["hit"] = Command(Add(_sim["gold"], 1), Add(One("who")["hp"], -Given("n")), Set(_sim["last"], One("who")["power"] + 0)),
            ["bless"] = Command(Effects.Make<ModifyEffect>(("Value", One("who")["power"]), ("Add", Given("n")), ("Token", One("below")["token"]))),
            ["remember"] = Command(Set(_sim["foe"], One("who")), Add(One("below")["bag"], One("who"))),
            ["thank"] = Command(Add(One("who")["params"]["maker"]["hp"], 1), Add(_sim["gold"], One("who")["params"]["maker"]["hp"])),
            ["part"] = Command(Set(_sim["foe"], One("who")), new RemoveEffect { Target = One("who") }),
            ["recall"] = Command(
                Set(_sim["last"], Text($"{_sim["foe"]} {_sim["foe"]["proto"]["name"]} {_sim["foe"]["hp"]} {_sim["foe"]["size"]} {_sim["foe"]["power"]} {_sim["foe"]["energy"]} {_sim["foe"]["alarm"]} {_sim["foe"]["bag"]["count"]} {_sim["foe"]["params"]["color"]} {_sim["foe"]["wealth"]}")),
                Add(_sim["foe"]["hp"], -Given("n"))),
            ["fail"] = Command(Add(_sim["gold"], Call("irange", 1, 9)), Set(_sim["nothing"], 1)),
        },
    };

    /// <summary>
    /// luck is the n of spawn, 0 to 9, and picks the kind of trouble: 9 makes mood read an
    /// undefined name, and above 6 the action for a removed child fails in the parent. With 5, size
    /// starts from 10 against a maximum of 9. alarm follows a tenth of hp, so hp going from 58 to
    /// 61 takes it from 5 to 6 and rings, while 61 to 64 doesn't. Timers, chained changes and
    /// random draws inside effects make the order of events matter, so a load that reorders them
    /// shows up in the gold.
    /// </summary>
    private static ProtoScriptedObject Creature => new()
    {
        ScriptName = "creature",
        Params = new() { ["luck"] = (Term)1, ["color"] = Call("irange", 0, 255), ["mood"] = If(Name("luck") == 9, Name("nothing"), 1) },
        DispatchParentActions = true,
        Values = new()
        {
            Values = new()
            {
                ["hp"] = new ProtoIntValue { Value = Call("irange", 5, 500) },
                ["size"] = new ProtoIntValue { Value = _this["params"]["luck"] * 2, MaxAttrib = (Term)9 },
                ["strength"] = new ProtoIntValue { Value = Call("irange", 1, 6) },
                // The base of such a value isn't saved with it, so it is rolled elsewhere.
                ["power"] = new ProtoModifiedLong { BaseAttrib = _this["strength"] },
                ["bag"] = new ProtoListValue(),
                ["alarm"] = new ProtoIntValue
                {
                    Exp = _this["hp"] / 10, DependsOn = _this["hp"], OnChange = new() { Name = "ring", Effects = [Add(_sim["gold"], Call("irange", 1, 3))] },
                },
                ["wealth"] = new ProtoIntValue { Exp = _sim["gold"] * 2 + _this["hp"], Cached = false },
                ["energy"] = new ProtoRegen { Value = (Term)2, StepAttrib = (Term)1, IntervalAttrib = Value(TimeSpan.FromSeconds(2)), MaxAttrib = (Term)10 },
                ["pulse"] = new ProtoInterval
                {
                    Frequency = new() { Value = Value(TimeSpan.FromSeconds(3)) },
                    OnTick = new() { Name = "tick", Effects = [Add(_sim["gold"], Call("irange", 1, 9)), Add(_this["energy"], -1)] },
                },
                ["debt"] = new ProtoIntValue { OnChange = new() { Name = "pay", Effects = [Add(_this["power"], -1)] } },
            },
        },
        CreateAction = Action(Add(_this["bag"], Call("irange", 1, 3))),
        RemoveAction = Action(Add(_sim["gold"], _this["hp"])),
        Actions = new()
        {
            ["grow"] = Action(If(Name("action")["from"] != Null, then: [Add(_this["hp"], Name("action")["from"]["hp"])]), Add(_this["size"], 1), Add(_this["power"], Name("action")["n"]), Add(_this["bag"], _this["size"] + 0), Add(_this["debt"], 1)),
            ["child_added"] = Action(Add(_this["hp"], Name("action")["child"]["hp"])),
            ["child_removed"] = Action(Add(_this["hp"], If(Name("action")["child"]["params"]["luck"] > 6, _sim["nothing"], 1))),
            ["post_remove"] = Action(Event("gone", global: true, parameters: ("who", _this["id"]))),
        },
        DefaultActionHandler = new() { Dispatch = List("eat", "sleep"), Effects = [Add(_this["hp"], Call("irange", 1, 9))] },
        EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["shout"] = new() { Scope = Name("global"), Effects = [Add(_this["hp"], Call("irange", 1, 9)), Add(_this["bag"], _sim["gold"] + 0)] },
                ["gone"] = new() { Scope = Name("global"), Effects = [Set(_sim["last"], Name("event")["who"] + _this["hp"])] },
            },
        },
    };

    /// <summary>
    /// 40 seeds make 80 games. In the saved ones the save points come at each step, about every
    /// second or about every third, in turn by seed, and together they must end with more than 80
    /// objects.
    /// </summary>
    [Fact]
    public void Saves_leave_no_trace() => AssertThatSavesLeaveNoTrace(40);
}
