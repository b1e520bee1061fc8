using System;
using System.Collections.Generic;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>Shows a character as one mesh on its own object.</summary>
[Requires(typeof(MeshFilter))]
[Requires(typeof(MeshRenderer))]
public sealed class SkeletonView : Behaviour, ISkeletonView, IMover
{
    private readonly SkeletonPlay _play = new();
    private readonly SkeletonMesh _mesh = new();

    /// <summary>The skin and the animation at the beginning.</summary>
    [Authored] private string? _skin = null;
    [Authored] private string? _animation = null;

    /// <summary>After each time that the mesh and its materials were made.</summary>
    public event Action<SkeletonView>? Rebuilt;

    [Authored]
    public SkeletonData? Data { get => Read(field); set => Change(ref field, value); }

    /// <summary>
    /// Drawn in place of the materials of the atlas; asked each time that the mesh is made. The renderer adopts them: they can be changed
    /// here or there, and stay the caller's to destroy.
    /// </summary>
    public Dictionary<Material, Material> Replacements { get; } = [];

    public Skeleton? Skeleton => _play.Skeleton;

    public SkeletonState? State => _play.State;

    public bool IsValid => Skeleton is not null;

    public void Initialize(bool overwrite = false)
    {
        if (!IsAlive || IsValid && !overwrite) return;
        if (_play.Begin(Data, _skin, _animation, Name) && SceneObject.Get<MeshRenderer>() is { } renderer) renderer.MakeParts = Rebuild;
    }

    void IMover.Move()
    {
        Initialize();
        _play.Advance(SceneObject);
    }

    void ISkeletonView.Settle() => _play.Settle();

    void ISkeletonView.Rebuild() => Rebuild();

    protected override void WhenWoken() => Initialize();

    protected override void WhenEnabled()
    {
        Engine.Current.Movers.Add(MoveOrder.Skeletons, this);
        Engine.Current.Skeletons.Views.Add(this);
    }

    protected override void WhenDisabled()
    {
        Engine.Current.Movers.Remove(MoveOrder.Skeletons, this);
        Engine.Current.Skeletons.Views.Remove(this);
    }

    protected override void WhenDestroyed()
    {
        _mesh.Mesh.DestroyNow();
        _play.End();
    }

    private void Rebuild()
    {
        if (Skeleton is not { } skeleton || SceneObject.Get<MeshRenderer>() is not { } renderer) return;
        _mesh.Build(skeleton, Replacements, renderer);
        if (SceneObject.Get<MeshFilter>() is { } filter && filter.Mesh != _mesh.Mesh) filter.Mesh = _mesh.Mesh;
        if (_mesh.HasOtherMaterials) renderer.ChangeParts(_mesh.Materials, Replacements.Values);
        Rebuilt?.Invoke(this);
    }
}
