namespace Stage.Drawing;

/// <summary>Triangles to be drawn.</summary>
public sealed class Mesh : EngineObject
{
    /// <summary>The box around them, in the space of the object that shows them.</summary>
    public Bounds Bounds { get; set; }
}
