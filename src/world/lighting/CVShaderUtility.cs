using System.Collections.Generic;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Shaders by their names: those that content brought along go before the engine's.</summary>
public static class CVShaderUtility
{
    private static readonly Stage.PerEngine<Dictionary<string, Shader>> _shaders = new(static () => []);

    /// <summary>Null where there is none.</summary>
    public static Shader? FindShader(string name) =>
        _shaders.Current.GetValueOrDefault(name) is { IsAlive: true } shader ? shader : Shader.Find(name);

    /// <summary>Replaces the one with the same name.</summary>
    public static void AddShader(Shader shader) => _shaders.Current[shader.Name] = shader;

    public static void ClearShaders() => _shaders.Current.Clear();
}
