using System;

namespace Stage;

/// <summary>A set of the 32 layers, one bit each.</summary>
public readonly record struct LayerMask(int Value)
{
    public static LayerMask Nothing => new(0);
    public static LayerMask Everything => new(-1);

    /// <summary>Unknown names add no bit.</summary>
    public static LayerMask Of(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
        {
            if (Layers.Number(name) is var layer and >= 0) mask |= 1 << layer;
        }

        return new LayerMask(mask);
    }

    public static implicit operator LayerMask(int value) => new(value);

    public static implicit operator int(LayerMask mask) => mask.Value;

    public bool Contains(int layer) => (uint)layer < Layers.Count && (Value >> layer & 1) != 0;

    public override string ToString() => Value.ToString();
}
