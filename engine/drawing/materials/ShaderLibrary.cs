using System;
using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>Finds shaders by their names.</summary>
internal sealed class ShaderLibrary
{
    private readonly Dictionary<string, Shader> _shaders = new(StringComparer.Ordinal);

    public Shader? Find(string name) => _shaders.GetValueOrDefault(name) is { IsAlive: true } shader ? shader : null;
}
