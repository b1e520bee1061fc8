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
        SceneObject? source_, string? title_, string? body_, Tooltip.Direction directionOverride_ = Tooltip.Direction.Auto, bool isSide_ = false,
        bool isWorldSpace_ = false) => Widget?.Show(source_, title_, body_, directionOverride_, isSide_, isWorldSpace_);

    /// <inheritdoc cref="Tooltip.Hide"/>
    public static void HideCurrentTooltip(Action? onComplete_ = null) => Widget?.Hide(onComplete_);

    /// <summary>Hides what was there before a press.</summary>
    /// <param name="pressStartTime_">In seconds of real time.</param>
    public static void HideCurrentTooltip(double pressStartTime_, Action? onComplete_ = null)
    {
        if (Widget is { } tooltip && pressStartTime_ - tooltip.ShownAt >= Grace) tooltip.Hide(onComplete_);
    }
}
