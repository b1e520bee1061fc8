using System;

namespace Stage.Tweens;

/// <summary>The curves behind the eases.</summary>
public static class Easing
{
    public const double DefaultPeriod = 0.3;

    /// <summary>How far back an ease steps before it goes.</summary>
    private const double BackStep = 1.70158;

    /// <summary>Whether a stored value is one of the eases.</summary>
    public static bool IsDefined(this Ease ease) => ease is >= Ease.Linear and <= Ease.InOutBounce;

    /// <summary>
    /// The way covered at a share of the time. The ways out are the ways in backwards, and in-out goes half the way on each. Elastic
    /// eases swing as far as the amplitude says, but not less than the whole way, and as often as the period fits in.
    /// </summary>
    public static double At(this Ease ease, double time, double amplitude = 1, double period = DefaultPeriod)
    {
        if (ease == Ease.Linear) return time;
        int family = ((int)ease - 1) / 3, way = ((int)ease - 1) % 3;
        if (way == 0) return In(family, time, amplitude, period);
        if (way == 1) return 1 - In(family, 1 - time, amplitude, period);
        return time < 0.5
            ? In(family, 2 * time, amplitude, period) * 0.5
            : In(family, 2 * (1 - time), amplitude, period) * -0.5 + 1;
    }

    /// <summary>Swings about the end and comes to rest there. The delay says where in its period the swing begins.</summary>
    public static double Swing(double time, double period, double delay, double amplitude = 1) =>
        time == 1 ? 1 : amplitude * Math.Pow(2, time * -10) * Math.Sin((time - delay) * Math.Tau / period) + 1;

    private static double In(int family, double t, double amplitude, double period) => family switch
    {
        0 => 1 - Math.Cos(t * Math.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t == 0 ? 0 : Math.Pow(2, (t - 1) * 10),
        6 => -(Math.Sqrt(1 - t * t) - 1),
        7 => t * t * (t * (BackStep + 1) - BackStep),
        8 => 1 - Swing(1 - t, period, Math.Asin(1 / Math.Max(amplitude, 1)) * period / Math.Tau, Math.Max(amplitude, 1)),
        9 => 1 - Bounce(1 - t),
        _ => t,
    };

    /// <summary>Four hops, each lower than the one before.</summary>
    private static double Bounce(double t)
    {
        return t < 1 / 2.75 ? 7.5625 * t * t
            : t < 2 / 2.75 ? Hop(t - 1.5 / 2.75, 0.75)
            : t < 2.5 / 2.75 ? Hop(t - 2.25 / 2.75, 0.9375)
            : Hop(t - 2.625 / 2.75, 0.984375);

        static double Hop(double t, double height) => 7.5625 * t * t + height;
    }
}

/// <summary>How something gets from its start to its end. In begins slowly, Out ends slowly.</summary>
public enum Ease
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,
}
