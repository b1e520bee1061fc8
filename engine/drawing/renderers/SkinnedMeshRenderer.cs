using System;

namespace Stage.Drawing;

/// <summary>Shows a mesh that moves with bones.</summary>
public sealed class SkinnedMeshRenderer : Renderer
{
    private Bounds? _localBounds;

    [Authored]
    public Mesh? Mesh
    {
        get => Read(field) is { IsAlive: true } mesh ? mesh : null;
        set => Change(ref field, value);
    }

    /// <summary>In the order in which the mesh counts them.</summary>
    [Authored]
    public Transform?[] Bones
    {
        get => Read(field) ?? [];
        set => Change(ref field, value);
    } = [];

    /// <summary>Whose space the bounds are in; none for its own object.</summary>
    [Authored]
    public Transform? RootBone
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Whether bones are followed while no camera sees it.</summary>
    [Authored]
    public bool UpdatesOffScreen
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>The mesh's, until they are set.</summary>
    public override Bounds LocalBounds => IsAlive ? _localBounds ?? Mesh?.Bounds ?? default : default;

    public override Bounds Bounds => RootBone is { IsAlive: true } root ? LocalBounds.Moved(root.LocalToWorld) : base.Bounds;

    internal override int PartCount => Mesh?.PartCount ?? 0;

    internal override void Draw(Painter painter, int part) => painter.Add(Mesh!, part, Transform.LocalToWorld);

    public void SetLocalBounds(Bounds bounds) => _localBounds = bounds;

    /// <summary>By the name of its object; null where there is none.</summary>
    public Transform? FindBone(string name) => Array.Find(Bones, bone => bone is { IsAlive: true } && bone.Name == name);
}
