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

    /// <summary>How long the wanderer can still be made out far down the road.</summary>
    private const double Dusk = 3.3;

    /// <summary>How fast people walk.</summary>
    private const double Pace = 1.5;

    /// <summary>Before the house that has a guest.</summary>
    private static readonly (double X, double Z) _doorStep = (-0.1, 5.1);

    private static readonly Person Keeper = new("keeper", "The keeper"), Wanderer = new("wanderer", "The wanderer");

    private static readonly Term _me = Name("this"), _body = _me["game_object"], _square = Call("get_ux", Root(0)), _farLight = _square["game_object"]["far light"], _actor = _body["get_component"].Call("ActorControllerSpine");

    /// <summary>From where the wanderer can't be made out any more to the foot of the hill, and up to its top.</summary>
    private static readonly Term[] _hillRoad = [V3(1.75, 0.4, 13), V3(2.2, 0.6, 27.9), V3(2.5, 1.8, 27.9), V3(3.7, 3.2, 27.9), V3(6, 4.4, 27.9), V3(8.8, 5.3, 27.9)];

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
                Prefab = $"lantern_{person.Name}",
                // While it doesn't stand on the square, the wanderer has it on the back.
                Attachments = person == Keeper ? null : new() { ["pack"] = new() { Name = "pack", Prefab = "lantern_pack", Bone = "back" } },
            },
            Values = new()
            {
                Values = new()
                {
                    ["seat"] = Mirror("walk"), ["light"] = Mirror("carry"), ["box"] = Mirror("carry", Root(0)["box"]),
                    ["is_walking"] = new ProtoBoolValue(),
                },
            },
            NamedEffects = new()
            {
                ["stand"] = Block(Set(_me["transform"], PlaceOf(person)), FaceTheOther(person), Custom("carry"), If(_me["seat"] == OnTheHill, then: [Custom("rise")]), If(_me["seat"] == InTheHouse, then: [Custom("rest")])),
                ["carry"] = Block(
                [
                    Set(_body["Lantern"]["active"], _me["light"]),
                    PlaySpineAnimation(_actor, If(_me["light"], "light", "calm"), track: 1),
                    ShineAnew,
                    .. person == Keeper ? [] : new[] { Async([If(!_me["box"], then: [Wait(Lift)]), Set(_me["attachments"]["pack"]["active"], !_me["box"])]) },
                ]),
                ["walk"] = Block(
                    CancelTask("walk"),
                    Custom("return"),
                    ShineAnew,
                    Async(
                    [
                        Set(_me["is_walking"], true),
                        // First the wanderer takes up the box. And a new scene empties all seats before it fills them: who keeps theirs stays there.
                        If(!_me["seat"].Infix("in", List(2, 4)), then: [Wait(Lift)]),
                        PlaySpineAnimation(_actor, "walk"),
                        Way(person),
                        Set(_me["is_walking"], false),
                        PlaySpineAnimation(_actor, "idle"),
                        FaceTheOther(person),
                        If(!_me["seat"].Infix("in", List(2, 4)), then: [Set(_me["transform"], PlaceOf(person)), Set(_me["tint"]["a"], 1), If(_me["seat"] == InTheHouse, then: [Custom("rest")])]),
                    ], id: "walk")),
                // Signs of people who have gone: a light on the hill, and smoke from the house.
                ["rise"] = Block(
                    Async(
                    [
                        Wait(until: _square["started"]),
                        Set(_farLight["active"], true),
                        .. _hillRoad.Select(static (place, leg) => Tween(_farLight["transform"]["position"], to: place, over: leg == 0 ? Dusk : 1.1, ease: Ease.Linear)),
                    ], id: "far light")),
                ["rest"] = Block(Set(_me["tint"]["a"], 0), StartFX("Smoke", position: V3(0.63, 1.85, 5.4), wait: false, id: "smoke")),
                ["return"] = Block(CancelTask("far light"), If(_square["started"], then: [Set(_farLight["active"], false)]), new StopFXEffect { ID = (Term)"smoke", Target = _me }),
            },
            EventHandlers = new()
            {
                EventHandlers = new()
                {
                    // The light that they carry falls on all that they pass.
                    ["start"] = new()
                    {
                        Scope = _me,
                        Effects =
                        [
                            Custom("stand"),
                            Bind(_me["position"], If(_me["light"] & (_square["lamp"] == "hand"), then: [Set(_glow["position"], _me["position"] + _inFront)])),
                            .. person == Keeper ? [] : new[] { Bind(_me["tint"]["a"], If(!_me["box"], then: [Set(_me["attachments"]["pack"]["alpha"], _me["tint"]["a"])])) },
                        ],
                    },
                    // Nobody is seen who waits outside.
                    ["screen_changed"] = new() { Scope = Name("global"), Effects = [If(_me["started"] & (_me["seat"] == 0) & !_me["is_walking"], then: [Set(_me["transform"], Wings(person))])] },
                    ["ux_tapped"] = new() { Scope = _me, Effects = [PlaySound("Play_ui_button_medium"), PlaySpineAnimation(_actor, "greet", track: 3, loop: false)] },
                    ["line_begins"] = new() { Scope = Name("global"), Effects = [If((Name("event")["who"] == person.Name) & _me["started"], then: [Set(_actor["is_talking"], true)])] },
                    ["conversation_text_shown"] = new() { Scope = Name("global"), Effects = [If(_me["started"], then: [Set(_actor["is_talking"], false)])] },
                },
            },
        },
    };

    /// <summary>On the square, which may be there later than who stands on it.</summary>
    private static Effect ShineAnew => If(_square["started"], then: [new CustomEffect { EffectName = "shine", Context = _square["context"] }]);

    /// <summary>Until the wanderer has arrived, or gone. The card gives the view free. In a tall window it covers nothing, and keeps the last words.</summary>
    private static Statement WaitForWanderer => Script.Show(If(!_tallStage["is_tall"], then: [HideCard]), Wait(0.5), Wait(until: !Call("get_ux", Wanderer.Values)["is_walking"], timeout: 20));

    /// <summary>Runs a block of the view when the value of its object has changed. Before the body is there, nothing has to be shown.</summary>
    private static ProtoMirroredValue Mirror(string shown, Term? value = null) => new() { Value = value, OnChange = Block(If(_me["started"], then: [Custom(shown)])) };

    /// <summary>Views know the simulation by the object that they show.</summary>
    private static Term Root(int i) => Name("player")["context"]["sim"]["roots"][i];

    private static int SideOf(Person person) => person == Keeper ? -1 : 1;

    private static Effect Face(Term side) => Set(_actor["facing_target"], side);

    private static Effect FaceTheOther(Person person) => Face(person == Keeper ? "right" : "left");

    private static Term PlaceOf(Person person) => _me["seat"].Switch(
        [(2, At((-0.85, -0.6))), (4, At((0.85, -0.6))), (OnTheHill, At((60, 40))), (InTheHouse, At(_doorStep))], Wings(person));

    /// <summary>Just outside the picture, however wide the window is.</summary>
    private static Term Wings(Person person) => Call("tx", V3(Call("max", 6.5, _camera["aspect"] * 2.5 + 0.8) * SideOf(person), 0.03, -0.2), V3(0, 0, 0), _whole);

    /// <summary>From where they are to their seat. Who is there already stays.</summary>
    private static Effect Way(Person person)
    {
        int side = SideOf(person);
        (double, double) here = (0.85 * side, -0.6), half = (3.4 * side, -1), yard = (0.9, 1.6);
        Term place = _me["position"], isHere = Call("abs", place["x"] - here.Item1) < 0.5, isInside = place["z"] > 5;
        return If(_me["seat"].Infix("in", List(2, 4)),
            // Also who has only been on the way to the house.
            then: [If(place["z"] > 1, then: [Dissolve(to: 1, over: 0.4), Walk(yard, here)], otherwise: [If(!isHere, then: [Walk(half, here)])])],
            otherwise:
            [
                If(
                    _me["seat"] == OnTheHill,
                    // Far down the road one sees the light alone. The road goes a little to the right: whoever turned there would swing it around.
                    then: [Walk((1.7, 1), (1.72, 4.4), (1.74, 8)), Custom("rise"), Parallel([Walk((1.75, 13))], [Dissolve(to: 0, over: Dusk)])],
                    otherwise: [If(_me["seat"] == InTheHouse, then: [If(!isInside, then: [Walk(yard, _doorStep), Dissolve(to: 0, over: 0.4)])], otherwise: [If(isHere, then: [Walk(half), Face(side < 0 ? "left" : "right"), Navigate(_me, List(Wings(person)), speed: Pace)])])]),
            ]);
    }

    /// <summary>They look where they go.</summary>
    private static Effect Walk(params (double X, double Z)[] way) =>
        Serial([.. way.SelectMany(static to => new[] { Face(If(_me["position"]["x"] > to.X, "left", "right")), Navigate(_me, List(At(to)), speed: Pace) })]);

    private static Effect Dissolve(double to, double over) => Tween(_me["tint"]["a"], to: to, over: over, ease: Ease.Linear);

    /// <summary>A place on the ground. Behind the square people are as small as the doors there.</summary>
    private static Term At((double X, double Z) place)
    {
        double size = Math.Clamp(1 - place.Z * 0.115, 0.3, 1);
        return Call("tx", V3(place.X, 0.03, place.Z), V3(0, 0, 0), V3(size, size, size));
    }
}
