/*
 * Places members in equal cells, row by row, with the number of columns either fixed or taken from
 * the width. The height follows from the number of rows, so the width must be set before the
 * vertical axis is measured.
 */
using System;
using System.Numerics;

namespace Stage.UI;

/// <summary>Children in cells of one size, row by row.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Authored]
    public Vector2 CellSize { get => Read(field); set => Rearrange(ref field, value); } = new(100, 100);

    [Authored]
    public Vector2 Spacing { get => Read(field); set => Rearrange(ref field, value); }

    /// <summary>0 for as many as fit into the width.</summary>
    [Authored]
    public int Columns { get => Read(field); set => Rearrange(ref field, value); }

    /// <summary>At the width that the grid has.</summary>
    private int ColumnCount
    {
        get
        {
            // The last cell needs no gap after it, so one gap is added to the room: without
            // padding, width 320, cells of 100 and gaps of 10 give 330.01 / 110, three columns.
            // Without the tolerance, rounding could lose the third.
            const float tolerance = 0.01f;
            if (Columns > 0) return Columns;
            float room = RectTransform.Size.X - Padding.Along(Axis.Horizontal) + Spacing.X + tolerance;
            // Sizes that are no numbers give one column, too.
            return Math.Max((int)Math.Min(room / (CellSize.X + Spacing.X), Members.Count), 1);
        }
    }

    /// <summary>
    /// Rounds up: 7 members in 3 columns take (7 + 2) / 3 = 3 rows.
    /// </summary>
    private int RowCount => (Members.Count + ColumnCount - 1) / ColumnCount;

    private protected override LayoutSizes MeasureMembers(Axis axis)
    {
        (int least, int most) = axis == Axis.Vertical ? (RowCount, RowCount)
            : Columns > 0 ? (Columns, Columns) : (Math.Min(Members.Count, 1), Members.Count);
        return new LayoutSizes(LengthOf(least, axis), LengthOf(most, axis), 0, false);
    }

    private protected override void Arrange(Axis axis)
    {
        int columns = ColumnCount, i = (int)axis;
        // Fewer members than columns are aligned by the cells they fill.
        int cells = axis == Axis.Horizontal ? Math.Min(columns, Members.Count) : RowCount;
        float start = (axis == Axis.Horizontal ? Padding.Left : Padding.Top) + Align(axis, RectTransform.Size[i] - LengthOf(cells, axis));
        for (int member = 0; member < Members.Count; member++)
        {
            int cell = axis == Axis.Horizontal ? member % columns : member / columns;
            Place(Members[member], axis, start + cell * (CellSize[i] + Spacing[i]), CellSize[i]);
        }
    }

    private float LengthOf(int cells, Axis axis) =>
        Padding.Along(axis) + cells * CellSize[(int)axis] + Math.Max(cells - 1, 0) * Spacing[(int)axis];
}
