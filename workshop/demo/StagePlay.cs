using CV.Core;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Demo;

/// <summary>
/// The script of the scene demo/stage. It is evaluated in each frame, and sets what two people of a village do at that time. The whole
/// begins again after 24 seconds.
/// </summary>
internal static class StagePlay
{
    private static readonly Term _time = Name("time") % 24;
    private static readonly Term _keeper = Name("keeper"), _wanderer = Name("wanderer"), _camera = Name("camera")["components"]["ScriptableUXCamera"];
    private static readonly Term _passing = Name("fx_light")[0];

    public static Expression Write() => List(
        // Both come from the sides, and turn to the player.
        Walk(_keeper, -1, Part(0, 4)),
        Walk(_wanderer, 1, Part(1, 5)),
        Set(_keeper["idle_anim"], If([(_time < 4, "walk"), (Within(5, 8), "wave"), (Within(10, 14), "talk")], "idle")),
        Set(_wanderer["idle_anim"], If([(_time < 1, "idle"), (_time < 5, "walk"), (Within(7, 10), "wave")], "idle")),

        // The wanderer changes colour, is gone for a moment, and lights a lantern.
        Set(_wanderer["tint"], Call("hsva", Part(9, 12) * 360, If(Within(9, 12), 0.5, 0), 1, 1)),
        Set(_wanderer["active"], !Within(12, 13.5)),
        If(_wanderer["started"], Set(_wanderer["lights"]["lantern"]["enabled"], _time > 15), Null),

        // At night a light passes by.
        Set(Name("light_set"), If(Within(14, 22), "Night", "Default")),
        Set(_passing["enabled"], Within(14, 22)),
        Set(_passing["position"]["x"], Part(14, 22) * 12 - 6),
        Set(_passing["position"]["y"], 1.6),
        Set(_passing["position"]["z"], -1.2),
        Set(_passing["range"], 4),
        Set(_passing["intensity"], 2.5),
        Set(_passing["color"], Call("rgba", 1, 0.8, 0.5, 1)),

        // The camera looks at all, then at one of them, then at both.
        Set(_camera["spotlight_fov_multiplier"], 2.6),
        Set(_camera["spotlight_fov_max"], 50),
        Set(_camera["transform"], Call("lerp", _camera["transform"], If(
            [
                (Within(5, 8), Frame(_keeper)),
                (Within(8, 20), Frame(_keeper, _wanderer)),
            ], Name("whole_view")), 0.06)));

    private static Term Set(Term target, Term value) => Call("set", target, value);

    private static Term Within(double from, double to) => (_time >= from) & (_time < to);

    /// <summary>Goes from 0 to 1 between two times.</summary>
    private static Term Part(double from, double to) => Call("min", Call("max", (_time - from) / (to - from), 0), 1);

    private static Term Frame(params Term[] cast) => _camera["spotlight_transform_for_targets"].Call(List(cast), false);

    /// <param name="side">-1 for the left.</param>
    private static Term Walk(Term who, int side, Term part) => Set(
        who["transform"],
        Call("tx", Call("v3", side * (5.5 - part * 4.7), 0.03, -0.6), Call("v3", 0, If(part < 1, -90 * side, 180), 0), Call("v3", 1, 1, 1)));
}
