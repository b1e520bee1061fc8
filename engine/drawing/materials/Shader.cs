using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>
/// How surfaces are drawn: a program for the graphics card, and the values that materials can give it. The text is read at once and
/// compiled when something is drawn with it; shaders/common.glsl says what it consists of.
/// </summary>
public sealed class Shader : EngineObject
{
    private readonly ShaderText _text;

    public Shader(string name, string text)
    {
        Name = name;
        _text = ShaderText.Read(name, text);
    }

    /// <summary>Where it is drawn, unless a material says otherwise.</summary>
    public int Queue => _text.Queue;

    public Blending Blending => _text.Blending;

    public IReadOnlyDictionary<ShaderProperty, ShaderPropertyKind> Properties => _text.Kinds;

    internal ShaderText Text => _text;

    /// <summary>By its full name, like "Corvane/CVActorUnlit"; null where there is none.</summary>
    public static Shader? Find(string name) => Engine.Running?.Drawn.Shaders.Find(name);

    public bool Has(ShaderProperty property) => IsAlive && _text.Kinds.ContainsKey(property);
}
