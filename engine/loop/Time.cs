using System;

namespace Stage;

/// <summary>
/// Seconds since the start, scaled and real. Everything but <see cref="Live"/> stands still from one frame to the next.
/// </summary>
public static class Time
{
    /// <summary>The most that one frame adds to scaled time: after a long halt things go on, they don't jump.</summary>
    private const double LongestFrame = 1 / 3.0;

    private const float ShortestFixedStep = 0.0001f;

    /// <summary>The moment since which scaled time has run evenly: adding frame by frame would add up rounding errors.</summary>
    private static (double Now, double RealNow, float Scale) _even;

    private static double _fixedDebt;

    /// <summary>Scaled time.</summary>
    public static float Now => (float)ExactNow;

    /// <summary>Scaled time since the last frame.</summary>
    public static float Delta { get; private set; }

    public static float RealNow => (float)ExactRealNow;

    public static float RealDelta { get; private set; }

    /// <summary>Scaled time in full precision: after some hours, a float moves in steps.</summary>
    public static double ExactNow { get; private set; }

    /// <inheritdoc cref="ExactNow"/>
    public static double ExactRealNow { get; private set; }

    /// <summary>Real time that never stands still, for any thread.</summary>
    public static double Live => Engine.Running?.Platform.Now ?? 0;

    /// <summary>The number of the frame under way; the first is 1.</summary>
    public static long Frame { get; private set; }

    /// <summary>How fast scaled time goes, from the next frame on; never below 0.</summary>
    public static float Scale
    {
        get;
        set => field = value > 0 ? value : 0;
    }

    /// <summary>Length of a fixed step in scaled time.</summary>
    public static float FixedStep
    {
        get;
        set => field = value > ShortestFixedStep ? value : ShortestFixedStep;
    }

    internal static void Start(double realNow)
    {
        (ExactNow, ExactRealNow, Delta, RealDelta, Frame, _fixedDebt) = (0, realNow, 0, 0, 0, 0);
        (Scale, FixedStep) = (1, 0.02f);
        _even = (0, realNow, 1);
    }

    internal static void Advance(double realNow, bool stands)
    {
        Frame++;
        float scale = stands ? 0 : Scale;
        double before = ExactNow, step = Math.Min((realNow - ExactRealNow) * scale, LongestFrame);
        ExactNow = _even.Now + (realNow - _even.RealNow) * scale;
        if (scale != _even.Scale || Math.Abs(ExactNow - before - step) > 1e-6)
        {
            ExactNow = before + step;
            _even = (ExactNow, realNow, scale);
        }

        Delta = (float)(ExactNow - before);
        RealDelta = (float)(realNow - ExactRealNow);
        ExactRealNow = realNow;
        _fixedDebt += ExactNow - before;
    }

    /// <summary>True as often as fixed steps are due.</summary>
    internal static bool TakeFixedStep()
    {
        if (_fixedDebt < FixedStep - 1e-6) return false;
        _fixedDebt -= FixedStep;
        return true;
    }
}
