using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The characters. The chapters change their values, and one view, the same for both, shows them.</remarks>
internal sealed partial class Lantern
{
    /// <summary>Seats beside those of the square: far away with a light, and behind a door.</summary>
    private const int OnTheHill = 6, InTheHouse = 7;

    private const double DoorStep = 5;

    private static readonly Person Keeper = new("keeper", "The keeper"), Wanderer = new("wanderer", "The wanderer");

    private static readonly Term _me = Name("this"), _body = _me["game_object"], _square = Call("get_ux", Root(0)), _farLight = _square["game_object"]["far light"];

    /// <summary>Between the houses, and up the hill behind them.</summary>
    private static readonly Term[] _hillRoad = [V3(1.6, 2.4, 20), V3(3, 3.2, 22.6), V3(6.5, 4.7, 25), V3(9, 5.4, 27.5)];

    private static ProtoScriptedObject Player(Person person) => new()
    {
        Name = person.Name,
        ScriptName = "player",
        Values = new()
        {
            Values = new()
            {
                // 2 on the left of the square, 4 on the right, 0 on neither.
                ["seat"] = new ProtoIntValue(),
                // Whether they carry a light.
                ["light"] = new ProtoBoolValue(),
            },
        },
        UX = new()
        {
            AutoCreate = (Term)true,
            AutoDestroy = (Term)true,
            Params = new() { ["manage_tasks"] = Value(true) },
            Model = new()
            {
                Prefab = $"demo/village/{(person == Keeper ? "Villager" : "Stranger")}",
                DefaultBlendTime = 0.2f,
                // While it doesn't stand on the square, the wanderer has it on the back.
                Attachments = person == Keeper ? null : new() { ["pack"] = new() { Name = "pack", Prefab = "lantern_pack", Bone = "Body" } },
                Animations = new[] { "idle", "walk", "wave", "greet", "talk" }.ToDictionary(static name => name, static name => new ProtoAnimInfo { Name = name }),
            },
            Lights = new()
            {
                ["lantern"] = new()
                {
                    Name = "lantern", Parent = "Left arm", Position = _body["Lantern"]["position"], Color = new CVColor(1, 0.72, 0.4, 1),
                    Range = (FixedPointNumber)3, Intensity = FixedPointNumber.One,
                },
            },
            Values = new() { Values = new() { ["seat"] = Mirror("walk"), ["light"] = Mirror("carry"), ["box"] = Mirror("carry", Root(0)["box"]) } },
            NamedEffects = new()
            {
                ["stand"] = Block(Set(_me["transform"], PlaceOf(person, _me["seat"])), Custom("carry"), Custom("vanish")),
                ["carry"] = Block(
                [
                    Set(_body["Lantern"]["active"], _me["light"]), Set(_me["lights"]["lantern"]["enabled"], _me["light"]),
                    ShineAnew,
                    .. person == Keeper ? [] : new[] { Async([If(!_me["box"], then: [Wait(Lift)]), Set(_me["attachments"]["pack"]["active"], !_me["box"])]) },
                ]),
                ["walk"] = Block(
                    CancelTask("walk"),
                    Custom("return"),
                    ShineAnew,
                    Async(
                    [
                        Set(_me["idle_anim"], "walk"), Way(person), Set(_me["idle_anim"], "idle"),
                        If(_me["seat"].Infix("in", List(2, 4)),
                            then: [Tween(_me["transform"], to: PlaceOf(person, _me["seat"]), over: 0.4, ease: Ease.Sine.InOut)],
                            otherwise: [Set(_me["transform"], PlaceOf(person, _me["seat"])), Custom("vanish")]),
                    ], id: "walk")),
                // Signs of people who have gone: a light on the hill, or smoke from the house.
                ["vanish"] = Block(
                    If(_me["seat"] == OnTheHill, then:
                    [
                        Async([Wait(until: _square["started"]), Set(_farLight["active"], true), .. _hillRoad.Select(static place => Tween(_farLight["transform"]["position"], to: place, over: 3, ease: Ease.Linear))], id: "far light"),
                    ]),
                    If(_me["seat"] == InTheHouse, then: [StartFX("Smoke", position: V3(0.65, 2, 5.4), wait: false, id: "smoke")])),
                ["return"] = Block(CancelTask("far light"), If(_square["started"], then: [Set(_farLight["active"], false)]), new StopFXEffect { ID = (Term)"smoke", Target = _me }),
            },
            EventHandlers = new()
            {
                EventHandlers = new()
                {
                    // The light that they carry falls on all that they pass.
                    ["start"] = new() { Scope = _me, Effects = [Custom("stand"), Bind(_me["position"], If(_me["light"] & (_square["lamp"] == "hand"), then: [Set(_glow["position"], _me["position"] + _inFront)]))] },
                    ["ux_tapped"] = new() { Scope = _me, Effects = [PlaySound("Play_ui_button_medium"), Animation("greet")] },
                    ["line_begins"] = new() { Scope = Name("global"), Effects = [If((Name("event")["who"] == person.Name) & (_me["idle_anim"] == "idle"), then: [Set(_me["idle_anim"], "talk")])] },
                    ["conversation_text_shown"] = new() { Scope = Name("global"), Effects = [If(_me["idle_anim"] == "talk", then: [Set(_me["idle_anim"], "idle")])] },
                },
            },
        },
    };

