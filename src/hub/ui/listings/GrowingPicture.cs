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
