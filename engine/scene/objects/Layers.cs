using System;

namespace Stage;

/// <summary>Names of the 32 layers that objects belong to and cameras choose by.</summary>
public static class Layers
{
    public const int Count = 32;

    private static string[] Names => Engine.State.LayerNames;

    /// <summary>-1 for an unknown name.</summary>
    public static int Number(string? name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(Names, name);

    /// <summary>Empty for a layer without a name.</summary>
    public static string Name(int layer) => (uint)layer < Count ? Names[layer] : "";

    public static void SetName(int layer, string name) => Names[layer] = name;

    internal static string[] MakeNames()
    {
        var names = new string[Count];
        Array.Fill(names, "");
        (names[0], names[5]) = ("Default", "UI");
        return names;
    }
}
