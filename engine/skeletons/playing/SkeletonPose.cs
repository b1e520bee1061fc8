using System;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>Numbers of a bone that curves move. A pose holds each of them for all bones in a row.</summary>
internal enum BoneValue
{
    Rotation,
    X,
    Y,
    ScaleX,
    ScaleY,
}

/// <summary>How a skeleton stands at one moment: the places of its bones in each other, and what its slots show.</summary>
internal sealed class SkeletonPose
{
    private const int BoneValues = 5, ColourValues = 4;

    private readonly int _bones;

    public SkeletonPose(int bones, int slots)
    {
        _bones = bones;
        Values = new float[bones * BoneValues + slots * ColourValues];
        Worn = new int[slots];
        Order = new int[slots];
        for (int i = 0; i < slots; i++) Order[i] = i;
    }

    /// <summary>The values of all bones, then the colours of all slots.</summary>
    public float[] Values { get; }

    /// <summary>The number of each slot's attachment, or -1.</summary>
    public int[] Worn { get; }

    /// <summary>The slots from the farthest to the nearest. Several poses may share it: nobody writes into it.</summary>
    public int[] Order { get; set; }

    public ref float this[BoneValue value, int bone] => ref Values[IndexOf(value, bone)];

    /// <summary>Where something of a size stands, turned by degrees.</summary>
    public static Matrix3x2 Place(Vector2 at, float rotation, Vector2 scale)
    {
        (float sine, float cosine) = MathF.SinCos(rotation * (MathF.PI / 180));
        return new Matrix3x2(cosine * scale.X, sine * scale.X, -sine * scale.Y, cosine * scale.Y, at.X, at.Y);
    }

    public int IndexOf(BoneValue value, int bone) => (int)value * _bones + bone;

    /// <summary>In the space of the bone above.</summary>
    public Matrix3x2 PlaceOf(int bone)
    {
        float[] values = Values;
        return Place(
            new Vector2(values[bone + _bones], values[bone + _bones * 2]), values[bone],
            new Vector2(values[bone + _bones * 3], values[bone + _bones * 4]));
    }

    public Colour ColourOf(int slot) => Colour.FromVector4(new Vector4(Values.AsSpan(ColourIndex(slot), ColourValues)));

    public void SetColour(int slot, Colour colour) => colour.ToVector4().CopyTo(Values.AsSpan(ColourIndex(slot)));

    public int ColourIndex(int slot) => _bones * BoneValues + slot * ColourValues;

    public void CopyFrom(SkeletonPose other)
    {
        other.Values.CopyTo(Values);
        other.Worn.CopyTo(Worn);
        Order = other.Order;
    }

    /// <summary>Has only a share of this pose remain, and the rest of another. What can't be mixed comes from the larger share.</summary>
    /// <param name="turns">
    /// How far each bone turned at the last time: each goes the short way at first, and stays on that side as long as both poses move
    /// evenly. Otherwise an arm would jump where the other way gets shorter.
    /// </param>
    public void MixWith(SkeletonPose other, float share, ref float[]? turns)
    {
        turns ??= new float[_bones];
        Span<float> values = Values, others = other.Values;
        for (int i = 0; i < turns.Length; i++)
        {
            float way = values[i] - others[i];
            way += 360 * MathF.Round((turns[i] - way) / 360);
            turns[i] = way;
            values[i] = others[i] + way * share;
        }

        int next = _bones;
        for (; next <= values.Length - Vector<float>.Count; next += Vector<float>.Count)
        {
            var before = new Vector<float>(others[next..]);
            (before + (new Vector<float>(values[next..]) - before) * share).CopyTo(values[next..]);
        }

        for (; next < values.Length; next++) values[next] = others[next] + (values[next] - others[next]) * share;
        if (share >= 0.5f) return;
        other.Worn.CopyTo(Worn);
        Order = other.Order;
    }
}
