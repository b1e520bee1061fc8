namespace Stage.Drawing;

/// <summary>Says which mesh its object shows.</summary>
public sealed class MeshFilter : Component
{
    [Authored]
    public Mesh? Mesh { get; set; }
}
