using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Stage.Skeletons;

/// <summary>A picture on a bone: a region as a whole, or as a mesh that bends.</summary>
[Authored]
public sealed class Attachment
{
    private static readonly Vector2[] _corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
    private static readonly int[] _quad = [0, 1, 2, 2, 3, 0];

    /// <summary>The name of the region; without one, that of the attachment.</summary>
    [Authored] private string? _region = null;

    /// <summary>The middle of a whole region, relative to the bone.</summary>
    [Authored] private Vector2 _position = default;
    [Authored] private float _rotation = 0;
    [Authored] private Vector2 _scale = Vector2.One;

    [Authored] private List<MeshPoint> _points = [];

    /// <summary>Three numbers of points for each triangle.</summary>
    [Authored] private int[] _triangles = [];

    public string Name { get; private set; } = "";

    public AtlasRegion? Region { get; private set; }

    /// <summary>The corners of a whole region in the space of its bone; none for a mesh.</summary>
    internal Vector2[] Corners { get; private set; } = [];

    /// <summary>In the page's texture, one for each corner or point.</summary>
    internal Vector2[] UVs { get; private set; } = [];

    internal int[] Triangles => _points.Count > 0 ? _triangles : _quad;

    /// <summary>The place of a corner or point in the skeleton.</summary>
    /// <param name="bone">The bone that the slot hangs on.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal Vector2 PlaceOf(int corner, ReadOnlySpan<Matrix3x2> bones, in Matrix3x2 bone) =>
        Corners.Length > 0 ? Vector2.Transform(Corners[corner], bone) : Bend(corner, bones);

    private Vector2 Bend(int point, ReadOnlySpan<Matrix3x2> bones)
    {
        Vector2 place = default;
        foreach ((int mover, Vector2 inBone, float weight) in _points[point].Moved) place += Vector2.Transform(inBone, bones[mover]) * weight;
        return place;
    }

    internal void Connect(string name, SlotData slot, SkeletonData skeleton, Matrix3x2[] setup)
    {
        Name = name;
        Region = skeleton.FindRegion(_region ?? name);
        if (Region is null)
        {
            skeleton.Report($"slot '{slot.Name}' shows the region '{_region ?? name}', which isn't there");
            return;
        }

        if (_points.Count == 0)
        {
            Matrix3x2 matrix = Matrix3x2.CreateScale(Region.Rect.Size / skeleton.PixelsPerUnit * _scale)
                * Matrix3x2.CreateRotation(_rotation * (MathF.PI / 180)) * Matrix3x2.CreateTranslation(_position);
            Corners = [.. _corners.Select(corner => Vector2.Transform(corner - new Vector2(0.5f), matrix))];
            UVs = [.. _corners.Select(Region.UVAt)];
            return;
        }

        UVs = [.. _points.Select(point => Region.UVAt(point.UV))];
        foreach (MeshPoint point in _points) Bind(point, slot, skeleton, setup);
        if (_triangles.Length % 3 == 0 && _triangles.All(corner => corner >= 0 && corner < _points.Count)) return;
        skeleton.Report($"the triangles of '{name}' name points that aren't there");
        _triangles = [];
    }

    /// <summary>Finds out where the point lies for each of its bones, so that it stays there when they move.</summary>
    private static void Bind(MeshPoint point, SlotData slot, SkeletonData skeleton, Matrix3x2[] setup)
    {
        var bones = new List<(int Bone, float Weight)>();
        foreach ((string name, float weight) in point.Weights)
        {
            if (skeleton.FindBone(name) is >= 0 and int bone) bones.Add((bone, weight));
            else skeleton.Report($"a point in slot '{slot.Name}' hangs on the bone '{name}', which isn't there");
        }

        float sum = bones.Sum(bone => bone.Weight);
        if (!(sum > 0)) (bones, sum) = ([(slot.BoneIndex, 1)], 1);
        point.Moved = [.. bones.Select(bone => Matrix3x2.Invert(setup[bone.Bone], out Matrix3x2 toBone)
            ? (bone.Bone, Vector2.Transform(point.At, toBone), bone.Weight / sum)
            : (bone.Bone, default, 0))];
    }
}

/// <summary>A corner of a mesh that bends with several bones.</summary>
[Authored]
public sealed class MeshPoint
{
    /// <summary>In the space of the skeleton, in its setup pose.</summary>
    public Vector2 At;

    /// <summary>The point of the region, from (0, 0) to (1, 1).</summary>
    public Vector2 UV;

    /// <summary>How much each bone moves it. Without any, the bone of the slot does.</summary>
    public Dictionary<string, float> Weights = [];

    /// <summary>The point in the space of each bone that moves it.</summary>
    internal (int Bone, Vector2 Position, float Weight)[] Moved { get; set; } = [];
}
