using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Copies what a text shows, for a letter to the support.</summary>
public class CopyPlayerIdButton : ScriptBehaviour
{
    public Button? copyButton;
    public MeshText? playerIdText;

    public void CopyPlayerIdToClipboard()
    {
        string? text = playerIdText?.Text;
        HubDebug.LogWarning($"Copying playerId: {text}");
        text.CopyToClipboard();
    }

    protected override void WhenStarted()
    {
        if (copyButton is { IsAlive: true }) copyButton.OnClick.Add(CopyPlayerIdToClipboard);
        else HubDebug.LogWarning("No CopyButton assigned in the component. Will not copy PlayerId.");
    }
}
