using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The square, in the template <c>lantern_square</c>: its light, and what lies about there.</remarks>
internal sealed partial class Lantern
{
    private const double Fade = 3;

    private static readonly string[] _provisions = ["bread", "apple", "socks"];

    private static readonly Term _stage = Call("get_ux", Sim["roots"][0]);

    private static readonly Term _scene = Name("ux")["render_settings"], _sun = Call("get_light", "Low sun"), _glow = Name("fx_light")[0];

    private static readonly Term _camera = Call("find_game_object", "camera")["components"]["ScriptableUXCamera"];

    private static readonly Light[] _lights =
    [
        new("dusk", "#6E6088", "#E2A08C", "#FFB070", 0.85, 0), new("late", "#5A5484", "#A8688A", "#FF9068", 0.6, 0.6),
        new("night", "#4A5288", "#20285A", "#9DB4FF", 0.34, 1), new("dawn", "#7C84A4", "#B9CBE0", "#FFE6C4", 0.75, 0),
        new("spring", "#7A6690", "#EBA898", "#FFC088", 0.85, 0.4),
    ];

    /// <summary>All plays on one square, whose weather is its light.</summary>
    internal override Dictionary<string, KnownNames> NamesFor(Company company_) =>
        new(NameChecks.InBank($"{StoryFolder.Of("lantern")}/sounds/lantern_common.json", company_))
        {
            [$"{company_.Stage["weather"]}"] = new("weather", [.. _lights.Select(static light => light.Weather)]),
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
                // What hangs on the post: a lantern that is "dark" or "lit", or nothing.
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
                    ["weather"] = Mirror("fade"), ["post"] = Mirror("arrange"), ["second"] = Mirror("arrange"), ["box"] = Mirror("arrange"), ["key"] = Mirror("arrange"),
                    ["packed"] = Mirror("arrange", Kept("packed")), ["is_open"] = Mirror("arrange", Kept("is_open")),
                },
            },
            NamedEffects = new() { ["light"] = Block([.. ShowLight(0)]), ["fade"] = Block(CancelTask("fade"), Async([.. ShowLight(Fade)], id: "fade")), ["arrange"] = Arrange },
            EventHandlers = new()
            {
                EventHandlers = new()
                {
                    ["start"] = new() { Scope = _me, Effects = [Custom("arrange"), Custom("light"), PlayMusic("lantern"), new PlayAmbientEffect { Name = (Term)"wind" }] },
                    // All other things give way a little when they are tapped.
                    ["thing_tapped"] = new() { Scope = Name("global"), Effects = [PlaySound("Play_knock"), Async(Shake(Name("event")["source"]["Body"]["transform"]["scale"]))] },
                },
            },
            // Or it stays in the catalog, and in the story after this one.
            DestroyEffect = new() { Effects = [Set(_glow["enabled"], false), Set(_scene["fog"], false), Set(_scene["ambient_light"], Rgb("#8F93A6")), PlayMusic("music_silent"), new PlayAmbientEffect { Name = (Term)"NoAmbience" }] },
        },
    };

    private static ProtoEffect Arrange => Block(
    [
        Set(_body["Lamp"]["active"], _me["post"] != "empty"),
        Set(_body["glass"]["active"], _me["post"] == "lit"),
        Set(_body["second"]["active"], _me["second"]),
        Set(_body["box"]["active"], _me["box"]),
        Set(_body["key"]["active"], _me["key"] & !_me["is_open"]),
        .. _provisions.Select(static name => Set(_body[name]["active"], ((Term)name).Infix("not in", _me["packed"]))),
        If((_me["post"] == "lit") | _me["second"], then: [Set(_glow["position"], If(_me["second"], V3(-0.4, 2.2, -1.4), V3(-1.8, 2, -1))), Set(_glow["enabled"], true)]),
    ]);

    /// <summary>The colours of the time of day. It takes some seconds, unless the stage has just come.</summary>
    private static Effect[] ShowLight(double over)
    {
        Term fog = Choose(static light => light.Sky);
        return
        [
            Set(_scene, Dict(("fog", true), ("fog_mode", "linear"), ("fog_start_distance", 12), ("fog_end_distance", 75))),
            Set(_glow["range"], 5),
            Set(_glow["color"], Rgb("#FFB866")),
            Parallel(
                [Tween(_scene["ambient_light"], to: Choose(static light => light.Everywhere), over: over)],
                [Tween(_scene["background_color"], to: fog, over: over)],
                [Tween(_scene["fog_color"], to: fog, over: over)],
                [Tween(_sun["color"], to: Choose(static light => light.Sun), over: over)],
                [Tween(_sun["intensity"], to: _me["weather"].Switch([.. _lights.Select(static light => ((Term)light.Weather, (Term)light.Brightness))], 0.8), over: over)],
                [Tween(_glow["intensity"], to: _me["weather"].Switch([.. _lights.Select(static light => ((Term)light.Weather, (Term)(light.Lamps * 3)))], 0), over: over)],
                [Tween(_camera["transform"], to: View, over: over, ease: Ease.Sine.InOut)]),
            Set(_body["stars"]["active"], _me["weather"] == "night"),
        ];

        static Term Choose(System.Func<Light, string> colour) =>
            _me["weather"].Switch([.. _lights.Select(light => ((Term)light.Weather, Rgb(colour(light))))], Rgb(colour(_lights[0])));
    }

    /// <summary>A window that is less wide sees more above and below, so that both sides of the square are in it.</summary>
    private static Term View => Call("tx", V3(0, 2.05, -8.3), V3(7.2, 0, 0), V3(_camera["calculate_aspect_fov"].Call(34, 44.4), 1, 1));

    /// <summary>Gives way, and swings back.</summary>
    private static Effect Shake(Term scale) => Tween(scale, from: V3(1.07, 0.9, 1.07), to: V3(1, 1, 1), over: 0.7, ease: Ease.Elastic.Out);

    /// <summary>A value of the simulation. Views of its objects don't know it by name.</summary>
    private static Term Kept(string name) => Name("player")["context"]["sim"][name];

    /// <summary>A time of day, by the name that the chapters call it.</summary>
    /// <param name="Lamps">How far lanterns outshine the rest.</param>
    private sealed record Light(string Weather, string Everywhere, string Sky, string Sun, double Brightness, double Lamps);
}
