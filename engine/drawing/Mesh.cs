namespace Stage.Drawing;

/// <summary>Triangles to be drawn.</summary>
public sealed class Mesh : EngineObject;
