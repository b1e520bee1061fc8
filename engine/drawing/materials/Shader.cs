using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>
/// How surfaces are drawn: a program for the graphics card, and the values that materials can give it. The text is read at once and
/// compiled when something is drawn with it; shaders/common.glsl says what it consists of.
/// </summary>
public sealed class Shader : EngineObject
{
    private readonly ShaderText _text;
    private readonly Dictionary<(string Own, string Global, ShaderUse Uses), ShaderProgram> _programs = [];

    public Shader(string name, string text)
    {
        Name = name;
        _text = ShaderText.Read(name, text);
    }

    /// <summary>The shader's place in the order of drawing, unless a material has its own.</summary>
    public int Queue => _text.Queue;

    public Blending Blending => _text.Blending;

    public IReadOnlyDictionary<ShaderProperty, ShaderPropertyKind> Properties => _text.Kinds;

    internal ShaderText Text => _text;

    /// <summary>By its full name, like "Corvane/CVActorUnlit"; null where there is none.</summary>
    public static Shader? Find(string name) => Engine.Running?.Drawn.Shaders.Find(name);

    public bool Has(ShaderProperty property) => IsAlive && _text.Kinds.ContainsKey(property);

    /// <summary>Compiled for the keywords of a material and the global ones. One that fails is logged, and shows in a loud colour.</summary>
    internal ShaderProgram ProgramFor(GraphicsDevice device, Material material, ShaderUse uses)
    {
        (string, string, ShaderUse) key = (material.KeywordList, ShaderGlobals.KeywordList, uses);
        if (_programs.TryGetValue(key, out ShaderProgram? program) && program.Device == device) return program;
        try
        {
            program = new ShaderProgram(device, Name, _text.Code, [.. material.Keywords, .. ShaderGlobals.Keywords], uses);
        }
        catch (ShaderException error)
        {
            Log.Error(error.Message);
            program = new ShaderProgram(device, "Loud", ShaderProgram.ReadBuiltIn("Loud")!, [], uses);
        }

        return _programs[key] = program;
    }

    protected override void WhenDestroyed()
    {
        foreach (ShaderProgram program in _programs.Values) program.Dispose();
        _programs.Clear();
    }
}
