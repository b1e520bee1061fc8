using System;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Blackens the screen while one world takes the place of another.</summary>
public class ScreenFade : ScriptBehaviour
{
    /// <summary>Covers the screen.</summary>
    public Image? FadeOutImage;

    /// <summary>In seconds, like all times here. They are real ones: a story may have stopped its own.</summary>
    public float FadeInTimeDelay;

    public float ScreenFadeInTime = 0.5f;
    public float FadeOutTimeDelay = 2;
    public float ScreenFadeOutTime = 0.25f;

    /// <param name="callback">Runs when the screen is black, or at once where it can't be.</param>
    public void FadeInBlackoutScreen(Action? callback) => throw new NotImplementedException("ScreenFade.FadeInBlackoutScreen is missing");

    public void FadeOutBlackoutScreen() => throw new NotImplementedException("ScreenFade.FadeOutBlackoutScreen is missing");
}
