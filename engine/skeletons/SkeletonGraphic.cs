using System;
using System.Numerics;
using Stage.Drawing;
using Stage.UI;

namespace Stage.Skeletons;

/// <summary>
/// Shows a character in a canvas, where it stands on the pivot of its rectangle. It takes the textures of the atlas, and the material of the
/// graphic for all of them.
/// </summary>
public sealed class SkeletonGraphic : Graphic, ISkeletonView, IMover
{
    private readonly SkeletonPlay _play = new();

    /// <summary>The skin and the animation at the beginning.</summary>
    [Authored] private string? _skin = null;
    [Authored] private string? _animation = null;

    [Authored]
    public SkeletonData? Data { get => Read(field); set => Change(ref field, value); }

    /// <summary>How long a unit of the skeleton is in the canvas.</summary>
    [Authored]
    public float UnitSize { get => Read(field); set => Change(ref field, value); } = 100;

    public Skeleton? Skeleton => _play.Skeleton;

    public SkeletonState? State => _play.State;

    public bool IsValid => Skeleton is not null;

    public void Initialize(bool overwrite = false)
    {
        if (IsAlive && (!IsValid || overwrite)) _play.Begin(Data, _skin, _animation, Name);
    }

    void IMover.Move()
    {
        Initialize();
        _play.Advance(SceneObject);
    }

    void ISkeletonView.Settle() => _play.Settle();

    void ISkeletonView.Rebuild() => MarkChanged();

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (Skeleton is not { } skeleton) return;
        ReadOnlySpan<Matrix3x2> bones = skeleton.BoneMatrices;
        foreach (int index in skeleton.Order)
        {
            Slot slot = skeleton.Slots[index];
            // Parts without a texture are left out: until it is loaded, they would be plain white.
            if (slot.Attachment is not { Region.Page.Material.MainTexture: { IsAlive: true } texture } attachment) continue;
            Colour32 colour = slot.Colour * DrawnColour;
            Span<GraphicVertex> vertices = mesh.AddShape(attachment.UVs.Length, attachment.Triangles);
            Matrix3x2 bone = bones[slot.Data.BoneIndex];
            for (int i = 0; i < vertices.Length; i++)
            {
                Vector2 place = attachment.PlaceOf(i, bones, bone) * UnitSize;
                vertices[i] = new GraphicVertex(new Vector3(place, 0), colour, attachment.UVs[i]) { Page = texture };
            }
        }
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

    protected override void WhenDestroyed() => _play.End();
}
