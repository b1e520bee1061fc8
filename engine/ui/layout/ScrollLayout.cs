using System;

namespace Stage.UI;

/// <summary>
/// For the object of a scroll view. It asks for all the room that the content wants, but is content with none: in a card, the view grows
/// with a message until the card is full, and then scrolls. The content always gets its whole size, and stays where it was scrolled to.
/// </summary>
public sealed class ScrollLayout : LayoutGroup
{
    private ScrollView? View => SceneObject.GetAbove<ScrollView>();

    private protected override LayoutSizes MeasureMembers(Axis axis)
    {
        bool scrolls = Scrolls(axis);
        LayoutSizes total = default;
        foreach (RectTransform member in Members)
        {
            if (IsContent(member)) total = total.Or(LayoutSizes.Of(member, axis));
        }

        float around = scrolls ? 0 : Padding.Along(axis);
        return new LayoutSizes(scrolls ? 0 : total.Min + around, total.Preferred + around, 0, false);
    }

    private protected override void Arrange(Axis axis)
    {
        foreach (RectTransform member in Members)
        {
            if (!IsContent(member)) continue;
            LayoutSizes sizes = LayoutSizes.Of(member, axis);
            if (!Scrolls(axis))
            {
                float start = axis == Axis.Horizontal ? Padding.Left : Padding.Top;
                Place(member, axis, start, Math.Max(RectTransform.Size[(int)axis] - Padding.Along(axis), 0));
            }
            else if (sizes.IsSilent)
            {
                Keep(member, axis);
            }
            else
            {
                member.SetSize(axis, sizes.Preferred);
            }
        }
    }

    private bool Scrolls(Axis axis) => View is not { } view || (axis == Axis.Horizontal ? view.Horizontal : view.Vertical);

    /// <summary>Bars may lie beside the content.</summary>
    private bool IsContent(RectTransform member) => View?.Content is not { } content || content == member;
}
