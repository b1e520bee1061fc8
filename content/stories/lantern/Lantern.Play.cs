using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <remarks>What the player sees of the evening, and decides.</remarks>
internal sealed partial class Lantern
{
    private static readonly Term _mood = Name("ux")["render_settings"], _sun = Call("get_light", "Sun"), _glow = Name("fx_light")[0];
    private static readonly Term _camera = Call("find_game_object", "camera")["components"]["ScriptableUXCamera"];
    private static readonly Term _keeper = Call("get_ux", Sim["roots"][0]), _wanderer = Call("get_ux", Sim["roots"][0]["children"][0]);
    private static readonly Term _canChoose = Name("ux_sim")["can_choose"];

    /// <summary>A story starts behind a loading screen.</summary>
    private static readonly Effect _uncovered = Wait(eventName: "hide_episode_loading_dialog", timeout: 10);

    /// <summary>The night before has turned the lights down. They belong to the stage, and stay as they are.</summary>
    private static readonly Effect _daylight = Serial(Set(_sun["intensity"], 0.75), Set(_glow["enabled"], false));

    private static ProtoLogicGraph EveningGraph => new()
    {
        Name = "evening",
        InputConnections = new() { ["start"] = To("arrival", "start") },
        Nodes =
        [
            Node("arrival", [("come", "come"), ("light", "gift"), ("key", "find")],
                Set(_mood, Dict(
                    ("ambient_light", Colour(0.62, 0.52, 0.6)), ("background_color", Colour(0.96, 0.74, 0.56)),
                    ("fog", true), ("fog_mode", "linear"), ("fog_color", Colour(0.96, 0.74, 0.56)), ("fog_start_distance", 12),
                    ("fog_end_distance", 75))),
                Set(_sun["color"], Colour(1, 0.72, 0.45)),
                _daylight,
                Set(_camera["transform"], View(height: 2.8, distance: 9.4, pitch: 11)),
                PlayMusic("lantern"),
                SpawnUX(Shown("village")),
                SpawnUX(Shown("post"), position: V3(-2, 0.03, 0.1)),
                SpawnUX(Shown("chest"), position: V3(2, 0.03, 0.1)),
                // The player has chosen before, and left.
                If(Sim["gave_light"] | Sim["has_key"],
                    then: [Set(_keeper["transform"], At(-0.8, -0.6, 125)), Set(_wanderer["transform"], At(0.8, -0.6, -125))]),
                _uncovered,
                If(Sim["gave_light"], then: [Custom("light")], otherwise: [If(Sim["has_key"], then: [Custom("key")], otherwise: [Custom("come")])])),

            Node("come", [("met", "request")],
                SimCommand("wait"),
                Walk(_keeper, (-6, -0.2), (-3.4, -1), (-0.8, -0.6)),
                Face(_keeper, -0.8, 180),
                Animation("greet", _keeper),
                Wait(until: Optional(_wanderer["started"]).Infix("??", false)),
                Async(Face(_keeper, -0.8, 125)),
                Walk(_wanderer, (6, -0.2), (3.4, -1), (0.8, -0.6)),
                Face(_wanderer, 0.8, -125),
                Parallel([Animation("greet", _wanderer)], [Wait(0.5), Animation("greet", _keeper)]),
                Custom("met")),

            Node("request", [("light", "gift"), ("key", "find")],
                Tween(_camera["transform"], to: View(height: 2, distance: 6.4, pitch: 9), over: 1.5, ease: Ease.Sine.InOut),
                Says(_keeper, Localized("lantern_evening")),
                Says(_wanderer, Localized("lantern_far")),
                Tween(_camera["transform"], to: View(height: 2.4, distance: 8, pitch: 11), over: 1, ease: Ease.Sine.InOut),
                Set(_canChoose, true),
                SpawnUX(prefab: "lantern_caption", then:
                [
                    Write("text", Localized("lantern_choose")),
                    Wait(until: Sim["is_lit"] | Sim["has_key"]),
                    Remove(Name("spawned")),
                ]),
                If(Sim["is_lit"], then: [Custom("light")], otherwise: [Custom("key")])),

            Node("gift", [("done", "nightfall")],
                Custom("save_game"),
                Says(_keeper, Localized("lantern_take")),
                Set(_wanderer["lights"]["lantern"]["enabled"], true),
                StartFX("Glimmer", _wanderer, attach: "Lantern", wait: false),
                Says(_wanderer, Localized("lantern_thanks")),
                Custom("done")),

            Node("find", [("done", "nightfall")],
                Custom("save_game"),
                SimCommand("search"),
                Says(_keeper, Sim["last_find"].Switch(
                    [.. new[] { "wick", "letter", "button" }.Select(find => ((Term)find, Localized("lantern_find_" + find)))],
                    Localized("lantern_find_nothing"))),
                Says(_wanderer, Localized("lantern_stay")),
                Custom("done")),

            new() { Name = "nightfall", NestedGraphID = ID("nightfall"), Connections = new() { ["dark"] = To("farewell", "start") } },

            Node("farewell", [],
                Async(Wait(1.5), Face(_keeper, -0.8, 40), Animation("greet", _keeper)),
                If(Sim["gave_light"],
                    then:
                    [
                        Walk(_wanderer, (0.8, -0.6), (1.7, 1), (1.8, 4.4), (0.9, 7), (-0.6, 10)),
                        SpawnUX(prefab: "lantern_light", position: V3(-1, 0.8, 14), then:
                        [
                            Async(Navigate(Name("spawned"), List(Place(1, 1.4, 20), Place(3, 3, 22.6), Place(6.5, 4.7, 25), Place(9, 5.4, 27.5)), speed: 1.4)),
                        ]),
                    ],
                    otherwise:
                    [
                        Walk(_wanderer, (0.8, -0.6), (0.9, 1.6), (0.15, 4.1)),
                        StartFX("Smoke", _keeper, position: V3(0.65, 2, 5.4), wait: false),
                    ]),
                SimCommand("part"),
                SpawnUX(prefab: "lantern_caption", then:
                [
                    Write("text", If(Sim["gave_light"], Localized("lantern_end_light"), Localized("lantern_end_key"))),
                    Wait(7),
                ]),
                Event("episode_end", global: true)),
        ],
    };

