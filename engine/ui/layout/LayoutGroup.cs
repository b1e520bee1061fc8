using System.Collections.Generic;
using System.Numerics;

namespace Stage.UI;

/// <summary>Places the children of its object, the active ones in their order.</summary>
public abstract class LayoutGroup : LayoutComponent, ILayoutElement, ILayoutController
{
    private readonly List<Transform> _children = [];
    private readonly List<RectTransform> _members = [];
    private readonly LayoutSizes[] _sizes = new LayoutSizes[2];

    /// <summary>For each axis, the children that keep their size, and how large they were.</summary>
    private readonly List<(RectTransform Member, float Size)>[] _keeping = [[], []];

    /// <summary>Room that stays free inside of the edges.</summary>
    [Authored]
    public Insets Padding { get => Read(field); set => Rearrange(ref field, value); }

    [Authored]
    public ChildAlignment Alignment { get => Read(field); set => Rearrange(ref field, value); }

    /// <summary>Something here or below has changed since the group ran.</summary>
    internal bool IsDirty { get; set; } = true;

    /// <summary>The size of the rectangle when the group ran.</summary>
    internal Vector2 ArrangedSize { get; private set; }

    /// <summary>The children that it places.</summary>
    internal List<RectTransform> Members => _members;

    /// <summary>Whether the group got another size, or children came, went, changed places or a size that they keep.</summary>
    internal bool HasToRun()
    {
        if (!RectTransform.Size.Equals(ArrangedSize)) return true;
        for (int axis = 0; axis < 2; axis++)
        {
            foreach ((RectTransform member, float size) in _keeping[axis])
            {
                if (!member.Size[axis].Equals(size)) return true;
            }
        }

        int count = 0;
        foreach (Transform child in Transform.Children)
        {
            if (!child.SceneObject.IsActive) continue;
            if (count == _children.Count || _children[count++] != child) return true;
        }

        return count < _children.Count;
    }

    void ILayoutElement.Measure(Axis axis) => _sizes[(int)axis] = MeasureMembers(axis);

    float ILayoutElement.MinSize(Axis axis) => _sizes[(int)axis].Min;

    float ILayoutElement.PreferredSize(Axis axis) => _sizes[(int)axis].Preferred;

    float ILayoutElement.FlexibleSize(Axis axis) => _sizes[(int)axis].Flexible is > 0 and var flexible ? flexible : -1;

    void ILayoutController.SetLayoutHorizontal() => Run(Axis.Horizontal);

    void ILayoutController.SetLayoutVertical() => Run(Axis.Vertical);

    internal void FindMembers()
    {
        _children.Clear();
        _members.Clear();
        foreach (Transform child in Transform.Children)
        {
            if (!child.SceneObject.IsActive) continue;
            _children.Add(child);
            if (child is RectTransform member && !LayoutElement.IsIgnored(child))
                _members.Add(member);
        }
    }

    private protected abstract LayoutSizes MeasureMembers(Axis axis);

    private protected abstract void Arrange(Axis axis);

    /// <summary>The beginning of something that leaves some room free, counted from the left or from the top.</summary>
    private protected float Align(Axis axis, float free) =>
        free * (axis == Axis.Horizontal ? (int)Alignment % 3 : (int)Alignment / 3) / 2;

    private protected static void Place(RectTransform member, Axis axis, float start, float size) =>
        member.SetInset(axis == Axis.Horizontal ? Edge.Left : Edge.Top, start, size);

    /// <summary>A child says nothing about its size: the group runs again when that changes.</summary>
    private protected void Keep(RectTransform member, Axis axis) => _keeping[(int)axis].Add((member, member.Size[(int)axis]));

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        Engine.Current.UI.Layout.Add(this);
    }

    private void Run(Axis axis)
    {
        ArrangedSize = axis == Axis.Horizontal
            ? ArrangedSize with { X = RectTransform.Size.X }
            : ArrangedSize with { Y = RectTransform.Size.Y };
        _keeping[(int)axis].Clear();
        Arrange(axis);
    }
}

/// <summary>Distances from the edges of a rectangle to the inside.</summary>
public readonly record struct Insets(float Left, float Right, float Top, float Bottom)
{
    /// <summary>The sum of both insets along an axis.</summary>
    public float Along(Axis axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;
}

/// <summary>The place of children in the room that is left.</summary>
public enum ChildAlignment
{
    TopLeft,
    TopCenter,
    TopRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    BottomLeft,
    BottomCenter,
    BottomRight,
}
