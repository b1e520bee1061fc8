using CV.Core;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Demo;

/// <summary>The script of the scene demo/scripted. Nothing else moves there.</summary>
internal static class ScriptedPlay
{
    private static readonly Term _time = Name("time");

    /// <summary>Evaluated in each frame.</summary>
    public static Expression Write() => List(
        Set(Name("wanderer")["position"]["x"], Call("sin", _time) * 2));

    private static Term Set(Term target_, Term value_) => Call("set", target_, value_);
}
