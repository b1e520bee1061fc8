using System;
using System.Collections.Generic;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>Plays a character, and shows it as one mesh on its own object.</summary>
[Requires(typeof(MeshFilter))]
[Requires(typeof(MeshRenderer))]
public sealed class SkeletonView : Behaviour, IMover
{
    private readonly SkeletonMesh _mesh = new();

    /// <summary>What it begins with.</summary>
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

    public Skeleton? Skeleton { get; private set; }

    public SkeletonState? State { get; private set; }

    /// <summary>Whether there is a skeleton.</summary>
    public bool IsValid => Skeleton is not null;

    /// <summary>Makes the skeleton from the data. One that is there already stays, unless it is to be made anew.</summary>
    public void Initialize(bool overwrite = false)
    {
        if (!IsAlive || IsValid && !overwrite) return;
        (Skeleton, State) = (null, null);
        if (Data is not { IsAlive: true } data) return;
        Skeleton = new Skeleton(data) { Skin = data.FindSkin(_skin) };
        State = new SkeletonState(Skeleton);
        if (_skin is not null && Skeleton.Skin is null) Log.Error($"'{Name}' wears the skin '{_skin}', which the skeleton '{data.Name}' doesn't have.");
        if (data.FindAnimation(_animation) is not null) State.SetAnimation(0, _animation!, loop: true);
        else if (_animation is not null) Log.Error($"'{Name}' plays '{_animation}', which the skeleton '{data.Name}' doesn't have.");

        Skeleton.UpdateMatrices();
        if (SceneObject.Get<MeshRenderer>() is { } renderer) renderer.MakeParts = Rebuild;
    }

    void IMover.Move()
    {
        Initialize();
        if (State is not { } state) return;
        state.Advance(Time.Delta);
        state.Apply();
        state.SendEvents(SceneObject);
    }

    /// <summary>Late updates may have turned the character, or started something: that belongs into this frame's picture.</summary>
    internal void Settle()
    {
        if (State is { HasNews: true } state)
        {
            state.Advance(0);
            state.Apply();
        }

        Skeleton?.UpdateMatrices();
    }

    /// <summary>Makes the mesh as the bones are now.</summary>
    internal void Rebuild()
    {
        if (Skeleton is not { } skeleton || SceneObject.Get<MeshRenderer>() is not { } renderer) return;
        _mesh.Build(skeleton, Replacements, renderer);
        if (SceneObject.Get<MeshFilter>() is { } filter && filter.Mesh != _mesh.Mesh) filter.Mesh = _mesh.Mesh;
        if (_mesh.HasOtherMaterials) renderer.ChangeParts(_mesh.Materials, Replacements.Values);
        Rebuilt?.Invoke(this);
    }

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
        if (Skeleton is { } skeleton) skeleton.IsAlive = false;
        (Skeleton, State) = (null, null);
    }
}
