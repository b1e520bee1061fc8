using System;
using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Lets a canvas follow the width of narrow screens and the height of wide ones. The dialogs' canvas is equally high in every window, and
/// can't have this. Offered to stories.
/// </summary>
[Requires(typeof(CanvasScaler))]
public class CanvasScaleWeightByAspect : ScriptBehaviour
{
    /// <summary>The shapes between which the weight changes.</summary>
    public Vector2 minAspect = new(4, 3), maxAspect = new(16, 9);

    public bool flipWeight;

    public void Adjust()
    {
        if (SceneObject.Get<CanvasScaler>() is not { } scaler) return;
        float start = minAspect.X / minAspect.Y;
        float weight = Math.Clamp((ScreenUtility.ScreenAspect() - start) / MathF.Abs(maxAspect.X / maxAspect.Y - start), 0, 1);
        if (float.IsFinite(weight)) scaler.Match = flipWeight ? 1 - weight : weight;
    }

    protected override void WhenEnabled() => ScreenUtility.RegisterScreenEvents(Adjust, invokeNow: true, forceFirst: true);

    protected override void WhenDisabled() => ScreenUtility.UnScreenEvents(Adjust);
}