    /// <summary>On the square, which may be there later than who stands on it.</summary>
    private static Effect ShineAnew => If(_square["started"], then: [new CustomEffect { EffectName = "shine", Context = _square["context"] }]);

    /// <summary>Until the wanderer has arrived, or gone. The card gives the view free. In a tall window it covers nothing, and keeps the last words.</summary>
    private static Statement WaitForWanderer => Script.Show(If(!_tallStage["is_tall"], then: [HideCard]), Wait(0.5), Wait(until: Call("get_ux", Wanderer.Values)["idle_anim"] != "walk", timeout: 20));

    /// <summary>Runs a block of the view when the value of its object has changed. Before the body is there, nothing has to be shown.</summary>
    private static ProtoMirroredValue Mirror(string shown, Term? value = null) => new() { Value = value, OnChange = Block(If(_me["started"], then: [Custom(shown)])) };

    /// <summary>Views know the simulation by the object that they show.</summary>
    private static Term Root(int i) => Name("player")["context"]["sim"]["roots"][i];

    private static int SideOf(Person person) => person == Keeper ? -1 : 1;

    private static Term PlaceOf(Person person, Term seat) => seat.Switch(
        [(2, At(-0.85, -0.6, 125)), (4, At(0.85, -0.6, -125)), (OnTheHill, At(0.5, 40, 0)), (InTheHouse, At(0.15, DoorStep, 0))], At(6.5 * SideOf(person), -0.2, -90 * SideOf(person)));

    /// <summary>From where they are to their seat, and looking ahead. Who is there already only turns.</summary>
    private static Effect Way(Person person)
    {
        int side = SideOf(person);
        (double, double) here = (0.85 * side, -0.6), half = (3.4 * side, -1), wings = (6.5 * side, -0.2), yard = (0.9, 1.6);
        Term place = _me["position"], isHere = Call("abs", place["x"] - here.Item1) < 0.5;
        return If(_me["seat"].Infix("in", List(2, 4)),
            then: [If(place["z"] == DoorStep, then: [Walk((0.15, 4.1), yard, here)], otherwise: [If(!isHere, then: [Walk(wings, half, here)])])],
            otherwise:
            [
                If(_me["seat"] == OnTheHill, then: [Depart(here, (1.7, 1), (1.8, 4.4), (0.9, 7), (-0.6, 10))],
                    otherwise: [If(_me["seat"] == InTheHouse, then: [Depart(here, yard, (0.15, 4.1))], otherwise: [If(isHere, then: [Depart(here, half, wings)])])]),
            ]);
    }

    /// <summary>They turn to where they go.</summary>
    private static Effect Depart(params (double X, double Z)[] way) => Serial(Tween(_me["transform"], to: Path(way)[0], over: Lift, ease: Ease.Sine.InOut), Walk(way));

    private static Effect Walk(params (double X, double Z)[] way) => Navigate(_me, Path(way), speed: 1.5);

    private static Term Path(params (double X, double Z)[] way) => List([.. Enumerable.Range(0, way.Length).Select(i =>
    {
        (double X, double Z) from = way[Math.Max(i - 1, 0)], to = way[i == 0 ? 1 : Math.Min(i + 1, way.Length - 1)];
        return At(way[i].X, way[i].Z, Math.Atan2(to.X - from.X, to.Z - from.Z) * 180 / Math.PI);
    })]);

    private static Term At(double x, double z, double angle) => Call("tx", V3(x, 0.03, z), V3(0, angle, 0), V3(1, 1, 1));
}
