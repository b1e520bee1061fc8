using CV.Praxel;
using Stage;
using Stage.UI;

namespace CV.Engine;

/// <summary>Makes a sound when it is clicked, and shows that it was. Offered to stories.</summary>
public class UITapSound : ScriptBehaviour, IClickHandler
{
    public string SoundToPlay = "";
    public TapFXManager.TapQuality CurrentTapQuality;

    public void OnPointerClick(PointerData data)
    {
        TapFXManager.Instance.PlayTapClickFX(CurrentTapQuality, data.Position);
        if (SoundToPlay.Length > 0) CVAudioManager.PostEvent(SoundToPlay);
    }
}
