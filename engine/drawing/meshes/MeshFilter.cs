namespace Stage.Drawing;

/// <summary>Says which mesh its object shows.</summary>
public sealed class MeshFilter : Component
{
    [Authored]
    public Mesh? Mesh { get => Read(field) is { IsAlive: true } mesh ? mesh : MeshShapes.Get(Shape); set => Change(ref field, value); }

    /// <summary>What it shows without a mesh.</summary>
    [Authored]
    public MeshShape Shape { get => Read(field); set => Change(ref field, value); }
}
