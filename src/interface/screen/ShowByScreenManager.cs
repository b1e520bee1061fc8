/*
 * Switches the listed elements on or off by the screen's size and shape, again at each change that
 * ScreenUtility reports while this component is enabled. An element shows only if its targets pass
 * Fits for all four pairs of opposites.
 */
using System;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Shows objects on the kinds of screens that they are made for. Offered to stories.</summary>
public class ShowByScreenManager : ScriptBehaviour
{
    public ControlledObject[] controlledObjects = [];

    /// <summary>Two that exclude each other, or none of them, say nothing.</summary>
    [Flags]
    public enum Targets
    {
        None = 0,
        Large = 1,
        Small = 2,
        Portrait = 4,
        Tall = 8,
        Short = 16,
        Landscape = 32,
        Wide = 64,
        Narrow = 128,
    }

    public void Adjust()
    {
        bool isUpright = ScreenUtility.Orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;
        foreach (ControlledObject controlled in controlledObjects)
        {
            if (controlled.element is not { IsAlive: true } element) continue;
            Targets targets = controlled.targets;
            // None would pass all four pairs, so it is tested first and hides the element.
            element.SetActive(targets != Targets.None
                && Fits(targets, Targets.Large, ScreenUtility.IsLarge(), Targets.Small, ScreenUtility.IsSmall())
                && Fits(targets, Targets.Portrait, isUpright, Targets.Landscape, !isUpright)
                && Fits(targets, Targets.Narrow, ScreenUtility.IsNarrow(), Targets.Wide, ScreenUtility.IsWide())
                && Fits(targets, Targets.Short, ScreenUtility.IsShort(), Targets.Tall, ScreenUtility.IsTall()));
        }
    }

    /// <summary>
    /// Registering also runs Adjust at once if a screen size is known, so the elements needn't wait
    /// for a change.
    /// </summary>
    protected override void WhenEnabled() => ScreenUtility.RegisterScreenEvents(Adjust);

    protected override void WhenDisabled() => ScreenUtility.UnScreenEvents(Adjust);

    /// <summary>
    /// A pair with both or neither flag set passes; otherwise the flagged side decides. Large with
    /// Tall at 1080x1920 fails: 0.5625 is above ThresholdTall.
    /// </summary>
    private static bool Fits(Targets targets, Targets one, bool isOne, Targets other, bool isOther) =>
        targets.HasFlag(one) == targets.HasFlag(other) || (targets.HasFlag(one) ? isOne : isOther);

    [Authored]
    public class ControlledObject
    {
        public Targets targets;
        public SceneObject? element;
    }
}
