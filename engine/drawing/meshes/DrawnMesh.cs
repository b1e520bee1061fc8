using System.Numerics;

namespace Stage.Drawing;

/// <summary>A mesh that is handed over for one frame: what canvases draw, and what code draws without a renderer.</summary>
internal struct DrawnMesh(Mesh mesh, Material material)
{
    public Mesh Mesh = mesh;
    public Material Material = material;

    /// <summary>The part of the mesh.</summary>
    public int Part;

    /// <summary>In place of the material's main texture, so that pictures can share a material.</summary>
    public Texture? Texture;

    public Matrix4x4 ObjectToWorld = Matrix4x4.Identity;
    public int Layer;
    public int SortingOrder;

    /// <summary>The only camera that sees it; none for all. In an overlay it doesn't count.</summary>
    public Camera? Camera;

    /// <summary>
    /// The point from which the distance to the camera is measured; none for the middle of the mesh. Meshes at the same distance are drawn
    /// in the order of handing over: a canvas gives its own place for all its meshes.
    /// </summary>
    public Vector3? Centre;

    /// <summary>The part of the mesh that is seen, in its own space; none for all of it.</summary>
    public Rect? Clip;

    /// <summary>The innermost picture that fades it.</summary>
    public PictureMask? Mask;

    /// <summary>In how many masks of other shapes it lies: it is seen only where all of them are.</summary>
    public int MaskLevel;

    public MaskStep MaskStep;

    /// <summary>Light and fog of the scene reach it; they don't reach what canvases draw.</summary>
    public bool IsOfScene;

    public readonly bool IsAlive => Mesh.IsAlive && Material.IsAlive && Part < Mesh.PartCount;
}

/// <summary>How a mesh changes the masks. The same mesh that begins one ends it, after everything that lies in it.</summary>
internal enum MaskStep
{
    None,
    /// <summary>Adds its shape, and is seen.</summary>
    Begin,
    /// <summary>Adds its shape, and isn't seen.</summary>
    BeginUnseen,
    /// <summary>Takes its shape away, and isn't seen.</summary>
    End,
}
