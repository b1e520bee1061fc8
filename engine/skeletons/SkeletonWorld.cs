using System.Collections.Generic;

namespace Stage.Skeletons;

/// <summary>All characters that are switched on. Their meshes are made when all bones have moved, also where nothing is drawn.</summary>
internal sealed class SkeletonWorld
{
    public SkeletonWorld(Engine engine) => engine.Steps.Add(FrameSlot.Layout, int.MinValue, Rebuild);

    public List<ISkeletonView> Views { get; } = [];

    public List<BoneFollower> Followers { get; } = [];

    private void Rebuild()
    {
        for (int i = 0; i < Views.Count; i++) Guarded.Run(static view => view.Settle(), Views[i]);
        for (int i = 0; i < Followers.Count; i++) Guarded.Run(static follower => follower.Move(), Followers[i]);
        for (int i = 0; i < Views.Count; i++) Guarded.Run(static view => view.Rebuild(), Views[i]);
    }
}
