using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace Corvane.Kelvar;

/// <summary>A button for a page of several: its icon is large while the page is shown.</summary>
public class IconButton : ScriptBehaviour
{
    private bool _focused;

    public Image? Image;

    /// <summary>Seen behind the icon of the page that is shown.</summary>
    public CVFade? BGFade;

    /// <summary>Pages begin in the background.</summary>
    protected override void WhenWoken()
    {
        if (!_focused && Image is { IsAlive: true } image) image.Transform.LocalScale = new Vector3(0.7f);
    }

    public void SetFocused(bool focused)
    {
        if (_focused == focused) return;
        _focused = focused;
        if (Image is { IsAlive: true } image)
        {
            Tween.Of(image.Transform).Kill();
            if (focused) image.Transform.LocalScale = System.Numerics.Vector3.One;
            else image.Transform.DOScaleSafe(0.7f, 0.3f).With(Ease.OutQuart);
        }

        if (focused) BGFade?.Show();
        else BGFade?.Hide();
    }
}
