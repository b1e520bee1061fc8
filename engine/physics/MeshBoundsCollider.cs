using Stage.Drawing;

namespace Stage.Physics;

/// <summary>The box around the mesh of its object. Without a mesh there is nothing to hit.</summary>
public sealed class MeshBoundsCollider : Collider
{
    internal override Bounds LocalBounds => SceneObject.Get<MeshFilter>()?.Mesh?.Bounds ?? default;
}
