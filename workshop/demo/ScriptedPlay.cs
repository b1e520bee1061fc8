/*
 * Builds an expression that sets the places, colours, caption, cameras and fog of a scene from its
 * clock. The C# code runs once per call of Write and computes no positions itself; it joins terms
 * which the script evaluates later. Nearly everything follows one angle, which makes a full circle
 * in each round, so the waves meet their own start without a jump. The small helpers at the end
 * shorten the paths to components and the calls of script functions.
 */
using CV.Core;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Demo;

/// <summary>
/// The script of the scene demo/scripted. It is evaluated in each frame, and nothing else moves there. The wanderer goes around the
/// keeper on a rope, and the whole begins again after twelve seconds.
/// </summary>
internal static class ScriptedPlay
{
    /// <summary>
    /// Must stay above the fields that use it, because static fields are initialised in the order
    /// of the text.
    /// </summary>
    private static readonly Term _time = Name("time") % 12;
    /// <summary>
    /// 30 degrees a second make 360 in 12 seconds.
    /// </summary>
    private static readonly Term _turn = _time * 30;
    private static readonly Term _light = Call("hsva", _turn, 0.5, 1, 1);
    private static readonly Term _wanderer = Name("wanderer"), _keeper = Name("keeper"), _caption = Name("caption")["components"]["MeshTextUI"];

    /// <summary>
    /// At 0 seconds the wanderer is at x 0 and z -2.2, and after 3 seconds at x 2.2 and z 0. The
    /// cosine is 1 at the start and -1 after 6 seconds, so alpha goes from 1 to 0.25 and back, and
    /// the fog density from 0.045 to 0.02. The caption's page is 1 in the first three seconds and 4
    /// in the last three; near_view has priority 2 in the second half.
    /// </summary>
    public static Expression Write() => List(
        Set(_wanderer["position"]["x"], Wave("sin", _turn) * 2.2),
        Set(_wanderer["position"]["z"], Wave("cos", _turn) * -2.2),
        Set(_wanderer["rotation"]["y"], _turn),
        Set(_wanderer["tint"]["h"], _turn),
        Set(_wanderer["alpha"], Between(0.25, 1, Wave("cos", _turn))),
        Set(_wanderer["head"]["alpha"], _wanderer["alpha"]),
        Set(_keeper["rotation"]["y"], _turn),

        Set(Rope("start_pos"), _wanderer["position"]),
        Set(Rope("end_pos"), _keeper["position"]),
        Set(Rope("start_width"), 0.07),
        Set(Rope("end_width"), 0.07),
        Set(Rope("start_color"), _wanderer["tint"]),
        Set(Rope("end_color"), _keeper["tint"]),

        Set(_caption["text"], "A wanderer came by at dusk\nand asked for a light.\nThe keeper held the rope\nuntil the morning."),
        Set(_caption["page_to_display"], Call("floor", _time / 3) + 1),
        Set(_caption["outline_width"], 0.4),
        Set(_caption["gradient"], true),
        Set(_caption["gradient_color"]["top"], Call("rgba", 1, 1, 0.92, 1)),
        Set(_caption["gradient_color"]["bottom_left"], _light),
        Set(_caption["gradient_color"]["bottom_right"], Call("rgba", 0.6, 0.75, 1, 1)),

        Set(Name("fireflies")["components"]["ParticleSystem"]["start_color"], _light),
        Set(Name("near_view")["components"]["VirtualCamera"]["priority"], If(_time > 6, 2, 0)),

        Set(Camera("CVTiltShift")["max_blur_size"], 9),
        Set(Camera("CVTiltShift")["blur_area"], Between(0.4, 0.8, Wave("cos", _turn))),
        Set(Name("render_settings"), Dict(
            ("fog", true), ("fog_mode", "exponential"), ("fog_color", Call("rgba", 0.95, 0.79, 0.63, 1)),
            ("fog_density", Between(0.02, 0.045, Wave("cos", _turn))))));

    private static Term Set(Term target, Term value) => Call("set", target, value);

    private static Term Rope(string key) => Name("rope")["components"]["LineRenderer"][key];

    private static Term Camera(string component) => Name("camera")["components"][component];

    /// <summary>
    /// The angle is kept in degrees for rotations and hues, and converted here for the sine and
    /// cosine.
    /// </summary>
    private static Term Wave(string function, Term degrees) => Call(function, Call("degrees_to_radians", degrees));

    /// <summary>A value between two others, which goes up and down with a wave.</summary>
    private static Term Between(Term low, Term high, Term wave) => Call("lerp", low, high, (wave + 1) / 2);
}
