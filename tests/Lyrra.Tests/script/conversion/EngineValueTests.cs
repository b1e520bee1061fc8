/*
 * Tests that vectors, rectangles and colours of the engine convert to the types that scripts use
 * and back, and that script arithmetic takes both, even mixed in one operation. The static vectors
 * hold the same components on both sides, so sums and differences are easy to follow.
 */
using System.Numerics;
using CV.Core;
using Stage;
using Xunit;

namespace Lyrra.Tests.Script;

public class EngineValueTests
{
    private static readonly FVector2 _flat = new(1, 2);
    private static readonly FVector3 _deep = new(1, 2, 3);
    private static readonly Vector2 _engineFlat = new(1, 2);
    private static readonly Vector3 _engineDeep = new(1, 2, 3);

    [Fact]
    public void Engine_values_convert_to_those_of_scripts_and_back()
    {
        (object Value, object Result)[] rows =
        [
            (_flat, _engineFlat), (_flat, new Vector3(1, 2, 0)), (_engineFlat, _flat), (_engineFlat, new FVector3(1, 2, 0)),
            (_deep, _engineDeep), (_engineDeep, _deep), (_engineDeep, _flat), (_engineFlat, new Vector3(1, 2, 0)),
            (new Rect(2, 2, 2, 2), ScriptConvert.Convert<FRectangle>(2)), (ScriptConvert.Convert<FRectangle>(2), new Rect(2, 2, 2, 2)),
            (CVColor.red, new Colour(1, 0, 0)), (new Colour(1, 0, 0), CVColor.red), (new Colour32(255, 0, 0), CVColor.red),
            (new CVColor(1.5, -0.1, 0.5, 1), new Colour32(126, 230, 127)),
        ];
        // The type of the expected result is the target of the conversion. A third component is
        // dropped or filled with 0. In the last row the channels wrap round instead of stopping at
        // the limit: 1.5 * 255 is 382, less 256 gives 126, and -0.1 * 255 rounds down to -26,
        // which gives 230.
        foreach ((object value, object result) in rows)
        {
            Assert.True(ScriptConvert.TryConvert(value, result.GetType(), out object? converted));
            Assert.Equal(result, converted);
        }
        // An interface can be the target too; the conversion then picks a type that implements it.
        Assert.Equal(_deep, ScriptConvert.Convert<IVector3>(_engineDeep));
    }

    [Fact]
    public void Scripts_compute_with_engine_values()
    {
        // Two engine vectors of the same size give an engine vector, and one script vector on
        // either side makes the result a script vector. Of different sizes, the flat one counts as
        // having z = 0: (1, 2, 3) - (1, 2) is (0, 0, 3). A sum of colours takes the type of its
        // first operand, and its channels may exceed 1.
        Rows.AreEqual(
            (new Vector2(2, 4), ScriptFunctions.Add(_engineFlat, _engineFlat)), (new Vector3(2, 4, 6), ScriptFunctions.Mul(2, _engineDeep)),
            (new Vector2(0.5f, 1), ScriptFunctions.Div(_engineFlat, 2)), (FVector2.Zero, ScriptFunctions.Sub(_flat, _engineFlat)),
            (FVector2.Zero, ScriptFunctions.Sub(_engineFlat, _flat)), (new FVector3(2, 4, 6), ScriptFunctions.Add(_engineDeep, _deep)),
            (new FVector3(0, 0, 3), ScriptFunctions.Sub(_engineDeep, _engineFlat)),
            (new Colour(2, 0, 0, 2), ScriptFunctions.Add(new Colour(1, 0, 0), CVColor.red)),
            (new CVColor(2, 0, 0, 2), ScriptFunctions.Add(CVColor.red, new Colour(1, 0, 0))));
    }
}
