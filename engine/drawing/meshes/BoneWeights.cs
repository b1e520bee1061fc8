using System.Numerics;

namespace Stage.Drawing;

/// <summary>Which bones move a vertex, by their numbers, and how much each of them does. A share of 0 stands for no bone.</summary>
public readonly record struct BoneWeights(int A, int B, int C, int D, Vector4 Shares)
{
    /// <summary>The vertex goes along with one bone.</summary>
    public BoneWeights(int bone) : this(bone, 0, 0, 0, Vector4.UnitX)
    {
    }
}
