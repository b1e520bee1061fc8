using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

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
