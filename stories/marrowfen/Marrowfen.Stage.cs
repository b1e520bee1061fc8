using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>
/// Where it plays. The view of the stage brings the set that the simulation names, with its weather, light and music, and does so anew after a
/// load. The sets are templates in <c>assets/sets</c>. In each, "skies" and "airs" have an object for every weather that changes
/// something there.
/// </remarks>
internal sealed partial class Marrowfen
{
    private const double Fade = 0.3;

    /// <summary>What each weather does to the colours of all paper.</summary>
    private static readonly (string Weather, Term Tint)[] _tints =
    [
        ("night", Tint(0.9, 0.84, 0.95)), ("frost", Tint(0.86, 0.95, 1)), ("fog", Tint(0.9, 0.88, 0.95)), ("wind", Tint(0.98, 0.95, 0.92)),
        ("rain", Tint(0.72, 0.78, 0.92)), ("rainbow", Tint(0.9, 0.9, 0.96)), ("gold", Tint(1.42, 1.07, 0.7)),
    ];

    private static readonly Term _light = Call("get_light", "FXEnvTint"), _camera = Call("find_game_object", "camera")["components"]["ScriptableUXCamera"];

    /// <summary>The upper part of tall windows.</summary>
    private static readonly Term _tallStage = Call("find_game_object", "camera")["components"]["TallStage"];

    private static readonly Term _everywhere = Name("ux")["render_settings"]["ambient_light"];

    private static readonly Term _view = Name("this"), _set = _view["body"]["game_object"];

    /// <summary>The stage in the simulation. The view's own values follow one after the other, and wait for the set.</summary>
    private static readonly Term _stage = Name("stage");

    private ProtoScriptedObject Stage => new()
    {
        Name = "stage",
        ScriptName = "stage",
        Values = new()
        {
            Values = new(Company.StageValues)
            {
                // Once it is "broken", it stays so.
                ["skylight"] = new ProtoVarValue { Value = (Term)"" },
                // One more thing in the set, by its name there.
                ["prop"] = new ProtoVarValue { Value = (Term)"" },
            },
        },
        UX = new()
        {
            AutoCreate = (Term)true,
            AutoDestroy = (Term)true,
            Params = new() { ["manage_tasks"] = Value(true) },
            Values = new()
            {
                Values = new Dictionary<string, IProtoValue>
                {
                    // The set that is shown, by its name, and its object.
                    ["shown"] = new ProtoVarValue { Value = (Term)"" },
                    ["body"] = new ProtoVarValue { Value = (Term)"" },
                    ["set"] = new ProtoMirroredValue { OnChange = Block(Custom("change_set")) },
                    ["weather"] = new ProtoMirroredValue { OnChange = Block(Custom("change_props"), Custom("change_weather")) },
                    ["music"] = new ProtoMirroredValue { OnChange = Block(Custom("play")) },
                    ["skylight"] = new ProtoMirroredValue { OnChange = Block(Wait(0.7), Custom("change_props")) },
                    ["prop"] = new ProtoMirroredValue { OnChange = Block(Custom("change_props")) },
                    ["wellington"] = new ProtoMirroredValue { Value = Kept("wellington"), OnChange = Block(Custom("change_props")) },
                    ["jar"] = new ProtoMirroredValue { Value = Kept("jar"), OnChange = Block(Custom("change_props")) },
                }.Concat(FramingValues).ToDictionary(),
            },
            NamedEffects = new Dictionary<string, ProtoEffect>
            {
                ["change_set"] = ChangeSet, ["change_props"] = ChangeProps, ["change_weather"] = ChangeWeather,
                ["play"] = Block(PlayMusic(If(_view["music"] == "", "music_silent", _view["music"]))),
            }.Concat(FramingEffects).ToDictionary(),
            // The player can change the window in the middle of a line.
            EventHandlers = new() { EventHandlers = new() { ["screen_changed"] = new() { Scope = Name("global"), Effects = [LookAtStage] } } },
            CreateEffect = Block(
                // Dialogs switch the lamps of the catalog off, and leave the light that is everywhere.
                Set(_everywhere, Tint(1, 1, 1)),
                Set(_light["tint_multiply"], Tint(0, 0, 0)),
                Set(_light["enabled"], true),
                Set(_tallStage["enabled"], true),
                Async(Tween(_camera["offset"]["position"]["x"], from: -0.14, to: 0.14, over: 13, ease: Ease.Sine.InOut, loop: true, bounce: true)),
                Custom("play"),
                Custom("change_set")),
            DestroyEffect = new()
            {
                Effects =
                [
                    // Or they stay in the catalog.
                    Set(_everywhere, Tint(0.56, 0.58, 0.65)),
                    Set(_light["tint_multiply"], Tint(1, 1, 1)), Set(_light["enabled"], false), Set(_tallStage["enabled"], false), Set(_camera["offset"]["position"]["x"], 0),
                    PlayMusic("music_silent"), new PlayAmbientEffect { Name = (Term)"NoAmbience" },
                ],
            },
        },
    };

