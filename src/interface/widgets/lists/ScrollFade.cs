using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Says that there is more below: it lies over the end of a view that scrolls, and is gone where the content ends.</summary>
public class ScrollFade : ScriptBehaviour
{
    private float _full;

    [Authored]
    public ScrollView? View;

    [Authored]
    public Graphic? Graphic;

    /// <summary>Unseen until the view has its size.</summary>
    protected override void WhenWoken()
    {
        if (Graphic is not { } fade) return;
        _full = fade.Colour.A;
        fade.Colour = fade.Colour with { A = 0 };
    }

    protected override void AfterFrame()
    {
        if (View is not { IsAlive: true, Content: { IsAlive: true } content, Viewport: { } view } || Graphic is not { IsAlive: true } fade) return;
        float below = View.NormalizedPosition.Y * Math.Max(content.Size.Y - view.Size.Y, 0);
        fade.Colour = fade.Colour with { A = _full * Math.Clamp(below / fade.RectTransform.Size.Y, 0, 1) };
    }
}
