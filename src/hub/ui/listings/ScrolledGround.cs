using System;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The ground of what stays at the top of a page. It comes as soon as the page is scrolled.</summary>
public class ScrolledGround : ScriptBehaviour
{
    /// <summary>How far the page moves until the ground is there.</summary>
    private const float Way = 48;

    [Authored] public RectTransform? content;

    protected override void AfterFrame()
    {
        if (SceneObject.Get<CanvasGroup>() is { } ground && content is { IsAlive: true }) ground.Alpha = Math.Clamp(content.AnchoredPosition.Y / Way, 0, 1);
    }
}
