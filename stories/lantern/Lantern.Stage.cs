using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The square, in the template <c>lantern_square</c>: its light, what lies about there, and what a window sees of it.</remarks>
internal sealed partial class Lantern
{
    private const double Fade = 3;

    /// <summary>How long the wanderer takes to put down the box, or to turn away with it.</summary>
    private const double Lift = 0.35;

    private static readonly string[] _provisions = ["bread", "apple", "socks"];

    private static readonly Term _stage = Call("get_ux", Sim["roots"][0]);

    private static readonly Term _scene = Name("ux")["render_settings"], _glow = Name("fx_light")[0];

    /// <summary>The key on the chest, and in the hand of the wanderer on the square.</summary>
    private static readonly Term _onChest = V3(3.05, 0.85, -0.05), _hand = V3(1.1, 0.6, -0.7);

    private static readonly Term _wanderer = Root(2);

    /// <summary>Where a lantern in somebody's hand shines from.</summary>
    private static readonly Term _inFront = V3(0, 0.9, -0.8);

    private static readonly Term _camera = Call("find_game_object", "camera")["components"]["ScriptableUXCamera"];

    /// <summary>The upper part of tall windows.</summary>
    private static readonly Term _tallStage = Call("find_game_object", "camera")["components"]["TallStage"];

    /// <summary>The box where it stands, and how large it is there and on a back.</summary>
    private static readonly Term _ground = V3(1.9, 0, -1.75), _whole = V3(1, 1, 1), _small = V3(0.6, 0.6, 0.6);

    private static readonly Light[] _lights =
    [
        new("dusk", "#F8E0EA", "#1E2A68", "#8A6AA8", "#FFB08C", 0, 0), new("late", "#C8B4DC", "#18205A", "#5C4A94", "#E07C86", 0.6, 0.5),
        new("night", "#7C84C8", "#0B1136", "#1E2A66", "#4A5496", 1, 1), new("dawn", "#F4F4FF", "#6E8CC8", "#B8B8DC", "#FFE2C0", 0, 0),
        new("spring", "#FFEFE6", "#4A5AA4", "#C08CB4", "#FFC89C", 0.4, 0),
    ];

    /// <summary>All plays on one square, whose weather is its light.</summary>
    internal override Dictionary<string, KnownNames> NamesFor(Company company) =>
        new(NameChecks.InBank($"{StoryFolder.Of("lantern")}/sounds/lantern_common.json", company))
        {
            [$"{company.Stage["weather"]}"] = new("weather", [.. _lights.Select(static light => light.Weather)]),
        };

