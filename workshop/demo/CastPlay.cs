/*
 * Builds a game proto whose simulation spawns three actors and runs effects with them in a loop.
 * Write gathers it: the prototypes, the spawns, and start_graph, which repeats the list from Play.
 * Play is put together from small helpers such as Enter, Talk and Stroll, which return effects and
 * run nothing themselves. Two actors are driven through ActorControllerSpine and the visitor
 * through ActorControllerMaya, so each kind has helpers of its own. The state at the end of Play
 * is what its next round begins with.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Demo;

/// <summary>
/// The play of the scene demo/cast, again and again: two puppets enter a paper stage, talk, change clothes, and are gone for a moment. Then
/// a modelled character passes by. It is a story as any other, so its lines can be copied into one.
/// </summary>
internal sealed class CastPlay : Story
{
    /// <summary>
    /// These are expressions, built before any actor exists. The indexes follow the order in which
    /// CreateAction spawns: 0 is ferrant, 1 pim, 2 visitor. Whoever changes that order must change
    /// these too.
    /// </summary>
    private static readonly Term _heron = Call("get_ux", Name("sim")["roots"][0]), _newt = Call("get_ux", Name("sim")["roots"][1]),
        _visitor = Call("get_ux", Name("sim")["roots"][2]);

    public override string Project => "cast";

    /// <summary>
    /// The graph waits until all three have started, because its effects reach into their
    /// components from the first step on.
    /// </summary>
    public override GameProtoData Write() => new()
    {
        Extensions = new()
        {
            ["cast"] = new ProtoMap
            {
                ProtoObjects = new()
                {
                    ["ux_sim"] = new ProtoUXSimulation
                    {
                        Sim = new()
                        {
                            Name = "cast_sim",
                            Extensions = new()
                            {
                                ["ferrant"] = Actor("ferrant", "marrowfen/cast/ferrant", -4.4),
                                ["pim"] = Actor("pim", "marrowfen/cast/pim", 5),
                                ["visitor"] = Actor("visitor", "demo/figure", -4.4),
                            },
                            CreateAction = new()
                            {
                                Effects = [.. new[] { "ferrant", "pim", "visitor" }.Select(name => Spawn(Name("sim")["proto"][name]))],
                            },
                        },
                        NamedEffects = new()
                        {
                            ["start_graph"] = Block(
                                Wait(until: _heron["started"] & _newt["started"] & _visitor["started"]),
                                While(true, [.. Play])),
                        },
                    },
                },
            },
        },
    };

    /// <summary>
    /// The end has to fit the beginning: both puppets walk back to -4.4 and 5, the heron's alpha is
    /// 1 again, and the visitor's first Stroll names its own start, which takes him from 4.4 back
    /// to -4.4. The waits for IsFilmed are a pair: one holds the fall back until the cutscene's
    /// camera is live, the other holds the last walk until it no longer is.
    /// </summary>
    private static Effect[] Play =>
    [
        // Clothes come a little later than they are asked for: both dress in the wings.
        Wear(_heron, "hat", "boot"), Wear(_newt, "default"), Feel(_heron, "calm"), Feel(_newt, "calm"),
        Wait(0.3),
        Parallel([Enter(_heron, "right", from: -4.4, to: -1.2)], [Wait(0.1), Enter(_newt, "left", from: 5, to: 1.5)]),
        Set(Actor(_heron)["facing_target"], _newt["game_object"]),
        Set(Actor(_newt)["facing_target"], _heron["game_object"]),
        Gesture(_heron, "bow"), Wait(2.8),

        Feel(_newt, "proud"), Gesture(_newt, "fact"), Talk(_newt, 2.4),
        Feel(_heron, "startled"), Wait(1.2),
        Feel(_heron, "worried"), Talk(_heron, 2),

        // Gloves, in one colour after the other.
        Wear(_newt, "gloves"), Feel(_newt, "glad"), Wait(0.8),
        Colour(_newt, "plum"), Wait(0.8),
        Colour(_newt, "moss"), Gesture(_newt, "shrug"), Wait(2),

        // Now the heron is gone for a moment, and comes back with a bag and both boots.
        Feel(_heron, "calm"), Fade(_heron, 0), Wear(_heron, "bag", "boots"), Wait(0.4), Fade(_heron, 1),
        Feel(_heron, "glad"), Talk(_heron, 2),

        Parallel([Enter(_heron, "left", from: -1.2, to: -4.4)], [Enter(_newt, "right", from: 1.5, to: 5)]),
        Colour(_newt, "rose"),

        // A modelled character turns, where the others are mirrored.
        Dress(["wear/body", "wear/shirt", "wear/curls"], ["tone/brown", "locks/night", "top/sky", "rest/moss"]),
        Set(_visitor["rotation"]["y"], 90), Stroll(from: -4.4, to: -0.7), Set(Figure["facing_target"], "Camera"),
        new InvokeEffect { Exp = Figure["play_animation"].Call("wave") }, Wait(1.9), Set(Figure["is_talking"], true), Wait(1.6),
        Dress(["wear/body", "wear/coat", "wear/hat", "wear/curls"], ["tone/brown", "locks/night", "top/rose", "rest/rose"]), Wait(1.4),
        Set(Figure["is_talking"], false), Set(Figure["facing_target"], Null),
        Tween(_visitor["rotation"]["y"], to: 90, over: 0.4, ease: Ease.Sine.InOut),

        // The visitor steps into a cutscene, in which the wind stops him, knocks him over, and lets him get up again.
        Set(Camera["attached"], true),
        Stroll(from: -0.7, to: 0.66), Wait(until: IsFilmed), Wait(2.1),
        new InvokeEffect { Exp = Ragdoll["activate_ragdoll"].Call() },
        new InvokeEffect { Exp = Ragdoll["add_force"].Call(V3(0.66, 1.4, 0), V3(1, 0, 0.3), 700) }, Wait(2.6),
        new InvokeEffect { Exp = Ragdoll["deactivate_ragdoll"].Call() }, Wait(until: !IsFilmed), Wait(0.4),
        Stroll(from: 0.66, to: 4.4),
    ];

    private static Term Camera => Call("find_game_object", "camera")["components"]["ScriptableUXCamera"];

    /// <summary>
    /// Read while the effects run, since Play waits for it to become true and later for it to
    /// become false.
    /// </summary>
    private static Term IsFilmed => Call("find_game_object", "Cutscene")["components"]["VirtualCamera"]["is_live"];

    private static Term Figure => _visitor["game_object"]["get_component"].Call("ActorControllerMaya");

    private static Term Ragdoll => _visitor["game_object"]["get_component"].Call("CVRagdoll");

    /// <summary>
    /// Makes a prototype, while the overload with one Term gets the controller of a spawned actor.
    /// The create effect places the actor at x, so ferrant and pim stand where their first Enter
    /// begins.
    /// </summary>
    private static ProtoScriptedObject Actor(string name, string template, double x) => new()
    {
        Name = name,
        ScriptName = name,
        UX = new()
        {
            AutoCreate = (Term)true,
            AutoDestroy = (Term)true,
            CreateEffect = new() { Effects = [Set(Name("this")["position"], V3(x, 0, 0))] },
            Model = new() { Prefab = template },
        },
    };

    private static Term Actor(Term who) => who["game_object"]["get_component"].Call("ActorControllerSpine");

    /// <summary>
    /// The time follows from the distance, at 1.5 units a second: -4.4 to -1.2 is 3.2 units, or
    /// 2.13 seconds. Math.Abs keeps it positive on the way to the left. The way replaces the
    /// partner as the facing target.
    /// </summary>
    private static Effect Enter(Term who, string way, double from, double to) => Serial(
        Set(Actor(who)["facing_target"], way),
        Animate(who, "walk"),
        Tween(who["position"]["x"], from: from, to: to, over: Math.Abs(to - from) / 1.5, ease: Ease.Linear),
        Animate(who, "idle"));

    private static Effect Animate(Term who, string name) => PlaySpineAnimation(Actor(who), name);

    /// <summary>
    /// On a track of its own, so that a gesture on track 3 doesn't end the mood.
    /// </summary>
    private static Effect Feel(Term who, string mood) => PlaySpineAnimation(Actor(who), mood, track: 1);

    private static Effect Gesture(Term who, string name) => PlaySpineAnimation(Actor(who), name, track: 3, loop: false);

    /// <summary>
    /// Lasts 0.3 seconds longer than asked: 2.4 makes 2.7.
    /// </summary>
    private static Effect Talk(Term who, double seconds) => Serial(
        Set(Actor(who)["is_talking"], true), Wait(seconds), Set(Actor(who)["is_talking"], false), Wait(0.3));

    /// <summary>
    /// Sets the list as a whole, so what isn't named comes off: with "bag" and "boots" the heron
    /// loses its hat.
    /// </summary>
    private static Effect Wear(Term who, params string[] clothes) =>
        Set(Actor(who)["active_skin"], List([.. Array.ConvertAll(clothes, one => (Term)one)]));

    private static Effect Colour(Term who, string colour) =>
        new InvokeEffect { Exp = Actor(who)["set_material_group"].Call("gloves", colour) };

    /// <summary>
    /// Both lists are replaced as a whole, so a call that only changes the shirt for a coat still
    /// has to name body and hair.
    /// </summary>
    private static Effect Dress(string[] parts, string[] colours) => Serial(
        Set(Figure["active_parts"], List([.. parts.Select(part => (Term)part)])),
        Set(Figure["active_colors"], List([.. colours.Select(colour => (Term)colour)])));

    /// <summary>Walks to the right.</summary>
    private static Effect Stroll(double from, double to) => Serial(
        new InvokeEffect { Exp = Figure["play_animation"].Call("walk") },
        Tween(_visitor["position"]["x"], from: from, to: to, over: (to - from) / 1.4, ease: Ease.Linear),
        new InvokeEffect { Exp = Figure["play_animation"].Call("idle") });

    /// <summary>
    /// Without a from, it starts at the present alpha. Play changes the heron's clothes between a
    /// Fade to 0 and one to 1, while it can't be seen.
    /// </summary>
    private static Effect Fade(Term who, double alpha) => Tween(who["tint"]["a"], to: alpha, over: 0.8, ease: Ease.Sine.InOut);
}
