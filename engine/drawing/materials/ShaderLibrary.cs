using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using Stage.Assets;

namespace Stage.Drawing;

/// <summary>Finds shaders by their names: the engine's own, and those of the content folder "shaders".</summary>
internal sealed class ShaderLibrary(Engine engine)
{
    private const string Folder = "shaders/";

    /// <summary>The first lines of the shaders that share the text of Tinted.glsl.</summary>
    private static readonly Dictionary<string, string> _tinted = new()
    {
        ["Unlit"] = "#property color _Color 1 1 1 1\n#define TINT _Color\n",
        ["Sprite"] = "#queue 3000\n#blend Alpha\n#property color _Color 1 1 1 1\n#define TINT _Color\n",
        ["Particle"] = "#queue 3000\n#blend Alpha\n#property color _TintColor 1 1 1 1\n#define TINT _TintColor\n",
        ["ParticleLight"] = "#queue 3000\n#blend Add\n#property color _TintColor 1 1 1 1\n#define TINT _TintColor\n",
    };

    private readonly ConcurrentDictionary<string, Shader> _shaders = new(StringComparer.Ordinal);

    /// <summary>A texture, tinted and see-through.</summary>
    public static Shader Sprite => field is { IsAlive: true } ? field : field = BuiltIn(nameof(Sprite))!;

    /// <summary>A texture, tinted and solid.</summary>
    public static Shader Unlit => field is { IsAlive: true } ? field : field = BuiltIn(nameof(Unlit))!;

    /// <summary>The sprite's shader with a tint of another name.</summary>
    public static Shader Particle => field is { IsAlive: true } ? field : field = BuiltIn(nameof(Particle))!;

    public Shader? Find(string name)
    {
        if (_shaders.TryGetValue(name, out Shader? known) && known.IsAlive) return known;
        if (BuiltIn(name) is { } found) return _shaders[name] = found;
        if (engine.Assets.Find(Folder + name) is null) return null;
        AssetHandle<Shader> handle = engine.Assets.Load<Shader>(Folder + name);
        found = handle.Wait();
        if (handle.Error is { } error) Log.Exception(error);
        return found;
    }

    /// <summary>From any thread: the shader of a file, from now on found by its name.</summary>
    public Shader Read(string address, string text)
    {
        string name = address.StartsWith(Folder, StringComparison.Ordinal) ? address[Folder.Length..] : address;
        return _shaders[name] = new Shader(name, text);
    }

    private static Shader? BuiltIn(string name)
    {
        if (_tinted.TryGetValue(name, out string? start)) return new Shader(name, start + ShaderProgram.ReadBuiltIn("Tinted"));
        return ShaderProgram.ReadBuiltIn(name) is { } text ? new Shader(name, text) : null;
    }
}