    private static ProtoScriptedObject Stage => new()
    {
        Name = "stage",
        ScriptName = "player",
        Values = new()
        {
            Values = new(Company.StageValues)
            {
                ["weather"] = new ProtoVarValue { Value = (Term)"dusk" },
                // The light on the post: "dark" or "lit", or "empty" where nothing hangs there. Once the lantern is given away, it is a jam jar.
                ["post"] = new ProtoVarValue { Value = (Term)"dark" },
                // Whether there is a second one, the wanderer's box, and the key.
                ["second"] = new ProtoBoolValue(),
                ["box"] = new ProtoBoolValue(),
                ["key"] = new ProtoBoolValue { Value = (Term)true },
            },
        },
        UX = new()
        {
            AutoCreate = (Term)true,
            AutoDestroy = (Term)true,
            Params = new() { ["manage_tasks"] = Value(true) },
            Model = new() { Prefab = "lantern_square" },
            Values = new()
            {
                Values = new()
                {
                    ["weather"] = Mirror("fade"), ["post"] = Mirror("hang"), ["second"] = Mirror("plant"), ["box"] = Mirror("lift"), ["key"] = Mirror("hand"),
                    ["packed"] = Mirror("arrange", Kept("packed")), ["is_open"] = Mirror("arrange", Kept("is_open")),
                    // Which lantern shines, and which one will in a moment.
                    ["lamp"] = new ProtoVarValue { Value = (Term)"" }, ["next_lamp"] = new ProtoVarValue { Value = (Term)"" },
                    // How far it outshines the evening, and how far it is lit.
                    ["strength"] = new ProtoVarValue { Value = (Term)0 }, ["flame"] = new ProtoVarValue { Value = (Term)0 },
                    // Whether a tall window sees only those who talk.
                    ["is_near"] = new ProtoBoolValue(),
                },
            },
            NamedEffects = new()
            {
                ["light"] = Block([.. ShowLight(0)]), ["fade"] = Block(CancelTask("fade"), Async([.. ShowLight(Fade)], id: "fade")), ["arrange"] = Arrange,
                // From the wanderer's back to the ground, or up again.
                ["lift"] = Block(
                    Set(_body["box"]["active"], true),
                    Async(
                    [
                        Parallel(
                            [Tween(_body["box"]["transform"]["position"], from: If(_me["box"], V3(1.1, 0.6, -0.4), _ground), to: If(_me["box"], _ground, V3(0.7, 0.6, -0.9)), over: Lift, ease: Ease.Sine.InOut)],
                            [Tween(_body["box"]["transform"]["scale"], from: If(_me["box"], _small, _whole), to: If(_me["box"], _whole, _small), over: Lift, ease: Ease.Sine.InOut)]),
                        Custom("arrange"),
                    ], id: "lift")),
                // To the wanderer, or back to the chest. A guest brings it along.
                ["hand"] = Block(
                    CancelTask("hand"),
                    Async(
                    [
                        If(_me["key"], then: [Wait(until: Call("get_ux", _wanderer)["position"]["z"] < -0.5, timeout: 20), PlaySound("Play_key")]),
                        Set(_body["key"]["active"], true),
                        Tween(_body["key"]["transform"]["position"], from: If(_me["key"], _hand, _onChest), to: If(_me["key"], _onChest, _hand), over: Lift, ease: Ease.Sine.InOut),
                        Custom("arrange"),
                    ], id: "hand")),
                ["hang"] = Block(Custom("arrange"), Async(Shake(_body["Lamp"]["transform"]["scale"]))),
                ["shine"] = Shine,
                ["plant"] = Block(Custom("arrange"), Async([Tween(_body["second"]["transform"]["scale"], from: V3(1, 0.05, 1), to: V3(1, 1, 1), over: 0.6, ease: Ease.Back.Out)])),
                ["look"] = Block(CancelTask("look"), Set(_camera["transform"], View), Set(_body["bench"]["transform"], BenchPlace)),
                ["glide"] = Block(
                    CancelTask("look"),
                    Async(
                    [
                        Parallel([Tween(_camera["transform"], to: View, over: 1.2, ease: Ease.Sine.InOut)], [Tween(_body["bench"]["transform"], to: BenchPlace, over: 1.2, ease: Ease.Sine.InOut)]),
                    ], id: "look")),
            },
            EventHandlers = new()
            {
                EventHandlers = new()
                {
                    // Who comes back into a talk sees at once who talks.
                    ["start"] = new() { Scope = _me, Effects = [Bind(List(_me["strength"], _me["flame"]), Set(_glow["intensity"], _me["strength"] * _me["flame"])), Custom("arrange"), Set(_me["is_near"], (Root(0)["speaker"] != "") & !IsAboutLights(_me, _wanderer)), Custom("look"), Custom("light"), PlayMusic("lantern"), new PlayAmbientEffect { Name = (Term)"wind" }] },
                    // The player can change the window at any time, also before the square is there.
                    ["screen_changed"] = new() { Scope = Name("global"), Effects = [If(Optional(_body["bench"]) != Null, then: [Custom("look")])] },
                    // All other things give way a little when they are tapped.
                    ["thing_tapped"] = new() { Scope = Name("global"), Effects = [PlaySound("Play_knock"), Async(Shake(Name("event")["source"]["Body"]["transform"]["scale"]))] },
                },
            },
            CreateEffect = Block(Set(_tallStage["enabled"], true)),
            // Or it stays in the catalog, and in the story after this one.
            DestroyEffect = new() { Effects = [Set(_tallStage["enabled"], false), Set(_glow["enabled"], false), Set(_scene["ambient_mode"], "flat"), Set(_scene["ambient_light"], Rgb("#8F93A6")), PlayMusic("music_silent"), new PlayAmbientEffect { Name = (Term)"NoAmbience" }] },
        },
    };

