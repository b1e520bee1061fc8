namespace Stage.Drawing;

/// <summary>Shows the mesh that the filter on its object holds.</summary>
public sealed class MeshRenderer : Renderer
{
    public override Bounds LocalBounds => Mesh?.Bounds ?? default;

    internal override int PartCount => Mesh?.PartCount ?? 0;

    internal override float PixelsPerUnit => Mesh?.PixelsPerUnit ?? 0;

    private Mesh? Mesh => SceneObject.Get<MeshFilter>()?.Mesh is { IsAlive: true } mesh ? mesh : null;

    internal override void Draw(Painter painter, int part) => painter.Add(Mesh!, part, Transform.LocalToWorld);
}
