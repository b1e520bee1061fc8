using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>The values that all shaders share. A value set on a material wins.</summary>
public static class ShaderGlobals
{
    private static readonly SortedSet<string> s_keywords = new(StringComparer.Ordinal);

    internal static ShaderValues Values { get; } = new();

    internal static IReadOnlyCollection<string> Keywords => s_keywords;

    /// <summary>All of them in one text, to be compared.</summary>
    internal static string KeywordList { get; private set; } = "";

    public static float GetFloat(ShaderProperty property) => GetVector(property).X;

    public static void SetFloat(ShaderProperty property, float value) => SetVector(property, new Vector4(value, 0, 0, 0));

    public static Vector4 GetVector(ShaderProperty property) => Values.TryGet(property, out ShaderValues.Value value) ? value.Numbers : default;

    public static void SetVector(ShaderProperty property, Vector4 value) => Values.Set(property, new(value));

    public static Colour GetColour(ShaderProperty property) => Colour.FromVector4(GetVector(property));

    public static void SetColour(ShaderProperty property, Colour value) => SetVector(property, value.ToVector4());

    public static Texture? GetTexture(ShaderProperty property) =>
        Values.TryGet(property, out ShaderValues.Value value) && value.Reference is Texture { IsAlive: true } texture ? texture : null;

    public static void SetTexture(ShaderProperty property, Texture? value) => Values.Set(property, new(default, value));

    public static bool HasKeyword(string keyword) => s_keywords.Contains(keyword);

    public static void SetKeyword(string keyword, bool on)
    {
        if (on ? s_keywords.Add(keyword) : s_keywords.Remove(keyword)) KeywordList = string.Join(' ', s_keywords);
    }

    /// <summary>Whether shaders can read a texture by a global name.</summary>
    internal static bool Shows(Texture texture) => Values.Refers(texture);

    internal static void Reset()
    {
        Values.Clear();
        s_keywords.Clear();
        KeywordList = "";
    }
}