    /// <summary>The next chapter. Who got a light has gone; who got a bed goes now.</summary>
    private static ProtoLogicGraph MorningGraph => new()
    {
        Name = "morning",
        InputConnections = new() { ["start"] = To("dawn", "start") },
        Nodes =
        [
            Node("dawn", [],
                Set(_mood, Dict(
                    ("ambient_light", Colour(0.6, 0.64, 0.72)), ("background_color", Colour(0.74, 0.86, 0.95)),
                    ("fog", true), ("fog_mode", "linear"), ("fog_color", Colour(0.74, 0.86, 0.95)), ("fog_start_distance", 12),
                    ("fog_end_distance", 75))),
                Set(_sun["color"], Colour(1, 0.9, 0.75)),
                _daylight,
                Set(_camera["transform"], View(height: 2.4, distance: 8, pitch: 11)),
                PlayMusic("lantern"),
                SpawnUX(Shown("village")),
                // It has burned down.
                SpawnUX(prefab: "lantern_post", position: V3(-2, 0.03, 0.1)),
                SpawnUX(Shown("chest"), position: V3(2, 0.03, 0.1)),
                Set(_keeper["transform"], At(-0.8, -0.6, 125)),
                // As long as the wanderer is there: the chapter can begin again from here.
                Custom("save_game"),
                If(Sim["gave_light"], then: [SimCommand("part")], otherwise: [Set(_wanderer["transform"], At(0.8, -0.6, -125))]),
                _uncovered,
                If(Sim["gave_light"],
                    then:
                    [
                        Face(_keeper, -0.8, 180),
                        Says(_keeper, Localized("lantern_morning_light")),
                    ],
                    otherwise:
                    [
                        Says(_wanderer, Localized("lantern_morning_soup")),
                        Says(_keeper, Localized("lantern_morning_way")),
                        Parallel([Animation("greet", _wanderer)], [Animation("greet", _keeper)]),
                        Walk(_wanderer, (0.8, -0.6), (3.4, -1), (6, -0.2)),
                    ]),
                SpawnUX(prefab: "lantern_caption", then: [Write("text", Localized("lantern_morning_end")), Wait(5)]),
                Event("episode_end", global: true)),
        ],
    };

