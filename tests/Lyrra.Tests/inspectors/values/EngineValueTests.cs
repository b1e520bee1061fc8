using System.Numerics;
using CV.Core;
using Lyrra.Workshop;
using Stage;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class EngineValueTests
{
    [Fact]
    public void Engine_values_convert_and_compute_like_those_of_scripts()
    {
        var color = new CVColor(1.5, -0.1, 1, 0);
        Rows.AreEqual(
            (new Vector3(1, 2, 0), ScriptConvert.Convert<Vector3>(new FVector2(1, 2))),
            (new FVector2(1, 2), ScriptConvert.Convert<FVector2>(new Vector3(1, 2, 3))),
            (new FVector3(1, 2, 3), ScriptConvert.Convert<IVector3>(new Vector3(1, 2, 3))),
            (new FRectangle(default, default, FixedPointNumber.One, default), ScriptConvert.Convert<FRectangle>(new Rect(0, 0, 1, 0))),
            (new Colour32(126, 230, 255, 0), ScriptConvert.Convert<Colour32>(color)),
            (CVColor.white, ScriptConvert.Convert<CVColor>(new Colour32(255, 255, 255))));

        Term flat = Name("flat"), deep = Name("deep"), fixedDeep = Name("fixed_deep"), red = Name("red"), white = Name("white");
        Scripts.Give(
            Context.Create(ScriptFunctions.Context)
                .Set("flat", new Vector2(1, 2)).Set("deep", new Vector3(1, 2, 3)).Set("fixed_deep", new FVector3(1, 2, 3))
                .Set("red", new Colour(1, 0, 0)).Set("white", CVColor.white),
            (flat + flat * 2, "<3, 6>"), (0.5 * deep - deep, "<-0.5, -1, -1.5>"), (deep / 2, "<0.5, 1, 1.5>"), (deep + flat, "(2, 4, 3)"),
            (deep + fixedDeep, "(2, 4, 6)"), (deep - fixedDeep * 2, "(-1, -2, -3)"), (fixedDeep - deep, "(0, 0, 0)"),
            (red + white, "(2, 1, 1, 2)"), (white - red, "{r:0, g:1, b:1, a:0}"), (red / 2, "(0.5, 0, 0, 0.5)"));
    }
}
