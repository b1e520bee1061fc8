using System;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A bone of one character, as it is at the moment.</summary>
public sealed class Bone(BoneData data)
{
    private Vector4 _change;
    private float _turn;
    private bool _isChanged;

    public BoneData Data => data;

    /// <summary>Relative to its parent, as the next two.</summary>
    public Vector2 Position { get; set; } = data.Position;

    /// <summary>In degrees.</summary>
    public float Rotation { get; set; } = data.Rotation;

    public Vector2 Scale { get; set; } = data.Scale;

    /// <summary>An animation has moved it in the latest pose.</summary>
    internal bool IsAnimated { get; set; }

    internal Matrix3x2 LocalMatrix
    {
        get
        {
            (float sine, float cosine) = MathF.SinCos(Rotation * (MathF.PI / 180));
            return new Matrix3x2(cosine * Scale.X, sine * Scale.X, -sine * Scale.Y, cosine * Scale.Y, Position.X, Position.Y);
        }
    }

    public void SetToSetupPose() => (Position, Rotation, Scale) = (data.Position, data.Rotation, data.Scale);

    /// <summary>Adds what an animation says to the mix of a track: a share of the way from what lies below.</summary>
    /// <param name="track">The bone's part of the animation.</param>
    /// <param name="time">The moment of the animation.</param>
    /// <param name="share">1 for all of the way.</param>
    /// <param name="turn">
    /// How far the animation turned it at the last time. It goes on on that side: a limb would jump where the other way gets shorter.
    /// </param>
    internal void Mix(BoneTrack track, float time, float share, ref float turn)
    {
        if (track.Rotation is { } rotation)
        {
            float way = data.Rotation + rotation.Evaluate(time) - Rotation;
            turn = way + 360 * MathF.Round(((share < 1 ? turn : 0) - way) / 360);
            _turn += turn * share;
        }

        if (track.X is { } x) _change.X += (data.Position.X + x.Evaluate(time) - Position.X) * share;
        if (track.Y is { } y) _change.Y += (data.Position.Y + y.Evaluate(time) - Position.Y) * share;
        if (track.ScaleX is { } scaleX) _change.Z += (data.Scale.X * scaleX.Evaluate(time) - Scale.X) * share;
        if (track.ScaleY is { } scaleY) _change.W += (data.Scale.Y * scaleY.Evaluate(time) - Scale.Y) * share;
        _isChanged = IsAnimated = true;
    }

    /// <summary>The track is through: the next one lies above it.</summary>
    internal void EndMix()
    {
        if (!_isChanged) return;
        Position += new Vector2(_change.X, _change.Y);
        Scale += new Vector2(_change.Z, _change.W);
        Rotation += _turn;
        (_change, _turn, _isChanged) = (default, 0, false);
    }
}
