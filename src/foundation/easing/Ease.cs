using System;

namespace CV.Core.Easing;

/// <summary>
/// Curves that shape progress from 0 to 1. A family is known by the curve it starts with; most others follow from that one: Out is the
/// same curve backwards, and InOut goes half the way on each.
/// </summary>
public static class Ease
{
    public const double TAU = 2 * Math.PI;

    public static double Linear(double t) => t;

    public static class Quadratic
    {
        public static double In(double t) => t * t;
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    public static class Cubic
    {
        public static double In(double t) => t * t * t;
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    public static class Quartic
    {
        public static double In(double t) => t * t * t * t;
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    public static class Quintic
    {
        public static double In(double t) => t * t * t * t * t;
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    public static class Exponential
    {
        public static double In(double t) => t == 0 ? 0 : Math.Pow(2, (t - 1) * 10);
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
        public static double OutIn(double t) => Mirrored(Out, t);
    }

    public static class Circle
    {
        public static double In(double t) => -(Math.Sqrt(1 - t * t) - 1);
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    public static class Sine
    {
        public static double In(double t) => 1 - Math.Cos(t * Math.PI / 2);
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    /// <summary>Swings about its ends with a period p. The swing starts later by a share of 1 / s of the period.</summary>
    public static class Elastic
    {
        public static double Out(double t, double p, double s) =>
            t == 1 ? 1 : Math.Pow(2, t * -10) * Math.Sin((t - p / s) * TAU / p) + 1;

        public static double In(double t, double p, double s) => 1 - Out(1 - t, p, s);

        public static double InOut(double t, double p, double s) =>
            t < 0.5 ? In(2 * t, p, s) * 0.5 : In(2 * (1 - t), p, s) * -0.5 + 1;

        public static Func<double, double> In(double p, double s) => t => In(t, p, s);
        public static Func<double, double> Out(double p, double s) => t => Out(t, p, s);
        public static Func<double, double> InOut(double p, double s) => t => InOut(t, p, s);
    }

    /// <summary>Four hops, each lower than the one before.</summary>
    public static class Bounce
    {
        public static double Out(double t) =>
            t < 1 / 2.75 ? 7.5625 * t * t
            : t < 2 / 2.75 ? Hop(t - 1.5 / 2.75, 0.75)
            : t < 2.5 / 2.75 ? Hop(t - 2.25 / 2.75, 0.9375)
            : Hop(t - 2.625 / 2.75, 0.984375);

        public static double In(double t) => Backwards(Out, t);
        public static double InOut(double t) => Mirrored(In, t);

        private static double Hop(double t, double height) => 7.5625 * t * t + height;
    }

    /// <summary>Steps back before it goes.</summary>
    public static class Back
    {
        public static double In(double t) => t * t * (t * 2.70158 - 1.70158);
        public static double Out(double t) => Backwards(In, t);
        public static double InOut(double t) => Mirrored(In, t);
    }

    private static double Backwards(Func<double, double> curve, double t) => 1 - curve(1 - t);

    private static double Mirrored(Func<double, double> curve, double t) =>
        t < 0.5 ? curve(2 * t) * 0.5 : curve(2 * (1 - t)) * -0.5 + 1;
}