    /// <summary>The light goes in three seconds, but for that of the street lantern, or of the one that the keeper has.</summary>
    private static ProtoLogicGraph NightfallGraph => new()
    {
        InputConnections = new() { ["start"] = To("dusk", "start") },
        Nodes =
        [
            Node("dusk", [("dark", null)],
                Set(_glow["position"], If(Sim["gave_light"], V3(-1.6, 2, -1), V3(-0.6, 0.9, -1.4))),
                Set(_glow["range"], 5),
                Set(_glow["color"], Colour(1, 0.72, 0.4)),
                Set(_glow["enabled"], true),
                Parallel(
                    [Tween(_glow["intensity"], from: 0, to: 3, over: 3)],
                    [Tween(_mood["ambient_light"], to: Colour(0.25, 0.27, 0.43), over: 3)],
                    [Tween(_mood["background_color"], to: Colour(0.1, 0.12, 0.26), over: 3)],
                    [Tween(_mood["fog_color"], to: Colour(0.1, 0.12, 0.26), over: 3)],
                    [Tween(_sun["color"], to: Colour(0.5, 0.6, 1), over: 3)],
                    [Tween(_sun["intensity"], to: 0.25, over: 3)],
                    [Tween(_camera["transform"], to: View(height: 3.2, distance: 9, pitch: 9), over: 3, ease: Ease.Sine.InOut)]),
                Custom("dark")),
        ],
        Outputs = new() { ["dark"] = new() },
    };

    /// <summary>Someone talks until the player taps. Called with "who" and "text".</summary>
    private static ProtoEffect Say => Block(
        Set(Name("who")["idle_anim"], "talk"),
        SpawnUX(prefab: "lantern_speech", then:
        [
            Write("speaker", Name("who")["scripted_object"]["strings"]["name"]),
            Write("text", Name("text"), "TextAnimation"),
            Wait(eventName: "ux_tapped", eventScope: Name("spawned")),
            PlaySound("Play_ui_button_medium"),
            Remove(Name("spawned")),
        ]),
        Set(Name("who")["idle_anim"], "idle"));

    /// <summary>A tap on it lights it.</summary>
    private static ProtoUX Post => Choice("post", Set(Body["glass"]["active"], Sim["gave_light"]), SimCommand("light"),
        PlaySound("Play_kindle"),
        Set(Body["glass"]["active"], true),
        StartFX("Sparks", attach: "glass", duration: 1.5, wait: false));

    /// <summary>A tap on it takes the key that lies on it.</summary>
    private static ProtoUX Chest => Choice("chest", Set(Body["key"]["active"], Sim["has_key"] == false), SimCommand("take_key"),
        PlaySound("Play_key"),
        StartFX("Glimmer", attach: "key", wait: false),
        Tween(Body["key"]["position"]["y"], to: 1.6, over: 0.6, ease: Ease.Back.Out),
        Set(Body["key"]["active"], false));

    private static Term Body => Name("this")["game_object"];