    private static ProtoEffect Arrange => Block(
    [
        Set(_body["Lamp"]["active"], _me["post"] != "empty"),
        Set(_body["glass"]["active"], (_me["post"] == "lit") & !Kept("gave_lantern")),
        Set(_body["jar"]["active"], (_me["post"] == "lit") & Kept("gave_lantern")),
        Set(_body["Dark"]["active"], !_body["jar"]["active"]),
        Set(_body["second"]["active"], _me["second"]),
        Set(_body["box"]["active"], _me["box"]),
        Set(_body["key"]["active"], _me["key"] & !_me["is_open"]),
        // Where the key lay, nothing is in its way any more.
        Set(_body["chest-mark"]["transform"]["position"]["y"], If(_me["is_open"], 1.5, 1.95)),
        .. _provisions.Select(static name => Set(_body[name]["active"], ((Term)name).Infix("not in", _me["packed"]))),
        Custom("shine"),
    ]);

    /// <summary>
    /// Of all lanterns one throws light on the square, or two on posts together: the one in somebody's hand, unless it is far away. Where that
    /// changes, the light goes out, and another one comes up.
    /// </summary>
    private static ProtoEffect Shine
    {
        get
        {
            Term lamp = If(
                [(_me["second"], "posts"), (_wanderer["light"] & ((_wanderer["seat"] != OnTheHill) | (_me["post"] != "lit")), "hand"), (_me["post"] == "lit", "post")], "");
            return Block(If(lamp != _me["next_lamp"], then:
            [
                Set(_me["next_lamp"], lamp),
                CancelTask("shine"),
                Async(
                [
                    If(_glow["enabled"], then: [Tween(_me["flame"], to: 0, over: 0.3, ease: Ease.Linear)]),
                    Set(_me["lamp"], _me["next_lamp"].Now),
                    Set(_glow["enabled"], _me["lamp"] != ""),
                    Set(_glow["position"], _me["lamp"].Switch([("posts", V3(-0.4, 2.2, -1.4)), ("post", V3(-1.8, 2, -1))], Call("get_ux", _wanderer)["position"] + _inFront)),
                    // One that is carried hangs close to a face.
                    Tween(_me["flame"], from: 0, to: If(_me["lamp"] == "hand", 0.4, 1), over: 0.8, ease: Ease.Sine.InOut),
                ], id: "shine"),
            ]));
        }
    }

    /// <summary>The colours of the time of day. It takes some seconds, unless the stage has just come.</summary>
    private static Effect[] ShowLight(double over)
    {
        return
        [
            Set(_scene, Dict(("fog", false), ("ambient_mode", "trilight"))),
            Set(_glow["color"], Rgb("#FFB866")),
            Set(_glow["range"], 5),
            Parallel(
                [Tween(_scene["ambient_equator_color"], to: Choose(static light => Rgb(light.Everywhere)), over: over)],
                [Tween(_scene["ambient_sky_color"], to: Choose(static light => Rgb(light.High)), over: over)],
                // High windows show it above the sky's picture.
                [Tween(_scene["background_color"], to: Choose(static light => Rgb(light.High)), over: over)],
                [Tween(_scene["ambient_ground_color"], to: Choose(static light => Rgb(light.Middle)), over: over)],
                [Tween(_scene["fog_color"], to: Choose(static light => Rgb(light.Low)), over: over)],
                [Tween(_me["strength"], to: Choose(static light => light.Lamps * 3), over: over)],
                [Tween(_body["stars"]["alpha"], to: Choose(static light => light.Stars), over: over)],
                // In the morning everybody sleeps, or has gone out.
                [Tween(_body["windows"]["alpha"], to: If(_me["weather"] == "dawn", 0, 1), over: over)]),
        ];

        static Term Choose(System.Func<Light, Term> value) => _me["weather"].Switch([.. _lights.Select(light => ((Term)light.Weather, value(light)))], value(_lights[0]));
    }

