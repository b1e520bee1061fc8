namespace Stage.Drawing;

/// <summary>Meshes that are always there. Each is one unit large, around the middle of its object.</summary>
public enum MeshShape
{
    None,
    /// <summary>Faces against its +z.</summary>
    Quad,
    Cube,
    Sphere,
    /// <summary>Stands upright.</summary>
    Cylinder,
}
