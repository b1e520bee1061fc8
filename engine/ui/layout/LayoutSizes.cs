using System;

namespace Stage.UI;

/// <summary>The size of an object along an axis, as its components ask for it together.</summary>
/// <param name="IsSilent">None of them says anything: then the size is the one that the object has.</param>
internal readonly record struct LayoutSizes(float Min, float Preferred, float Flexible, bool IsSilent)
{
    private enum Kind
    {
        Min,
        Preferred,
        Flexible,
    }

    public static LayoutSizes Of(RectTransform element, Axis axis)
    {
        float min = Ask(element, axis, Kind.Min), preferred = Ask(element, axis, Kind.Preferred);
        float flexible = Ask(element, axis, Kind.Flexible), size = element.Size[(int)axis];
        if (min < 0 && preferred < 0 && flexible < 0) return new LayoutSizes(size, size, 0, true);
        min = Math.Max(min, 0);
        return new LayoutSizes(min, Math.Max(min, preferred), Math.Max(flexible, 0), false);
    }

    /// <summary>The sizes of two objects together, one after the other.</summary>
    public LayoutSizes Plus(LayoutSizes other) => new(Min + other.Min, Preferred + other.Preferred, Flexible + other.Flexible, false);

    /// <summary>The sizes of two objects together, side by side.</summary>
    public LayoutSizes Or(LayoutSizes other) =>
        new(Math.Max(Min, other.Min), Math.Max(Preferred, other.Preferred), Math.Max(Flexible, other.Flexible), false);

    /// <summary>The largest answer of those with the highest priority.</summary>
    private static float Ask(RectTransform element, Axis axis, Kind kind)
    {
        float answer = -1;
        int priority = int.MinValue;
        foreach (Component component in element.SceneObject.ComponentList)
        {
            if (component is not ILayoutElement asked || component is Behaviour { Enabled: false }) continue;
            float size = kind switch
            {
                Kind.Min => asked.MinSize(axis),
                Kind.Preferred => asked.PreferredSize(axis),
                _ => asked.FlexibleSize(axis),
            };
            if (size < 0 || asked.LayoutPriority < priority) continue;
            answer = asked.LayoutPriority > priority ? size : Math.Max(answer, size);
            priority = asked.LayoutPriority;
        }

        return answer;
    }
}
