using System;

namespace Stage.UI;

/// <summary>
/// Children one after the other. They grow from their minimum towards their preferred size in equal proportion; what is left goes to
/// flexible ones by their share. A child that says nothing about its size keeps the one that it has.
/// </summary>
public abstract class LineLayout : LayoutGroup
{
    [Authored]
    public float Spacing { get => Read(field); set => Rearrange(ref field, value); }

    /// <summary>Makes every child flexible, so that together they fill the width.</summary>
    [Authored]
    public bool ExpandsWidth { get => Read(field); set => Rearrange(ref field, value); }

    /// <summary>Makes every child flexible, so that together they fill the height.</summary>
    [Authored]
    public bool ExpandsHeight { get => Read(field); set => Rearrange(ref field, value); }

    private protected abstract Axis Line { get; }

    private protected override LayoutSizes MeasureMembers(Axis axis)
    {
        var total = default(LayoutSizes);
        foreach (RectTransform member in Members)
        {
            LayoutSizes sizes = SizesOf(member, axis);
            total = axis == Line ? total.Plus(sizes) : total.Or(sizes);
        }

        float around = Padding.Along(axis) + (axis == Line ? Spacing * Math.Max(Members.Count - 1, 0) : 0);
        return total with { Min = total.Min + around, Preferred = total.Preferred + around };
    }

    private protected override void Arrange(Axis axis)
    {
        float start = axis == Axis.Horizontal ? Padding.Left : Padding.Top;
        if (axis == Line) ArrangeLine(axis, start);
        else ArrangeAcross(axis, start);
    }

    private void ArrangeLine(Axis axis, float start)
    {
        LayoutSizes total = MeasureMembers(axis);
        float free = RectTransform.Size[(int)axis] - total.Preferred, growth = total.Preferred - total.Min;
        float grown = growth > 0 ? Math.Clamp(1 + free / growth, 0, 1) : 1;
        float share = free > 0 && total.Flexible > 0 ? free / total.Flexible : 0;
        if (free > 0 && share == 0) start += Align(axis, free);
        foreach (RectTransform member in Members)
        {
            LayoutSizes sizes = SizesOf(member, axis);
            float size = sizes.Min + (sizes.Preferred - sizes.Min) * grown + sizes.Flexible * share;
            Place(member, axis, start, size, sizes.IsSilent);
            start += size + Spacing;
        }
    }

    private void ArrangeAcross(Axis axis, float start)
    {
        float room = RectTransform.Size[(int)axis] - Padding.Along(axis);
        foreach (RectTransform member in Members)
        {
            LayoutSizes sizes = SizesOf(member, axis);
            float wanted = sizes.Flexible > 0 ? room : Math.Min(sizes.Preferred, room);
            float size = sizes.IsSilent ? sizes.Min : Math.Max(sizes.Min, wanted);
            Place(member, axis, start + Align(axis, room - size), size, sizes.IsSilent);
        }
    }

    private void Place(RectTransform member, Axis axis, float start, float size, bool keepsSize)
    {
        Place(member, axis, start, size);
        if (keepsSize) Keep(member, axis);
    }

    /// <summary>A child that is made flexible doesn't keep its size: it would grow with every layout.</summary>
    private LayoutSizes SizesOf(RectTransform member, Axis axis)
    {
        LayoutSizes sizes = LayoutSizes.Of(member, axis);
        if (!(axis == Axis.Horizontal ? ExpandsWidth : ExpandsHeight)) return sizes;
        return sizes.IsSilent ? new LayoutSizes(0, 0, 1, false) : sizes with { Flexible = Math.Max(sizes.Flexible, 1) };
    }
}
