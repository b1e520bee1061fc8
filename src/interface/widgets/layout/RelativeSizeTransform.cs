using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Lets a rectangle grow with the one around it from where it lies now. Offered to stories.</summary>
public class RelativeSizeTransform : ScriptBehaviour
{
    public static void SetRelative(RectTransform? transform)
    {
        if (transform is not { IsAlive: true, Parent: RectTransform { Size: { X: not 0, Y: not 0 } size } }) return;
        Vector2 min = transform.AnchorMin + transform.OffsetMin / size, max = transform.AnchorMax + transform.OffsetMax / size;
        (transform.AnchorMin, transform.AnchorMax) = (new(Round(min.X), Round(min.Y)), new(Round(max.X), Round(max.Y)));
        transform.Pivot = new Vector2(0.5f);
        (transform.OffsetMin, transform.OffsetMax) = (Vector2.Zero, Vector2.Zero);
    }

    /// <summary>To three places.</summary>
    public static float Round(float n) => (float)Math.Round((decimal)n, 3, MidpointRounding.AwayFromZero);

    public void SetRelative() => SetRelative(Transform as RectTransform);

    /// <summary>Lets this rectangle and all active ones below grow with their parents, from above down.</summary>
    public void SetHierarchyRelative()
    {
        var all = new List<RectTransform>();
        SceneObject.GetAllBelow(all);
        foreach (RectTransform each in all) SetRelative(each);
    }

    protected override void WhenWoken() => SetRelative();
}
