using CV.Core;

namespace CV.Praxel;

/// <summary>Lets the device vibrate.</summary>
public static class TapticsManager
{
    /// <summary>A computer on a desk has nothing that shakes.</summary>
    public static void Haptic(HapticTypes type_) => CVDebug.LogVerbose($"Nothing here vibrates for {type_}.");
}

public enum HapticTypes
{
    Selection = 0,
    Success = 1,
    Warning = 2,
    Failure = 3,
    LightImpact = 4,
    MediumImpact = 5,
    HeavyImpact = 6,
}
