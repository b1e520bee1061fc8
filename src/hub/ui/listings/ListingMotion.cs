using System;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Lets the picture of a tile grow a little inside its frame while the pointer is over it.</summary>
public class GrowingPicture : ScriptBehaviour, IEnterHandler, IExitHandler
{
    private const float Growth = 1.03f, Duration = 0.12f;

    [Authored] public Transform? picture;

    public void OnPointerEnter(PointerData data) => Grow(Growth);

    public void OnPointerExit(PointerData data) => Grow(1);

    protected override void WhenDisabled()
    {
        if (picture is not { IsAlive: true }) return;
        Tween.Of(picture).Kill();
        picture.LocalScale = Vector3.One;
    }

    private void Grow(float scale)
    {
        Tween.Of(picture).Kill();
        Tween.To(picture, Properties.LocalScale, new Vector3(scale, scale, 1), Duration).InRealTime();
    }
}

/// <summary>Fades the picture on its object in, once.</summary>
public class FadingPicture : ScriptBehaviour
{
    private const float Duration = 0.2f;

    protected override void WhenWoken()
    {
        if (SceneObject.Get<Graphic>() is not { } picture) return;
        picture.Colour = picture.Colour with { A = 0 };
        Tween.To(picture, Properties.GraphicColour, picture.Colour with { A = 1 }, Duration).InRealTime();
    }
}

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
