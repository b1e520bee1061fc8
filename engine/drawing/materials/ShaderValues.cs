using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>The values of shaders, by property.</summary>
internal sealed class ShaderValues
{
    /// <summary>A number, a vector or a colour; or a texture or an array beside it.</summary>
    internal readonly record struct Value(Vector4 Numbers, object? Reference = null);

    private readonly Dictionary<int, Value> _values = [];

    /// <summary>Counts the changes.</summary>
    public int Version { get; private set; }

    public bool Has(ShaderProperty property) => _values.ContainsKey(property.Id);

    public bool TryGet(ShaderProperty property, out Value value) => _values.TryGetValue(property.Id, out value);

    public void Set(ShaderProperty property, Value value)
    {
        if (_values.TryGetValue(property.Id, out Value before) && before == value && value.Reference is null or Texture) return;
        _values[property.Id] = value;
        Version++;
    }

    public void CopyFrom(ShaderValues other)
    {
        if (other == this) return;
        _values.Clear();
        foreach ((int id, Value value) in other._values) _values.Add(id, value);
        Version++;
    }

    public bool Refers(Texture texture)
    {
        foreach (Value value in _values.Values)
        {
            if (ReferenceEquals(value.Reference, texture)) return true;
        }

        return false;
    }

    public void Clear()
    {
        _values.Clear();
        Version++;
    }
}
