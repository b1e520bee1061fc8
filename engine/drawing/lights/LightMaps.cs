using System;

namespace Stage.Drawing;

/// <summary>
/// Textures with light that was worked out beforehand. A renderer names one of them, and where its own part of it lies; there it takes
/// the place of ambient light. Meshes read it at their second UV.
/// </summary>
public static class LightMaps
{
    /// <summary>Renderers count by this order. Places without a texture give no light map.</summary>
    public static Texture?[] Table
    {
        get => [.. Engine.State.LightMaps];
        set => Engine.State.LightMaps = [.. value];
    }

    internal static Texture? At(int index)
    {
        Texture?[] maps = Engine.State.LightMaps;
        if ((uint)index >= (uint)maps.Length) return null;
        return maps[index] is { IsAlive: true } map ? map : null;
    }
}
