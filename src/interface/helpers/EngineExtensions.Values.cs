using System;
using System.Numerics;
using CV.Core;
using Stage;
using Random = CV.Core.Random;

namespace CV.Praxel;

/// <summary>Between the engine's floats and the fixed-point values of simulations, and some arithmetic of cameras and curves.</summary>
public static partial class EngineExtensions
{
    public static FVector3 ToFVector3(this Vector3 vector) => new(vector);

    /// <summary>The place and rotation in the world, and the local scale.</summary>
    public static FTransform ToFTransform(this Transform transform) =>
        new(transform.Position.ToFVector3(), transform.EulerAngles.ToFVector3(), transform.LocalScale.ToFVector3());

    /// <summary>Puts the engine's transform there.</summary>
    public static void Apply(this FTransform from, Transform to)
    {
        to.Position = from.Position.ToVector3();
        to.EulerAngles = from.Rotation.ToVector3();
        to.LocalScale = from.Scale.ToVector3();
    }

    /// <summary>The horizontal field of view in degrees that goes with a vertical one.</summary>
    public static float VFOVtoHFOV(float vFOV, float aspectRatio) => Widen(vFOV, aspectRatio);

    public static float HFOVtoVFOV(float hFOV, float aspectRatio) => Widen(hFOV, 1 / aspectRatio);

    /// <summary>The area below a function, by trapezoids of equal width.</summary>
    public static float Integrate(Func<float, float> f, float low, float high, int steps)
    {
        float sum = (f(low) + f(high)) * 0.5f;
        float h = (high - low) / steps;
        for (int i = 1; i < steps; i++) sum += f(low + h * i);
        return h * sum;
    }

    public static float IntegrateCurve(this Curve curve, float startTime, float endTime, int steps) =>
        Integrate(curve.Evaluate, startTime, endTime, steps);

    public static Vector2 GetNextVector2(this Random rand) => new(rand.Float(), rand.Float());

    public static Vector3 GetNextVector3(this Random rand) => new(rand.Float(), rand.Float(), rand.Float());

    /// <summary>Any distance from the middle is as likely as any other, so that points gather there.</summary>
    public static Vector2 GetVector2InUnitCircle(this Random rand) => rand.GetVector2OnUnitCircle() * rand.Float();

    public static Vector2 GetVector2OnUnitCircle(this Random rand)
    {
        (float sin, float cos) = MathF.SinCos(rand.Float() * MathF.PI * 2);
        return new Vector2(cos, sin);
    }

    private static float Widen(float degrees, float factor) =>
        2 * MathF.Atan(MathF.Tan(degrees * (MathF.PI / 180) * 0.5f) * factor) * (180 / MathF.PI);
}
