/*
 * Writes its own times and easing, checked, over the inherited ones before the base class
 * initializes.
 */
using System;
using Stage;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>A slide whose times a template sets. Those that make no sense are replaced. Offered to stories.</summary>
public class DialogTransitionSlideConfigurable : DialogTransitionSlide
{
    [Authored]
    private float fadeDelay, fadeDuration = 1, slideDelay, slideDuration = 1;

    [Authored]
    private Ease easing = Ease.InOutQuad;

    /// <summary>
    /// Durations of zero or less become 0.05 for the fade and 0.5 for the slide; negative delays
    /// become 0.
    /// </summary>
    public void SetValues()
    {
        (_fadeDelay, _slideDelay) = (Math.Max(fadeDelay, 0), Math.Max(slideDelay, 0));
        (_fadeDuration, _slideDuration) = (fadeDuration > 0 ? fadeDuration : 0.05f, slideDuration > 0 ? slideDuration : 0.5f);
        _easing = Enum.IsDefined(easing) ? easing : Ease.InOutQuad;
    }

    /// <summary>
    /// Keeps the raw values too, since _Initialize calls SetValues again and would otherwise bring
    /// back the authored ones.
    /// </summary>
    public void SetValues(float fadeDelay, float fadeDuration, float slideDelay, float slideDuration, Ease easing)
    {
        (this.fadeDelay, this.fadeDuration, this.slideDelay, this.slideDuration, this.easing) = (fadeDelay, fadeDuration, slideDelay, slideDuration, easing);
        SetValues();
    }

    protected override void _Initialize()
    {
        SetValues();
        base._Initialize();
    }
}
