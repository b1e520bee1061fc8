namespace Stage.Drawing;

/// <summary>What a shader's property holds.</summary>
public enum ShaderPropertyKind
{
    Float,
    Int,
    Colour,
    Vector,
    Texture,
    Floats,
    Colours,
}
