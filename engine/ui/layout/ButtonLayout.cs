using System;

namespace Stage.UI;

/// <summary>
/// The buttons of a dialog: side by side and equally wide, the last one being the main one. Where the content of one is wider than its
/// share, they lie one above the other, the main one first. They keep their height, and without any of them there is no room for them.
/// </summary>
public sealed class ButtonLayout : LayoutGroup
{
    [Authored]
    public float Spacing { get => Read(field); set => Rearrange(ref field, value); }

    /// <summary>For buttons of which none is the main one, such as answers: they read from top to bottom as they do from left to right.</summary>
    [Authored]
    public bool KeepsOrder { get => Read(field); set => Rearrange(ref field, value); }

    private float Gaps => Spacing * Math.Max(Members.Count - 1, 0);

    private float Share => (RectTransform.Size.X - Padding.Along(Axis.Horizontal) - Gaps) / Math.Max(Members.Count, 1);

    /// <summary>Known once the width is.</summary>
    private bool IsColumn => Widest > Share + 0.5f;

    private float Widest
    {
        get
        {
            float widest = 0;
            foreach (RectTransform member in Members) widest = Math.Max(widest, LayoutSizes.Of(member, Axis.Horizontal).Preferred);
            return widest;
        }
    }

    private protected override LayoutSizes MeasureMembers(Axis axis)
    {
        if (Members.Count == 0) return default;
        float around = Padding.Along(axis);
        if (axis == Axis.Horizontal) return new LayoutSizes(0, Widest * Members.Count + Gaps + around, 0, false);
        LayoutSizes total = default;
        foreach (RectTransform member in Members)
        {
            LayoutSizes sizes = LayoutSizes.Of(member, axis);
            total = IsColumn ? total.Plus(sizes) : total.Or(sizes);
        }

        if (IsColumn) around += Gaps;
        return new LayoutSizes(total.Preferred + around, total.Preferred + around, 0, false);
    }

    private protected override void Arrange(Axis axis)
    {
        (bool isColumn, float share) = (IsColumn, Share);
        float start = axis == Axis.Horizontal ? Padding.Left : Padding.Top, room = RectTransform.Size[(int)axis] - Padding.Along(axis);
        for (int i = 0; i < Members.Count; i++)
        {
            RectTransform member = Members[isColumn && !KeepsOrder ? Members.Count - 1 - i : i];
            bool isInLine = isColumn == (axis == Axis.Vertical);
            float size = !isInLine ? room
                : isColumn ? LayoutSizes.Of(member, axis).Preferred
                : share;
            Place(member, axis, start, size);
            if (isInLine) start += size + Spacing;
        }
    }
}
