using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>How data files write a material. What is set later goes before this.</summary>
public sealed partial class Material : IReadFromData
{
    /// <summary>By its name.</summary>
    [Authored] private string? _shader = null;
    [Authored] private List<string> _keywords = [];
    [Authored] private Dictionary<string, float> _numbers = [];
    [Authored] private Dictionary<string, Colour> _colours = [];
    [Authored] private Dictionary<string, Vector4> _vectors = [];
    [Authored] private Dictionary<string, Texture> _textures = [];

    /// <summary>How often a texture repeats, then its offset.</summary>
    [Authored] private Dictionary<string, Vector4> _places = [];

    private Material()
    {
    }

    void IReadFromData.WhenRead()
    {
        foreach (string keyword in _keywords) SetKeyword(keyword, true);
        foreach ((string name, float value) in _numbers) SetFloat(name, value);
        foreach ((string name, Colour value) in _colours) SetColour(name, value);
        foreach ((string name, Vector4 value) in _vectors) SetVector(name, value);
        foreach ((string name, Texture value) in _textures) SetTexture(name, value);
        foreach ((string name, Vector4 value) in _places) _texturePlaces.Set(name, new(value));
    }

    internal override EngineObject CopyAlone() => new Material(this);

    /// <summary>Not before it is needed: the file of a material can be read where there are no shaders.</summary>
    private Shader? FindShader()
    {
        if (_shader is null) return null;
        Shader? found = Drawing.Shader.Find(_shader);
        if (found is null) Log.Error($"There is no shader '{_shader}' for the material {Name}.");
        _shader = null;
        return found;
    }
}