    /// <summary>A wide window always sees all of the square, and more above and below where it is less wide.</summary>
    private static Term View => If([(!_tallStage["is_tall"], Look(V3(0, 2.05, -8.3), 7.2, _camera["calculate_aspect_fov"].Call(34, 44.4))), (_me["is_near"], NearView)], WholeView);

    /// <summary>The two places where people stand and talk.</summary>
    private static Term NearView => Look(V3(0, 1.9, -8.3), 3.5, AngleOf(Call("max", 1.7 / _camera["aspect"], 1.5), 7.7));

    /// <summary>Half of what a tall window has to see of the square, from its middle up or down.</summary>
    private static Term Half => Call("max", 3.65 / _camera["aspect"], 2.4);

    /// <summary>All that can be dragged or tapped, from post to drawer. The higher the picture, the more it looks down on the square.</summary>
    private static Term WholeView
    {
        get
        {
            Term height = Call("clamp", (Half - 2.4) / 2.7, 0, 1);
            return Look(V3(0, 2.3 + height * 4.1, -10.4 + height * 0.8), 7.2 + height * 14.8, AngleOf(Half, 10));
        }
    }

    /// <summary>
    /// Where a tall window shows all of the square, the bench is so large and near that a thumb finds each thing on it. Else it stays out of
    /// there. In one that is hardly higher than wide all is large, and it would hide the keeper.
    /// </summary>
    private static Term BenchPlace
    {
        get
        {
            Term size = Call("clamp", (Half - 3.2) / 0.9, 0, 1);
            return If(
                [(!_tallStage["is_tall"], Call("tx", V3(-2.25, 0, -1.7), V3(0, 0, 0), _whole)), (_me["is_near"], Call("tx", V3(-3.8, 0, -1.7), V3(0, 0, 0), _whole))],
                Call("tx", V3(size * 0.95 - 2.25, 0, -1.7 - size), V3(0, 0, 0), V3(1 + size * 0.6, 1 + size * 0.6, 1)));
        }
    }

    private static Term Look(Term place, Term down, Term angle) => Call("tx", place, V3(down, 0, 0), V3(angle, 1, 1));

    /// <summary>Whether people talk about a light on a post, or about one who has gone and left a sign: a light on the hill, or smoke.</summary>
    private static Term IsAboutLights(Term stage, Term wanderer) => stage["second"] | (stage["post"] == "lit") | wanderer["seat"].Infix("in", List(OnTheHill, InTheHouse));

    /// <summary>From the next line on, a tall window sees those who talk, or the whole square. Who is under way is seen there, too, and so is what they talk about.</summary>
    private static Effect LookAt(bool people)
    {
        Term isNear = people ? Company.People.Aggregate(!IsAboutLights(_stage, Wanderer.Values), static (all, person) => all & !Call("get_ux", person.Values)["is_walking"]) : false;
        return If(isNear != _stage["is_near"], then: [Set(_stage["is_near"], isNear), new CustomEffect { EffectName = "glide", Context = _stage["context"] }]);
    }

    /// <summary>Gives way, and swings back.</summary>
    private static Effect Shake(Term scale) => Tween(scale, from: V3(1.07, 0.9, 1.07), to: V3(1, 1, 1), over: 0.7, ease: Ease.Elastic.Out);

    /// <summary>A value of the simulation. Views of its objects don't know it by name.</summary>
    private static Term Kept(string name) => Name("player")["context"]["sim"][name];

    /// <summary>A time of day, by the name that the chapters call it.</summary>
    /// <param name="High">The sky's colour at its top. The next two are those of its middle and of the horizon.</param>
    /// <param name="Lamps">How far lanterns outshine the rest.</param>
    private sealed record Light(string Weather, string Everywhere, string High, string Middle, string Low, double Lamps, double Stars);
}
