using System;
using System.Numerics;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>
/// Bends and shifts the way of a clip, so that it ends where a character has to stand and face. Steps keep their lengths when the way is
/// bent. Offered to stories.
/// </summary>
public sealed class AnimationClipTrajectoryInfo : DataAsset, IReadFromData
{
    private const float Tiny = 1e-5f;

    /// <summary>Stored only.</summary>
    public AnimationClip? Clip;

    /// <summary>The course of the corrections over the clip; without it there are none.</summary>
    public Curve? Bend;

    /// <summary>Stored only.</summary>
    public bool AlignToInitialFacingAngle;

    /// <summary>The area below <see cref="Bend"/>.</summary>
    public float TotalBendArea;

    /// <summary>The time from which on the position is corrected in full.</summary>
    public float LastBendTime;

    /// <summary>In seconds.</summary>
    public float Length;

    public Trajectory? original;

    /// <summary>The way after the last correction.</summary>
    public Trajectory? warped;

    private bool _buildingOriginal = true;

    private Trajectory? Known => _buildingOriginal ? null : original;

    private bool CanBend => Bend is not null && TotalBendArea != 0;

    void IReadFromData.WhenRead() => _buildingOriginal = original is null;

    /// <summary>Turns the end by some degrees more than the clip does.</summary>
    public Trajectory BendTrajectory(float degrees)
    {
        Trajectory source = original ?? new Trajectory();
        Trajectory result = warped = source.Copy();
        if (!CanBend) return result;
        float rate = degrees / TotalBendArea, running = 0, previousTime = 0;
        Vector3 previousPlace = default, previousStep = default, previousNewStep = default, place = default;
        int last = source.x.Count - 1;
        for (int i = 1; i <= last; i++)
        {
            float time = source.x[i].Time;
            Vector3 clipPlace = source.GetPositionAtTime(time), step = clipPlace - previousPlace;
            float turn = rate * Bend!.IntegrateCurve(previousTime, time, 5);
            running += turn;
            if (i == last) turn += degrees - running;
            Vector3 newStep;
            if (previousNewStep == default)
            {
                newStep = Turn(step, turn);
            }
            else
            {
                float natural = Trajectory.SignedAngle(previousStep == default ? Vector3.UnitZ : previousStep, step);
                float length = previousNewStep.Length();
                newStep = Turn(length > Tiny ? previousNewStep / length * step.Length() : default, turn + natural);
            }

            place += newStep;
            SetValue(result.x, i, place.X);
            SetValue(result.z, i, place.Z);
            if (i < source.yRotation.Count)
            {
                float facing = source.yRotation[i].Value + running;
                SetValue(result.yRotation, i, facing >= 360 ? facing - 360 : facing <= -360 ? facing + 360 : facing);
            }

            (previousTime, previousPlace, previousStep, previousNewStep) = (time, clipPlace, step, newStep);
        }

        return result;
    }

    public Trajectory MatchFacing(float facingDegrees) => BendTrajectory(facingDegrees - (original?.EndFacing() ?? 0));

    /// <param name="from">Is changed itself; without it a copy of the clip's own.</param>
    public Trajectory MatchPosition(float x, float z, Trajectory? from = null)
    {
        Trajectory result = warped = from ?? original?.Copy() ?? new Trajectory();
        if (!CanBend) return result;
        Vector3 offset = new Vector3(x, 0, z) - result.GetEndPosition(), correction = default;
        for (int i = 1; i < result.x.Count; i++)
        {
            float time = result.x[i].Time;
            correction += offset * (Bend!.IntegrateCurve(result.x[i - 1].Time, time, 10) / TotalBendArea);
            if (time > LastBendTime && Vector3.DistanceSquared(correction, offset) >= Tiny * Tiny) correction = offset;
            SetValue(result.x, i, result.x[i].Value + correction.X);
            if (i < result.z.Count) SetValue(result.z, i, result.z[i].Value + correction.Z);
        }

        return result;
    }

    public Trajectory MatchPositionAndFacing(float facingDegrees, float x, float z) => MatchPosition(x, z, MatchFacing(facingDegrees));

    /// <summary>Faces as the clip would, had it led there.</summary>
    public Trajectory MatchPositionWithNaturalFacing(float x, float z)
    {
        Trajectory source = original ?? new Trajectory();
        float facing = source.GetFacingAtTime(source.Length) - Trajectory.SignedAngle(Vector3.UnitZ, source.GetEndPosition())
            + 2 * Trajectory.SignedAngle(Vector3.UnitZ, new Vector3(x, 0, z));
        return MatchPosition(x, z, MatchFacing(facing));
    }

    public Vector3 GetPositionAtTime(float t) => Known?.GetPositionAtTime(t) ?? default;

    public Vector3 GetPositionAtNormalizedTime(float n) => GetPositionAtTime(Length * n);

    public Vector3 GetTotalTranslation() => GetPositionAtTime(Length) - GetPositionAtTime(0);

    public Vector3 GetXZAtTime(float t) => GetPositionAtTime(t).WithY(0);

    public Quaternion GetRotationAtTime(float t) => Known?.GetRotationAtTime(t) ?? Quaternion.Identity;

    public Quaternion GetRotationAtNormalizedTime(float n) => GetRotationAtTime(Length * n);

    public Quaternion GetTotalRotation() => GetRotationAtTime(Length) * Quaternion.Inverse(GetRotationAtTime(0));

    /// <summary>In units a second.</summary>
    public float GetEntrySpeed() => (GetPositionAtTime(0.1f) - GetPositionAtTime(0)).Length() / 0.1f;

    private static Vector3 Turn(Vector3 way, float degrees)
    {
        (float sine, float cosine) = MathF.SinCos(degrees * (MathF.PI / 180));
        return new Vector3(way.X * cosine + way.Z * sine, way.Y, way.Z * cosine - way.X * sine);
    }

    private static void SetValue(Curve curve, int key, float value)
    {
        if (key < curve.Count) curve[key] = curve[key] with { Value = value };
    }
}
