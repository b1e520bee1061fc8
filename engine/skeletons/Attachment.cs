using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A picture that hangs in a slot: a piece of an atlas page, on one bone or bent by several.</summary>
public sealed class Attachment
{
    internal Attachment(SkeletonData data, string slot, string name, AtlasPage page) =>
        (Data, Slot, Name, Page) = (data, slot, name, page);

    public string Slot { get; }

    public string Name { get; }

    public AtlasPage Page { get; }

    internal SkeletonData Data { get; }

    /// <summary>The number of its slot and name: a skeleton wears one attachment of each number.</summary>
    internal int Number { get; init; }

    /// <summary>Carries all points, where no others do.</summary>
    internal int Bone { get; init; }

    /// <summary>In the space of the bone. Where several bones carry it, there is one for each of the <see cref="Pulls"/>.</summary>
    internal Vector2[] Points { get; init; } = [];

    /// <summary>Which bones move which point; none where all points are on one bone.</summary>
    internal Pull[] Pulls { get; init; } = [];

    internal Vector2[] UVs { get; init; } = [];

    internal int[] Triangles { get; init; } = [];

    /// <summary>What one bone does with a point. All pulls on a point follow each other, and make 1 together.</summary>
    internal readonly record struct Pull(int Point, int Bone, float Weight);
}
