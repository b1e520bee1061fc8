using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>Follows its target after everything has moved.</summary>
public class ObjectTracker : ScriptBehaviour
{
    [Authored]
    public SceneObject? target;

    [Authored]
    public Mode mode;

    /// <summary>Whether axes are copied in the world's space, whatever the objects above are scaled by.</summary>
    public bool IgnoreScale;

    /// <summary>Whether its particles and meshes are seen just while the target is active.</summary>
    public bool TrackVisibility;

    /// <summary>Whether the target was active when it was looked at last.</summary>
    public bool isTargetEnabled = true;

    protected override void AfterFrame()
    {
        if (target is not { IsAlive: true } followed) return;
        if (TrackVisibility && followed.IsActiveInHierarchy != isTargetEnabled) Show(isTargetEnabled = followed.IsActiveInHierarchy);
        Transform to = followed.Transform;
        if (mode == Mode.LookAt)
        {
            // On the spot there is no direction.
            if ((to.Position - Transform.Position).Normalized() is var way && way != Vector3.Zero) Transform.Rotation = Rotation.Look(way);
            return;
        }

        if (mode != Mode.SnapToOrientation) Transform.Position = to.Position;
        if (mode is Mode.SnapToOrientation or Mode.SnapToOrientationAndPosition) Transform.Rotation = to.Rotation;
        else if (mode != Mode.SnapToPosition) Align(to.LocalToWorld);
    }

    /// <summary>The target may be sheared: two of its axes count, and the third follows from them.</summary>
    private void Align(Matrix4x4 matrix)
    {
        Transform? above = IgnoreScale ? null : Transform.Parent;
        (Vector3 forward, Vector3 up) = mode switch
        {
            Mode.SnapYZAxisAndPosition => (Find(Vector3.UnitZ), Find(Vector3.UnitY)),
            Mode.SnapXZAxisAndPosition => (Find(Vector3.UnitZ), Vector3.Cross(Find(Vector3.UnitZ), Find(Vector3.UnitX)).Normalized()),
            _ => (Vector3.Cross(Find(Vector3.UnitX), Find(Vector3.UnitY)).Normalized(), Find(Vector3.UnitY)),
        };
        if (forward == Vector3.Zero) return;
        Quaternion rotation = Rotation.Look(forward, up);
        if (above is null) Transform.Rotation = rotation;
        else Transform.LocalRotation = rotation;

        Vector3 Find(Vector3 axis)
        {
            Vector3 direction = Vector3.TransformNormal(axis, matrix).Normalized();
            return above is null ? direction : Vector3.TransformNormal(direction, above.WorldToLocal).Normalized();
        }
    }

    private void Show(bool isShown)
    {
        List<ParticleSystem> particles = [];
        List<MeshRenderer> meshes = [];
        SceneObject.GetAllBelow(particles);
        SceneObject.GetAllBelow(meshes);
        foreach (ParticleSystem system in particles)
        {
            if (isShown) system.Play();
            else system.StopAndClear();
        }

        foreach (MeshRenderer mesh in meshes) mesh.Enabled = isShown;
    }

    public enum Mode
    {
        LookAt = 0,
        SnapToPosition = 1,
        SnapToOrientation = 2,
        SnapToOrientationAndPosition = 3,
        SnapYZAxisAndPosition = 4,
        SnapXZAxisAndPosition = 5,
        SnapXYAxisAndPosition = 6,
    }
}
