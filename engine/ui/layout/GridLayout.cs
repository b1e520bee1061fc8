using System.Numerics;

namespace Stage.UI;

/// <summary>Children in cells of one size, row by row.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Authored]
    public Vector2 CellSize
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    } = new(100, 100);

    [Authored]
    public Vector2 Spacing
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }

    /// <summary>0 for as many as fit into the width.</summary>
    [Authored]
    public int Columns
    {
        get => Read(field);
        set => Rearrange(ref field, value);
    }
}
