using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Copies what a text shows, for a letter to the support.</summary>
public class CopyPlayerIdButton : ScriptBehaviour
{
    private const float AnswerTime = 1;

    public Button? copyButton;
    public MeshText? playerIdText;

    /// <summary>Shows another picture for a moment, as an answer.</summary>
    [Authored] public Image? icon;

    [Authored] public Sprite? copied;

    private Sprite? _usual;

    public void CopyPlayerIdToClipboard()
    {
        string? text = playerIdText?.Text;
        HubDebug.LogWarning($"Copying playerId: {text}");
        text.CopyToClipboard();
        if (icon is not { IsAlive: true } || copied is null) return;
        _usual ??= icon.Sprite;
        icon.Sprite = copied;
        Tween.Of(icon).Kill();
        Tween.To(icon, Properties.GraphicColour, icon.Colour, AnswerTime).InRealTime().WhenCompleted(() => icon.Sprite = _usual);
    }

    protected override void WhenStarted()
    {
        if (copyButton is { IsAlive: true }) copyButton.OnClick.Add(CopyPlayerIdToClipboard);
        else HubDebug.LogWarning("No CopyButton assigned in the component. Will not copy PlayerId.");
    }
}
