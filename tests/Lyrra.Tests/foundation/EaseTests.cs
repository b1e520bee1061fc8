using System;
using System.Linq;
using CV.Core;
using CV.Core.Easing;
using Xunit;
using Method = CV.Core.DefiniteIntegral.ApproximationMethod;

namespace Lyrra.Tests;

public class EaseTests
{
    private static readonly (string Name, Func<double, double> Curve, double AtQuarter)[] Curves =
    [
        ("Linear", Ease.Linear, 0.25),
        ("Quadratic.In", Ease.Quadratic.In, 0.0625), ("Quadratic.Out", Ease.Quadratic.Out, 0.4375),
        ("Quadratic.InOut", Ease.Quadratic.InOut, 0.125),
        ("Cubic.In", Ease.Cubic.In, 0.015625), ("Cubic.Out", Ease.Cubic.Out, 0.578125), ("Cubic.InOut", Ease.Cubic.InOut, 0.0625),
        ("Quartic.In", Ease.Quartic.In, 0.00390625), ("Quintic.InOut", Ease.Quintic.InOut, 0.015625),
        ("Exponential.In", Ease.Exponential.In, 0.00552427), ("Exponential.OutIn", Ease.Exponential.OutIn, 0.484375),
        ("Circle.In", Ease.Circle.In, 0.03175416), ("Sine.In", Ease.Sine.In, 0.07612047), ("Sine.Out", Ease.Sine.Out, 0.38268343),
        ("Elastic.Out", Ease.Elastic.Out(0.3, 4), 0.91161165), ("Elastic.InOut", Ease.Elastic.InOut(0.3, 4), -0.0078125),
        ("Bounce.Out", Ease.Bounce.Out, 0.47265625), ("Bounce.In", Ease.Bounce.In, 0.02734375),
        ("Bounce.InOut", Ease.Bounce.InOut, 0.1171875),
        ("Back.In", Ease.Back.In, -0.06413656), ("Back.Out", Ease.Back.Out, 0.81740969),
    ];

    [Fact]
    public void Every_curve_leads_from_zero_to_one_in_its_own_way() => Assert.All(Curves, row =>
    {
        Assert.Equal((0.0, 1.0), (Math.Round(row.Curve(0), 2), Math.Round(row.Curve(1), 2)));
        Assert.Equal((row.Name, row.AtQuarter), (row.Name, Math.Round(row.Curve(0.25), 8)));
    });

    [Fact]
    public void Integrals_are_summed_over_equal_parts()
    {
        Assert.Equal([(2, 3), (3, 4), (4, 5)], new Interval(2, 3).Subdivide(3).Select(part => (part.LeftEndpoint, part.RightEndpoint)));
        (Method Method, double Expected)[] cases =
        [
            (Method.RectangleLeft, 0.2025), (Method.RectangleMidpoint, 0.24875), (Method.RectangleRight, 0.3025),
            (Method.Trapezium, 0.2525), (Method.Simpson, 0.25),
        ];
        Assert.All(cases, row => Assert.Equal(row.Expected, DefiniteIntegral.Approximate(x => x * x * x, 0, 1, row.Method), 12));
        Assert.Throws<NotImplementedException>(() => DefiniteIntegral.Approximate(x => x, 0, 1, (Method)9));
    }
}