    /// <summary>Something on the stage that the player can choose, once. It has a queue of its own: that of the story waits for the choice.</summary>
    /// <param name="restore">Shows it as the player has left it.</param>
    private static ProtoUX Choice(string name, Effect restore, params Effect[] chosen) => new()
    {
        Model = new() { Prefab = $"lantern_{name}" },
        Params = new() { ["manage_tasks"] = Value(true) },
        EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["start"] = new() { Effects = [restore, Bind(_canChoose, Set(Body["mark"]["active"], _canChoose))] },
                ["ux_tapped"] = new() { Effects = [If(_canChoose, then: [Set(_canChoose, false), .. chosen])] },
            },
        },
    };

    /// <summary>Is there as long as the one whom it shows, and comes from its side of the stage.</summary>
    /// <param name="side">-1 for the left.</param>
    private static ProtoUX Person(string figure, int side) => new()
    {
        AutoCreate = (Term)true,
        AutoDestroy = (Term)true,
        CreateEffect = new() { Effects = [Set(Name("this")["transform"], At(6 * side, -0.2, -90 * side))] },
        Model = new()
        {
            Prefab = $"demo/village/{figure}",
            DefaultBlendTime = 0.2f,
            Animations = new[] { "idle", "walk", "wave", "greet", "talk" }.ToDictionary(name => name, name => new ProtoAnimInfo { Name = name }),
        },
        Lights = new()
        {
            ["lantern"] = new()
            {
                Name = "lantern", Parent = "Left arm", Position = Body["Lantern"]["position"], Color = new CVColor(1, 0.72, 0.4, 1),
                Range = (FixedPointNumber)3, Intensity = FixedPointNumber.One,
            },
        },
    };

    private static Effect Says(Term who, Term text) => Custom("say", ("who", who), ("text", text));

    /// <summary>Goes from the first place to the last, and looks ahead.</summary>
    private static Effect Walk(Term who, params (double X, double Z)[] way)
    {
        IEnumerable<Term> places = Enumerable.Range(1, way.Length - 1).Select(i =>
        {
            (double x, double z) = way[Math.Min(i + 1, way.Length - 1)];
            return At(way[i].X, way[i].Z, Math.Atan2(x - way[i - 1].X, z - way[i - 1].Z) * 180 / Math.PI);
        });
        return Serial(Set(who["idle_anim"], "walk"), Navigate(who, List([.. places]), speed: 1.5), Set(who["idle_anim"], "idle"));
    }

    /// <summary>Turns where it stands, in the middle of the stage.</summary>
    private static Effect Face(Term who, double x, double angle) => Tween(who["transform"], to: At(x, -0.6, angle), over: 0.4, ease: Ease.Sine.InOut);

    private static Term At(double x, double z, double angle) => Place(x, 0.03, z, angle);

    private static Term Place(double x, double y, double z, double angle = 0) => Call("tx", V3(x, y, z), V3(0, angle, 0), V3(1, 1, 1));

    /// <summary>An upright window sees more from top to bottom, so that both sides of the stage are in it.</summary>
    private static Term View(double height, double distance, double pitch) =>
        Call("tx", V3(0, height, -distance), V3(pitch, 0, 0), V3(If(_camera["aspect"] < 1, 62, 36), 1, 1));

    /// <summary>Into a part of what was spawned.</summary>
    private static Effect Write(string part, Term text, string component = "MeshTextUI") =>
        Set(Name("spawned")["game_object"][part]["components"][component]["text"], text);

    private static Term Shown(string name) => Name("proto_data")["lantern"][name];

    private static Term Colour(double red, double green, double blue) => Call("rgba", red, green, blue, 1);

    /// <param name="ways">Where the outputs lead: to a node, or out of the graph.</param>
    private static ProtoLogicNode Node(string name, (string Output, string? Node)[] ways, params List<Effect> effects) => new()
    {
        Name = name,
        Inputs = new() { ["start"] = Block(effects) },
        Connections = ways.Length == 0 ? null : ways.ToDictionary(way => way.Output, way => way.Node is null ? Out(way.Output) : To(way.Node, "start")),
    };
}
