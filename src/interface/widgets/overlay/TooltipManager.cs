using System;
using CV.Praxel;
using Stage;

namespace Corvane.Kelvar.UI;

/// <summary>Shows one tooltip at a time, in the one that the root of the user interface has.</summary>
public static class TooltipManager
{
    /// <summary>A press within so many seconds is the one that has shown the tooltip.</summary>
    private const double Grace = 0.05;

    public static bool TooltipActive => Widget is { Showing: true };

    internal static bool CanShow => Widget is not null;

    private static Tooltip? Widget => UIManager.Instance?.Tooltip is { IsAlive: true } tooltip ? tooltip : null;

    /// <inheritdoc cref="Tooltip.Show"/>
    public static void ShowTooltip(
        SceneObject? source, string? title, string? body, Tooltip.Direction directionOverride = Tooltip.Direction.Auto, bool isSide = false,
        bool isWorldSpace = false) => Widget?.Show(source, title, body, directionOverride, isSide, isWorldSpace);

    /// <inheritdoc cref="Tooltip.Hide"/>
    public static void HideCurrentTooltip(Action? onComplete = null) => Widget?.Hide(onComplete);

    /// <summary>Hides what was there before a press.</summary>
    /// <param name="pressStartTime">In seconds of real time.</param>
    public static void HideCurrentTooltip(double pressStartTime, Action? onComplete = null)
    {
        if (Widget is { } tooltip && pressStartTime - tooltip.ShownAt >= Grace) tooltip.Hide(onComplete);
    }
}
