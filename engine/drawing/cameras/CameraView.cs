using System.Numerics;

namespace Stage.Animation;

/// <summary>What a camera sees from where.</summary>
internal readonly record struct CameraView(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    public static CameraView Mix(CameraView from, CameraView to, float share) => new(
        Vector3.Lerp(from.Position, to.Position, share),
        Stage.Rotation.SlerpUnclamped(from.Rotation, to.Rotation, share),
        float.Lerp(from.FieldOfView, to.FieldOfView, share));
}
