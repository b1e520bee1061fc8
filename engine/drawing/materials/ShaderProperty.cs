using System.Collections.Concurrent;
using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>
/// A value of shaders, by its name or by the number that stands for that name as long as the process lives. Numbers are above 0.
/// </summary>
public readonly record struct ShaderProperty
{
    private static readonly ConcurrentDictionary<string, int> _ids = [];
    private static readonly List<string> _names = [""];

    private ShaderProperty(int id) => Id = id;

    public static ShaderProperty Colour { get; } = "_Color";

    public static ShaderProperty MainTexture { get; } = "_MainTex";

    public int Id { get; }

    public string Name
    {
        get
        {
            lock (_names) return Id > 0 && Id < _names.Count ? _names[Id] : "";
        }
    }

    public static implicit operator ShaderProperty(int id) => new(id);

    public static implicit operator ShaderProperty(string name)
    {
        if (_ids.TryGetValue(name, out int known)) return new ShaderProperty(known);
        lock (_names)
        {
            if (_ids.TryGetValue(name, out known)) return new ShaderProperty(known);
            _names.Add(name);
            return new ShaderProperty(_ids[name] = _names.Count - 1);
        }
    }

    public override string ToString() => Name;
}

/// <summary>The type of a shader's property.</summary>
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
