using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using Stage;
using Bounds = Stage.Bounds;

namespace CV.Praxel;

/// <remarks>How the camera looks at some objects, so that it sees all of them.</remarks>
public partial class ScriptableUXCamera
{
    /// <summary>Vectors nearer to each other than this are the same.</summary>
    private const float Tolerance = 1e-10f;

    public bool SpotlightEnabled = true;

    /// <summary>How much wider than the objects the view is.</summary>
    public FixedPointNumber SpotlightFovMultiplier = (FixedPointNumber)1.2;

    public FixedPointNumber SpotlightFovMin = (FixedPointNumber)2;
    public FixedPointNumber SpotlightFovMax = (FixedPointNumber)17;

    /// <summary>For objects whose half height is greater than this, the camera goes up.</summary>
    public FixedPointNumber SpotlightTargetHeightExtentThreshold = (FixedPointNumber)0.4;

    public FixedPointNumber SpotlightHeightDeltaMax = (FixedPointNumber)7;
    public FixedPointNumber SpotlightHeightFudgeFactor = (FixedPointNumber)1.8;

    // Only scripts use these.
    public bool SpotlightHeightAdjustmentEnabled;
    public FixedPointNumber SpotlightTweenDuration = (FixedPointNumber)1.5;

    /// <summary>The eight corners of a box, those of the nearer side first.</summary>
    public static Vector3[] GetCorners(Bounds bounds, Vector3[]? corners = null)
    {
        corners ??= new Vector3[8];
        ReadOnlySpan<Vector2> sides = [new(-1, 1), new(1, 1), new(1, -1), new(-1, -1)];
        for (int i = 0; i < 8; i++) corners[i] = bounds.Centre + bounds.Extents * new Vector3(sides[i % 4], i < 4 ? -1 : 1);
        return corners;
    }

    /// <summary>In radians.</summary>
    public static float CalculateSpotlightBoundsFovForPoint(Vector3 apex, Vector3 axis, Vector3 point) =>
        MathF.Acos(Math.Clamp(Vector3.Dot(axis.Normalized(), (point - apex).Normalized()), -1, 1));

    /// <summary>Half the angle of the cone around the view that holds all points, in degrees.</summary>
    public static float CalculateSpotlightRawFov(
        Vector3 cameraPos, Vector3 cameraForward, Vector3 boundsCenter, Vector3[] corners, IEnumerable<Vector3>? additionalCenters = null)
    {
        float widest = CalculateSpotlightBoundsFovForPoint(cameraPos, cameraForward, boundsCenter);
        foreach (Vector3 point in corners) Include(point);
        foreach (Vector3 point in additionalCenters ?? []) Include(point);
        return widest * (180 / MathF.PI);

        void Include(Vector3 point) => widest = MathF.Max(widest, CalculateSpotlightBoundsFovForPoint(cameraPos, cameraForward, point));
    }

    public static float HeightFromDistanceAndFov(float distance, float fov) => 2 * distance * MathF.Tan(fov * (MathF.PI / 360));

    public static float WidthFromAspectAndHeight(float height, float aspect) => height * aspect;

    public static float HeightFromAspectAndWidth(float width, float aspect) => width / aspect;

    public static float DistanceFromHeightAndFov(float height, float fov) => height / 2 / MathF.Tan(fov * (MathF.PI / 360));

    public static float FovFromHeightAndDistance(float height, float distance) => 2 * MathF.Atan(height / 2 / distance) * (180 / MathF.PI);

    public float HeightAtDistance(float distance) => HeightFromDistanceAndFov(distance, Camera!.FieldOfView);

    /// <summary>False where there is nothing to look at.</summary>
    /// <param name="maxHeightExtent">Half the height of the objects together.</param>
    public bool BuildSpotlightViewBounds(IEnumerable<ScriptableUXObject?>? targets, out Bounds viewBounds, out float maxHeightExtent)
    {
        (viewBounds, maxHeightExtent) = (default, 0);
        Bounds? all = null;
        foreach (ScriptableUXObject? target in targets ?? [])
        {
            if (target is not null) all = all?.Including(target.WorldBounds) ?? target.WorldBounds;
        }
        if (all is null) return false;
        BuildSpotlightViewBoundsEncapsulate(all.Value, ref viewBounds, ref maxHeightExtent);
        return true;
    }

    /// <param name="entireBounds">Otherwise only the middle has to be in view.</param>
    public void BuildSpotlightViewBoundsEncapsulate(
        Bounds worldBounds, ref Bounds viewBounds, ref float maxHeightExtent, bool entireBounds = true)
    {
        if (IsZero(viewBounds.Centre) && IsZero(viewBounds.Extents)) viewBounds = worldBounds;
        else viewBounds = entireBounds ? viewBounds.Including(worldBounds) : viewBounds.Including(worldBounds.Centre);
        maxHeightExtent = MathF.Max(maxHeightExtent, worldBounds.Extents.Y);
    }

