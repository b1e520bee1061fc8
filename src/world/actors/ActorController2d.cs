using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>
/// A flat character with a picture for each direction: the object shows whose angle is the nearest to that of the target. Offered to
/// stories.
/// </summary>
public class ActorController2d : ActorController
{
    private static readonly ScriptMembers<ActorController2d> _members = new ScriptMembers<ActorController2d>(ActorMembers)
        .Settable("face_directions", actor => actor.faceDirections, (actor, faces) => actor.SetFaceDirections(faces), strict: false);

    /// <summary>By the angle from +z towards +x, in degrees. Angles don't wrap: the back is listed under 180 and −180.</summary>
    public Dictionary<float, SceneObject?> faceDirections = [];

    protected override ScriptMembers Members => _members;

    public override void SetFacingDirection()
    {
        Billboard();
        if (Target is not null)
        {
            // At the actor's own place it counts as straight ahead: one picture always shows.
            Show(Trajectory.SignedAngle(Vector3.UnitZ, TargetDirection));
        }
        else if (string.Equals(TargetWord, "left", StringComparison.OrdinalIgnoreCase))
        {
            SetWidth(-1);
        }
        else if (string.Equals(TargetWord, "right", StringComparison.OrdinalIgnoreCase))
        {
            SetWidth(1);
        }
    }

    private void SetFaceDirections(Dictionary<float, SceneObject?>? faces)
    {
        faceDirections = faces ?? [];
        Billboard();
        SetFacingDirection();
    }

    /// <summary>
    /// Shows the picture whose angle is the nearest. An object can stand for several angles, and its animation goes on while it is shown:
    /// only differences are switched.
    /// </summary>
    private void Show(float angle)
    {
        SceneObject? best = null;
        float bestDifference = 9999;
        foreach ((float key, SceneObject? face) in faceDirections)
        {
            if (face is not { IsAlive: true } || MathF.Abs(key - angle) is var difference && difference >= bestDifference) continue;
            (best, bestDifference) = (face, difference);
        }
        foreach (SceneObject? face in faceDirections.Values)
        {
            if (face is { IsAlive: true } && face.IsActive != (face == best)) face.SetActive(face == best);
        }
    }

    private void SetWidth(float width)
    {
        if (ThisTransform is { } own) own.LocalScale = own.LocalScale with { X = width };
    }
}
