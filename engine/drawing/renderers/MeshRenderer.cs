namespace Stage.Drawing;

/// <summary>Shows the mesh that the filter on its object holds.</summary>
public sealed class MeshRenderer : Renderer
{
    public override Bounds LocalBounds => Mesh?.Bounds ?? default;

    internal Mesh? Mesh => SceneObject.Get<MeshFilter>()?.Mesh;
}