    /// <summary>How wide the view is that shows all points, within the limits.</summary>
    public FixedPointNumber CalculateSpotlightFov(
        Vector3 cameraPos, Vector3 cameraForward, Vector3 boundsCenter, Vector3[] corners, IEnumerable<Vector3>? socketCenters = null)
    {
        FixedPointNumber view = SpotlightFovMultiplier
            * (FixedPointNumber)CalculateSpotlightRawFov(cameraPos, cameraForward, boundsCenter, corners, socketCenters);
        return view < SpotlightFovMin ? SpotlightFovMin : view > SpotlightFovMax ? SpotlightFovMax : view;
    }

    /// <summary>Lets the camera look down on high objects. False where they aren't.</summary>
    public bool SpotlightHeightAdjust(ref Vector3 cameraPos, float maxTargetHeightExtent)
    {
        float excess = maxTargetHeightExtent - (float)SpotlightTargetHeightExtentThreshold;
        if (excess <= 1e-6f) return false;
        cameraPos.Y += MathF.Min(excess * (float)SpotlightHeightFudgeFactor, (float)SpotlightHeightDeltaMax);
        return true;
    }

    /// <summary>How the camera sees all of the objects from where it is. The width of the view is the x of the scale.</summary>
    /// <param name="tryHeightAdjustment">Lets the camera go up for high objects.</param>
    public FTransform GetSpotlightTransform(List<ScriptableUXObject?>? targets, bool tryHeightAdjustment = false)
    {
        if (!SpotlightEnabled || !BuildSpotlightViewBounds(targets, out Bounds bounds, out float height)) return Transform.Get();
        Vector3 position = Camera!.Transform.Position;
        if (tryHeightAdjustment) SpotlightHeightAdjust(ref position, height);
        return LookAt(bounds, position, Camera.Transform.Up, CalculateSpotlightFov);
    }

    /// <summary>How the camera sees all of a box, as near as it can be.</summary>
    public FTransform GetSpotlightTransformForBounds(FTransform cameraTrans, Bounds viewBounds) => IsZero(viewBounds.Extents)
        ? cameraTrans
        : LookAt(
            viewBounds, cameraTrans.Position.ToVector3(), cameraTrans.Up.ToVector3(),
            static (position, forward, center, corners, others) =>
                (FixedPointNumber)CalculateSpotlightRawFov(position, forward, center, corners, others));

    private static FTransform LookAt(
        Bounds bounds, Vector3 position, Vector3 up, Func<Vector3, Vector3, Vector3, Vector3[], IEnumerable<Vector3>?, FixedPointNumber> measure)
    {
        Quaternion rotation = Stage.Rotation.Look(bounds.Centre - position, up);
        FixedPointNumber view = measure(position, Vector3.Transform(Vector3.UnitZ, rotation), bounds.Centre, GetCorners(bounds), null);
        return new FTransform(
            position.ToFVector3(), Stage.Rotation.ToEuler(rotation).ToFVector3(),
            new FVector3(view, FixedPointNumber.Zero, FixedPointNumber.Zero));
    }

    private static bool IsZero(Vector3 vector) => vector.LengthSquared() < Tolerance;

    private static ScriptMembers<ScriptableUXCamera> AddSpotlight(ScriptMembers<ScriptableUXCamera> members) => members
        .Settable("spotlight_enabled", it => it.SpotlightEnabled, (it, on) => it.SpotlightEnabled = on)
        .Settable("spotlight_fov_multiplier", it => it.SpotlightFovMultiplier, (it, factor) => it.SpotlightFovMultiplier = factor)
        .Settable("spotlight_fov_min", it => it.SpotlightFovMin, (it, angle) => it.SpotlightFovMin = angle)
        .Settable("spotlight_fov_max", it => it.SpotlightFovMax, (it, angle) => it.SpotlightFovMax = angle)
        .Settable(
            "spotlight_target_height_extent_threshold", it => it.SpotlightTargetHeightExtentThreshold,
            (it, height) => it.SpotlightTargetHeightExtentThreshold = height)
        .Settable("spotlight_height_delta_max", it => it.SpotlightHeightDeltaMax, (it, height) => it.SpotlightHeightDeltaMax = height)
        .Settable("spotlight_height_fudge_factor", it => it.SpotlightHeightFudgeFactor, (it, factor) => it.SpotlightHeightFudgeFactor = factor)
        .Settable(
            "spotlight_height_adjustment_enabled", it => it.SpotlightHeightAdjustmentEnabled,
            (it, on) => it.SpotlightHeightAdjustmentEnabled = on)
        .Settable("spotlight_tween_duration", it => it.SpotlightTweenDuration, (it, seconds) => it.SpotlightTweenDuration = seconds)
        .Function("spotlight_transform_for_targets", it => it.GetSpotlightTransform)
        .Function("spotlight_transform_for_bounds", it => it.GetSpotlightTransformForBounds);
}
