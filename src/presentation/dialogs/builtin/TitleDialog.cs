using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shown while the program starts.</summary>
public class TitleDialog : DialogBase
{
    public MeshText? ClientVersionLabel, TapToPlayLabel;
    public Button? TapToPlayButton;
    public CVFade? Fader;
    public SceneObject? OptionalLoadingScreenText;

    /// <summary>Shows the player's number behind the version.</summary>
    public void SetCVID(string? cvid_) => throw new NotImplementedException("TitleDialog.SetCVID is missing");

    public void ShowTapToPlay(bool autoTap_) => throw new NotImplementedException("TitleDialog.ShowTapToPlay is missing");

    public void HideTapToPlay() => throw new NotImplementedException("TitleDialog.HideTapToPlay is missing");

    public void TapToPlayButton_OnClick() => throw new NotImplementedException("TitleDialog.TapToPlayButton_OnClick is missing");
}
