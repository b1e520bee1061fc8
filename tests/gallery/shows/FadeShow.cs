/*
 * Collects the canvas groups once at the start and gives them all the same alpha, worked out from
 * the time, in each frame.
 */
using System;
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.UI;

namespace Gallery;

/// <summary>Fades the canvas groups below it out and in.</summary>
internal sealed class FadeShow : ScriptBehaviour
{
    private readonly List<CanvasGroup> _groups = [];

    protected override void WhenStarted() => SceneObject.GetAllBelow(_groups);

    protected override void EachFrame()
    {
        // Unclamped, this runs from -0.2 to 1.2, so the groups rest a while at 0 and at 1.
        float alpha = Math.Clamp(0.5f + MathF.Cos(Time.Now * 1.5f) * 0.7f, 0, 1);
        foreach (CanvasGroup group in _groups)
        {
            if (group.SceneObject.Get<CanvasGroupAlphaController>() is { } controller) controller.alpha = alpha;
            else group.Alpha = alpha;
        }
    }
}
