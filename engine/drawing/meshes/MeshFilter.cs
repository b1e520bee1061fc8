namespace Stage.Drawing;

/// <summary>Says which mesh its object shows.</summary>
public sealed class MeshFilter : Component
{
    [Authored]
    public Mesh? Mesh { get => Read(field) is { IsAlive: true } mesh ? mesh : MeshShapes.Get(Shape); set => Change(ref field, value); }

    /// <summary>The shape that is shown where there is no mesh.</summary>
    [Authored]
    public MeshShape Shape { get => Read(field); set => Change(ref field, value); }
}