    /// <summary>In the dark, as in a theatre. A save can name a set that is gone: the chapter's first command brings another.</summary>
    private ProtoEffect ChangeSet => Block(
        If(_view["set"].Infix("in", List([.. Chapters.SelectMany(static night => night.Sets).Distinct().Select(static set => (Term)set)])) & (_view["set"] != _view["shown"]),
            then:
            [
                If(_view["shown"] != "", then: [Tween(_light["tint_multiply"], to: Tint(0, 0, 0), over: Fade)]),
                // The old set stays until then: without one, people would stand black before an empty picture.
                new SpawnUXEffect
                {
                    Parent = _view,
                    Prefab = "marrowfen/sets/" + _view["set"],
                    Effects = [If(_view["shown"] != "", then: [Remove(_view["body"])]), Set(_view["body"], Name("spawned"))],
                },
                // After a load, the sun out of the jar has the size that it had.
                If(_stage["weather"] == "gold", then: [Set(InSet(_view, "day", "scale"), V3(GoldLeft, GoldLeft, 1))]),
                // The set's name as a text: the value itself would go on changing.
                Set(_view["shown"], "" + _view["set"]),
                LookAtStage,
                Custom("change_props"),
                Custom("change_weather"),
            ]));

    /// <summary>The next scene's weather and things come with its set, and not while the old one goes dark.</summary>
    private static Term IsSetThere => (_view["shown"] != "") & (_view["shown"] == _stage["set"]);

    /// <summary>Things that players have left behind, and things that the story has brought.</summary>
    private static ProtoEffect ChangeProps => Block(
        If(IsSetThere,
            then:
            [
                Show("props", Name("one")["name"].Infix("in", List(
                    // The boot's owner takes it home in the end.
                    If((_view["wellington"] == "kept") & (Kept("valve") == ""), "boot", ""),
                    If(_view["skylight"] == "broken", "broken-skylight", ""), If(_view["jar"] == "opened", "open-jar", "tuesday"),
                    If((_view["skylight"] == "broken") & (_stage["weather"] != "night"), "daylight", ""),
                    // The town writes about the weather of the first night.
                    If((_view["shown"] == "landing") & (_view["wellington"] != ""), "sack", ""),
                    "" + _stage["prop"], If(_stage["weather"] == "rainbow", "home", "")))),
            ]));

    private static ProtoEffect ChangeWeather => Block(
        If(IsSetThere,
            then:
            [
                Show("skies", Name("one")["name"] == _stage["weather"]),
                Show("airs", Name("one")["name"] == _stage["weather"]),
                new PlayAmbientEffect { Name = If(_stage["weather"] == "", "NoAmbience", _stage["weather"]) },
                Tween(_light["tint_multiply"], to: _stage["weather"].Switch([.. _tints.Select(static one => ((Term)one.Weather, one.Tint))], Tint(1, 1, 1)), over: Fade * 2),
            ]));

    /// <summary>Runs before each line, and holds it until the stage is ready. What was said last goes with its set.</summary>
    private static ProtoEffect Prepare => Block(
        If((ShownSet != "") & (ShownSet != Company.Stage["set"]),
            then: [.. PutCardAway]),
        Wait(until: ShownSet == Company.Stage["set"], timeout: 10),
        FollowOn(Call("get_ux", Company.Stage)));

    private static Term ShownSet => Call("get_ux", Company.Stage)["shown"];

    /// <summary>Shows those objects below a part of the set for which the condition holds, and no others. It calls them "one".</summary>
    private static Effect Show(string part, Term condition) =>
        new ForEachEffect { Var = "one", In = Optional(_set[part]["children"]), InnerEffects = [Set(Name("one")["active"], condition)] };

    /// <summary>How a part of the set stands there, for effects. They do nothing in sets without that part: scenes can move.</summary>
    private static Term InSet(Term stageView, string part, string value) => Optional(stageView["body"]["game_object"][part]["transform"][value]);

    /// <summary>A value of the simulation. Views of its objects don't know it by name.</summary>
    private static Term Kept(string name) => _stage["context"]["sim"][name];

    private static Term Tint(double red, double green, double blue) => Call("rgba", red, green, blue, 1);
}
