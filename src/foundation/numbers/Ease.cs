/*
 * Offers easing curves as static functions that can be passed on as Func<double, double>. The
 * plain families hand the progress to the engine's curve, while Exponential.OutIn and Elastic's In
 * and InOut are built from Out by scaling and mirroring. No state is kept, and the progress isn't
 * clamped here. The alias Way is needed because Ease means this class within the namespace.
 */
using System;
using Stage.Tweens;
using Way = Stage.Tweens.Ease;

namespace CV.Core.Easing;

/// <summary>The engine's eases by family, as functions of the progress from 0 to 1.</summary>
public static class Ease
{
    public const double TAU = 2 * Math.PI;

    public static double Linear(double t) => t;

    public static class Quadratic
    {
        public static double In(double t) => Way.InQuad.At(t);
        public static double Out(double t) => Way.OutQuad.At(t);
        public static double InOut(double t) => Way.InOutQuad.At(t);
    }

    public static class Cubic
    {
        public static double In(double t) => Way.InCubic.At(t);
        public static double Out(double t) => Way.OutCubic.At(t);
        public static double InOut(double t) => Way.InOutCubic.At(t);
    }

    public static class Quartic
    {
        public static double In(double t) => Way.InQuart.At(t);
        public static double Out(double t) => Way.OutQuart.At(t);
        public static double InOut(double t) => Way.InOutQuart.At(t);
    }

    public static class Quintic
    {
        public static double In(double t) => Way.InQuint.At(t);
        public static double Out(double t) => Way.OutQuint.At(t);
        public static double InOut(double t) => Way.InOutQuint.At(t);
    }

    public static class Exponential
    {
        public static double In(double t) => Way.InExpo.At(t);
        public static double Out(double t) => Way.OutExpo.At(t);
        public static double InOut(double t) => Way.InOutExpo.At(t);
        /// <summary>
        /// The first half is Out at double speed and half height; the second is the same curve
        /// turned about the point (0.5, 0.5). So 0.25 gives Out(0.5) / 2, and 0.75 gives 1 -
        /// Out(0.5) / 2.
        /// </summary>
        public static double OutIn(double t) => t < 0.5 ? Out(2 * t) * 0.5 : Out(2 * (1 - t)) * -0.5 + 1;
    }

    public static class Circle
    {
        public static double In(double t) => Way.InCirc.At(t);
        public static double Out(double t) => Way.OutCirc.At(t);
        public static double InOut(double t) => Way.InOutCirc.At(t);
    }

    public static class Sine
    {
        public static double In(double t) => Way.InSine.At(t);
        public static double Out(double t) => Way.OutSine.At(t);
        public static double InOut(double t) => Way.InOutSine.At(t);
    }

    /// <summary>Swings about its ends with a period p. The swing starts later by a share of 1 / s of the period.</summary>
    public static class Elastic
    {
        /// <summary>
        /// The delay is handed over as a length: p = 0.4 and s = 4 give 0.1. The class needs its
        /// full name, since Easing alone means this namespace here.
        /// </summary>
        public static double Out(double t, double p, double s) => Stage.Tweens.Easing.Swing(t, p, p / s);

        /// <summary>
        /// Out turned about the middle: In at 0.2 is 1 - Out at 0.8.
        /// </summary>
        public static double In(double t, double p, double s) => 1 - Out(1 - t, p, s);

        /// <summary>
        /// Each half runs through In at double speed, so one swing takes p / 2 of the whole
        /// progress.
        /// </summary>
        public static double InOut(double t, double p, double s) =>
            t < 0.5 ? In(2 * t, p, s) * 0.5 : In(2 * (1 - t), p, s) * -0.5 + 1;

        /// <summary>
        /// Binds p and s, so that the result takes only the progress, like the other families'
        /// functions. The number of arguments decides: In(0.4, 4) gives a function, In(0.5, 0.4, 4)
        /// a value.
        /// </summary>
        public static Func<double, double> In(double p, double s) => t => In(t, p, s);
        public static Func<double, double> Out(double p, double s) => t => Out(t, p, s);
        public static Func<double, double> InOut(double p, double s) => t => InOut(t, p, s);
    }

    public static class Bounce
    {
        public static double In(double t) => Way.InBounce.At(t);
        public static double Out(double t) => Way.OutBounce.At(t);
        public static double InOut(double t) => Way.InOutBounce.At(t);
    }

    /// <summary>
    /// Results are passed on unclamped, so a caller that needs them within 0 to 1 must limit them
    /// itself.
    /// </summary>
    public static class Back
    {
        public static double In(double t) => Way.InBack.At(t);
        public static double Out(double t) => Way.OutBack.At(t);
        public static double InOut(double t) => Way.InOutBack.At(t);
    }
}
