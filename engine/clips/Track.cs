using System;
using System.Numerics;
using Stage.Tweens;

namespace Stage.Animation;

/// <summary>The course that a clip gives to one property.</summary>
internal sealed class Track(string path, Property property)
{
    public const int AllParts = 4;
    public const int NoPart = -1;

    private readonly Curve?[] _curves = new Curve?[4];

    public string Path => path;

    public Property Property => property;

    /// <summary>Whether the curves are those of a quaternion: models come with such, and they can be anything between two keys.</summary>
    public bool IsQuaternion { get; init; }

    /// <summary>1 for each number that has a curve. A rotation is one whole.</summary>
    public Vector4 Parts { get; private set; }

    public static int Part(ReadOnlySpan<char> name)
    {
        if (name.Length != 1) return NoPart;
        int part = "xyzw".IndexOf(name[0]);
        return part >= 0 ? part : "rgba".IndexOf(name[0]);
    }

    public void Set(int part, Curve curve)
    {
        for (int i = 0; i < _curves.Length; i++)
        {
            if (part != i && part != AllParts) continue;
            _curves[i] = curve;
            Parts = property.IsRotation ? Vector4.One : Parts.WithElement(i, 1);
        }
    }

    /// <summary>A rotation in Euler degrees.</summary>
    public Vector4 At(float time, Vector4 rest)
    {
        for (int i = 0; i < _curves.Length; i++)
        {
            if (_curves[i] is { } curve) rest[i] = curve.Evaluate(time);
        }

        return IsQuaternion ? new Vector4(Rotation.ToEuler(rest.AsQuaternion()), 0) : rest;
    }
}
