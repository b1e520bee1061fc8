using System;

namespace Stage;

/// <summary>Names of the 32 layers that objects belong to and cameras choose by.</summary>
public static class Layers
{
    public const int Count = 32;

    private static readonly string[] s_names = new string[Count];

    static Layers() => Reset();

    /// <summary>-1 for an unknown name.</summary>
    public static int Number(string? name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(s_names, name);

    /// <summary>Empty for a layer without a name.</summary>
    public static string Name(int layer) => (uint)layer < Count ? s_names[layer] : "";

    public static void SetName(int layer, string name) => s_names[layer] = name;

    internal static void Reset()
    {
        Array.Fill(s_names, "");
        s_names[0] = "Default";
        s_names[5] = "UI";
    }
}
