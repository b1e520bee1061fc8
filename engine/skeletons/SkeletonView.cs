using System;
using System.Collections.Generic;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>Shows a skeleton on its object, and moves it as its state says.</summary>
[Requires(typeof(MeshFilter), typeof(MeshRenderer))]
public sealed class SkeletonView : Behaviour, IMover
{
    private readonly List<BoneFollower> _followers = [];
    private SkeletonMesh? _mesh;

    public SkeletonView() => Redraw = new Drawer(this);

    /// <summary>After its mesh and the materials have been made anew, in every frame.</summary>
    public event Action<SkeletonView>? Rebuilt;

    /// <summary>Another one begins anew.</summary>
    [Authored]
    public SkeletonData? Data
    {
        get => Read(field) is { IsAlive: true } data ? data : null;
        set
        {
            if (!Change(ref field, value) || !IsOn && Skeleton is null) return;
            _mesh?.Destroy();
            (_mesh, Skeleton, State) = (null, null, null);
            Initialize();
        }
    }

    /// <summary>Null until it is initialized, or without data.</summary>
    public Skeleton? Skeleton { get => Read(field); private set; }

    /// <summary>What it plays.</summary>
    public SkeletonState? State { get => Read(field); private set; }

    public bool IsValid => Skeleton is not null;

    /// <summary>What is drawn in place of the materials of the atlas pages. Looked up at every rebuild.</summary>
    public Dictionary<Material, Material> Replacements { get; } = [];

    private IMover Redraw { get; }

    /// <summary>Makes the skeleton, where there is none yet. Who can't wait until the object wakes may call it.</summary>
    public void Initialize()
    {
        if (IsValid || Data is not { } data) return;
        Skeleton = new Skeleton(this, data);
        State = new SkeletonState(Skeleton);
        FindBones();
    }

    void IMover.Move()
    {
        if (Skeleton is not { } skeleton || State is not { } state) return;
        state.Advance(Time.Delta);
        state.Apply();
        skeleton.PlaceBones(_followers);
        state.TellEvents(SceneObject);
    }

    protected override void WhenWoken() => Initialize();

    protected override void WhenEnabled()
    {
        Engine.Current.Movers.Add(MoveOrder.Skeletons, this);
        Engine.Current.Movers.Add(MoveOrder.Meshes, Redraw);
    }

    protected override void WhenDisabled()
    {
        Engine.Current.Movers.Remove(MoveOrder.Skeletons, this);
        Engine.Current.Movers.Remove(MoveOrder.Meshes, Redraw);
    }

    protected override void WhenDestroyed() => _mesh?.Destroy();

    internal void Add(BoneFollower follower)
    {
        _followers.Add(follower);
        FindBones();
    }

    internal void Remove(BoneFollower follower) => _followers.Remove(follower);

    /// <summary>Bones that hang on others have to be driven after them.</summary>
    private void FindBones()
    {
        foreach (BoneFollower follower in _followers) follower.FindBone(Skeleton);
        _followers.Sort(static (a, b) => a.Bone.CompareTo(b.Bone));
    }

    /// <summary>What has changed since the animations, and what others have moved since, belongs into this frame's picture.</summary>
    private void Rebuild()
    {
        if (Skeleton is not { } skeleton || State is not { } state) return;
        if (skeleton.HasChanged) state.Apply();
        if (skeleton.HasChanged || _followers.Count > 0) skeleton.PlaceBones(_followers);
        skeleton.HasChanged = false;
        (_mesh ??= new SkeletonMesh()).Build(skeleton, Replacements, SceneObject);
        Guarded.Raise(Rebuilt, this);
    }

    private sealed class Drawer(SkeletonView view) : IMover
    {
        public void Move() => view.Rebuild();
    }
}
