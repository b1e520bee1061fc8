using CV.Praxel;
using Stage;
using Stage.UI;

namespace CV.Engine;

/// <summary>Makes a sound when it is clicked, and shows that it was.</summary>
public class UITapSound : ScriptBehaviour, IClickHandler
{
    public string SoundToPlay = "";
    public TapFXManager.TapQuality CurrentTapQuality;

    public void OnPointerClick(PointerData data)
    {
        TapFXManager.PlayTapClickFX(CurrentTapQuality);
        if (SoundToPlay.Length > 0) CVAudioManager.PostEvent(SoundToPlay);
    }
}
