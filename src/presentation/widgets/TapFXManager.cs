using CV.Core;

namespace CV.Praxel;

/// <summary>What the player sees where he has tapped.</summary>
public static class TapFXManager
{
    /// <summary>The program has no pictures for taps, so that nothing is shown.</summary>
    public static void PlayTapClickFX(TapQuality quality_)
    {
        if (quality_ != TapQuality.None) CVDebug.LogVerbose($"There is no tap effect for {quality_}.");
    }

    /// <summary>How good the choice was. Content says what each looks like.</summary>
    public enum TapQuality
    {
        Default = 0,
        Good = 1,
        Best = 2,
        Bad = 3,
        Worst = 4,
        /// <summary>Nothing is shown.</summary>
        None = 5,
    }
}
