using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>The values that all shaders share. A value set on a material wins.</summary>
public static class ShaderGlobals
{
    internal static ShaderValues Values => Engine.State.Shaders.Values;

    internal static IReadOnlyCollection<string> Keywords => Engine.State.Shaders.Keywords;

    /// <summary>All of them in one text, to be compared.</summary>
    internal static string KeywordList => Engine.State.Shaders.KeywordList;

    public static float GetFloat(ShaderProperty property) => GetVector(property).X;

    public static void SetFloat(ShaderProperty property, float value) => SetVector(property, new Vector4(value, 0, 0, 0));

    public static Vector4 GetVector(ShaderProperty property) => Values.TryGet(property, out ShaderValues.Value value) ? value.Numbers : default;

    public static void SetVector(ShaderProperty property, Vector4 value) => Values.Set(property, new(value));

    public static Colour GetColour(ShaderProperty property) => Colour.FromVector4(GetVector(property));

    public static void SetColour(ShaderProperty property, Colour value) => SetVector(property, value.ToVector4());

    public static Texture? GetTexture(ShaderProperty property) =>
        Values.TryGet(property, out ShaderValues.Value value) && value.Reference is Texture { IsAlive: true } texture ? texture : null;

    public static void SetTexture(ShaderProperty property, Texture? value) => Values.Set(property, new(default, value));

    public static bool HasKeyword(string keyword) => Engine.State.Shaders.Keywords.Contains(keyword);

    public static void SetKeyword(string keyword, bool on)
    {
        State state = Engine.State.Shaders;
        if (on ? state.Keywords.Add(keyword) : state.Keywords.Remove(keyword)) state.KeywordList = string.Join(' ', state.Keywords);
    }

    /// <summary>Whether shaders can read a texture by a global name.</summary>
    internal static bool Shows(Texture texture) => Values.Refers(texture);

    internal sealed class State
    {
        public ShaderValues Values { get; } = new();

        public SortedSet<string> Keywords { get; } = new(StringComparer.Ordinal);

        public string KeywordList { get; set; } = "";
    }
}
