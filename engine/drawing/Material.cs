namespace Stage.Drawing;

/// <summary>How a surface is drawn.</summary>
public sealed class Material : EngineObject;
