using System.Numerics;

namespace Stage.Drawing;

/// <summary>
/// Throws a picture along its +z onto the solid things before it, like the shadow of somebody who stands there. The picture is its
/// material's: shaders/Shadow.glsl shows how it finds its place.
/// </summary>
public sealed class Projector : Behaviour
{
    public Projector() => Material = Engine.Running?.Drawn.ShadowMaterial;

    /// <summary>A soft, round shadow unless another one is given.</summary>
    [Authored]
    public Material? Material { get => Read(field); set => Change(ref field, value); }

    /// <summary>The sides of the picture.</summary>
    [Authored]
    public Vector2 Size { get => Read(field); set => Change(ref field, value); } = Vector2.One;

    /// <summary>How far it reaches.</summary>
    [Authored]
    public float Range { get => Read(field); set => Change(ref field, value); } = 10;

    /// <summary>The layers that the picture falls on. The thing whose shadow it is should be on another layer.</summary>
    [Authored]
    public LayerMask Layers { get => Read(field); set => Change(ref field, value); } = LayerMask.Everything;

    /// <summary>The view along the projector's way, which tells what it meets; up to date while a picture is drawn.</summary>
    internal Viewpoint View { get; } = new();

    /// <summary>False where it can't throw anything.</summary>
    internal bool Aim()
    {
        if (Material is not { IsAlive: true } || !(Size.X > 0) || !(Size.Y > 0) || !(Range > 0)) return false;
        Matrix4x4 toWorld = Matrix4x4.CreateFromQuaternion(Transform.Rotation) * Matrix4x4.CreateTranslation(Transform.Position);
        if (!Matrix4x4.Invert(toWorld, out Matrix4x4 fromWorld)) return false;
        View.Set(fromWorld * Projection.Orthographic(Rect.FromCorners(-Size / 2, Size / 2), 0, Range));
        return true;
    }

    internal bool FallsOn(Renderer renderer, in Bounds bounds) => Layers.Contains(renderer.SceneObject.Layer) && View.Sees(bounds);

    protected override void WhenEnabled() => Engine.Current.Drawn.Projectors.Add(this);

    protected override void WhenDisabled() => Engine.Current.Drawn.Projectors.Remove(this);
}
