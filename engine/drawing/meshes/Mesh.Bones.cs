using System;
using System.IO;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>How bones move a mesh: for <see cref="SkinnedMeshRenderer"/>.</summary>
public sealed partial class Mesh
{
    private BoneWeights[] _boneWeights = [];
    private Matrix4x4[] _boneRests = [];

    /// <summary>One for each vertex; none where no bones move it.</summary>
    public ReadOnlySpan<BoneWeights> BoneWeights => IsAlive ? _boneWeights : [];

    /// <summary>For each bone, what takes the mesh into its space while it rests.</summary>
    public ReadOnlySpan<Matrix4x4> BoneRests => IsAlive ? _boneRests : [];

    /// <summary>Shares needn't add up to 1.</summary>
    /// <exception cref="InvalidDataException">A vertex wants a bone that isn't there.</exception>
    public void SetBones(ReadOnlySpan<BoneWeights> weights, ReadOnlySpan<Matrix4x4> rests)
    {
        if (!IsAlive) return;
        var kept = new BoneWeights[weights.Length];
        for (int i = 0; i < kept.Length; i++)
        {
            BoneWeights one = weights[i];
            float sum = Vector4.Dot(one.Shares, Vector4.One);
            kept[i] = one with { Shares = sum > 0 ? one.Shares / sum : Vector4.UnitX };
            foreach (int bone in (ReadOnlySpan<int>)[one.A, one.B, one.C, one.D])
            {
                if ((uint)bone >= rests.Length) throw new InvalidDataException($"Vertex {i} of the mesh {Name} wants bone {bone} of {rests.Length}.");
            }
        }

        (_boneWeights, _boneRests) = (kept, rests.ToArray());
        MarkChanged();
    }
}
