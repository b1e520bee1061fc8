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

    /// <summary>Says what the bodies on a layer meet. Each layer meets all others from the start; both have to agree.</summary>
    public static void SetCollisions(int layer, LayerMask others) => Engine.State.LayerCollisions[layer] = others;

    internal static bool Collide(int layer, int other)
    {
        LayerMask[] collisions = Engine.State.LayerCollisions;
        return collisions[layer].Contains(other) && collisions[other].Contains(layer);
    }

    internal static LayerMask[] MakeCollisions()
    {
        var collisions = new LayerMask[Count];
        Array.Fill(collisions, LayerMask.Everything);
        return collisions;
    }

    internal static string[] MakeNames()
    {
        var names = new string[Count];
        Array.Fill(names, "");
        (names[0], names[5]) = ("Default", "UI");
        return names;
    }
}
