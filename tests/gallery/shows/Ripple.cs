using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace Gallery;

/// <summary>Grows and fades each time it is switched on.</summary>
internal sealed class Ripple : ScriptBehaviour
{
    private Tween _way;

    protected override void WhenEnabled()
    {
        Image image = SceneObject.Get<Image>()!;
        (Transform.LocalScale, image.Colour) = (new Vector3(0.2f), image.Colour with { A = 0.7f });
        _way.Kill();
        _way = Tween.Sequence().InRealTime().Insert(0, Transform.DOScaleSafe(1, 0.5f)).Insert(0, image.DOFadeSafe(0, 0.5f));
    }
}
