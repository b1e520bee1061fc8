using System;
using System.Numerics;
using CV.Core;
using Stage;
using Random = CV.Core.Random;

namespace CV.Praxel;

/// <summary>Between the engine's floats and the fixed-point values of simulations, and some arithmetic of cameras and curves.</summary>
public static partial class EngineExtensions
{
    public static FVector3 ToFVector3(this Vector3 vector_) => new(vector_);

    /// <summary>The place and rotation in the world, and the local scale.</summary>
    public static FTransform ToFTransform(this Transform transform_) =>
        new(transform_.Position.ToFVector3(), transform_.EulerAngles.ToFVector3(), transform_.LocalScale.ToFVector3());

    /// <summary>Puts the engine's transform there.</summary>
    public static void Apply(this FTransform from_, Transform to_)
    {
        to_.Position = from_.Position.ToVector3();
        to_.EulerAngles = from_.Rotation.ToVector3();
        to_.LocalScale = from_.Scale.ToVector3();
    }

    /// <summary>The horizontal field of view in degrees that goes with a vertical one.</summary>
    public static float VFOVtoHFOV(float vFOV_, float aspectRatio_) => Widen(vFOV_, aspectRatio_);

    public static float HFOVtoVFOV(float hFOV_, float aspectRatio_) => Widen(hFOV_, 1 / aspectRatio_);

    /// <summary>The area below a function, by trapezoids of equal width.</summary>
    public static float Integrate(Func<float, float> f_, float x_low_, float x_high_, int N_steps_)
    {
        float sum = (f_(x_low_) + f_(x_high_)) * 0.5f;
        float h = (x_high_ - x_low_) / N_steps_;
        for (int i = 1; i < N_steps_; i++) sum += f_(x_low_ + h * i);
        return h * sum;
    }

    public static float IntegrateCurve(this Curve curve_, float startTime_, float endTime_, int steps_) =>
        Integrate(curve_.Evaluate, startTime_, endTime_, steps_);

    public static Vector2 GetNextVector2(this Random rand_) => new(rand_.Float(), rand_.Float());

    public static Vector3 GetNextVector3(this Random rand_) => new(rand_.Float(), rand_.Float(), rand_.Float());

    /// <summary>Any distance from the middle is as likely as any other, so that points gather there.</summary>
    public static Vector2 GetVector2InUnitCircle(this Random rand_) => rand_.GetVector2OnUnitCircle() * rand_.Float();

    public static Vector2 GetVector2OnUnitCircle(this Random rand_)
    {
        (float sin, float cos) = MathF.SinCos(rand_.Float() * MathF.PI * 2);
        return new Vector2(cos, sin);
    }

    private static float Widen(float degrees, float factor) =>
        2 * MathF.Atan(MathF.Tan(degrees * (MathF.PI / 180) * 0.5f) * factor) * (180 / MathF.PI);
}
