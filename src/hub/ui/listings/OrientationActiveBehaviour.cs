using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.Device;

namespace CV.Hub.UI;

public enum OrientationTargets
{
    All = 0,
    Landscape = 1,
    Portrait = 2,
}

/// <summary>Switches what differs between a wide window and a tall one.</summary>
public class OrientationActiveBehaviour : ScriptBehaviour
{
    [Authored] public List<OrientationActiveEntry> orientationActiveEntries = [];

    private OrientationTargets _currentOrientationTarget = OrientationTargets.All;
    private ScreenOrientation _lastScreenOrientation;

    /// <summary>Parts that belong to another shape must not be seen for a frame.</summary>
    protected override void WhenWoken()
    {
        ScreenUtility.SingletonInit();
        UpdateOrientation(isForced: true);
    }

    /// <summary>By then the frame knows its screen.</summary>
    protected override void AfterFrame()
    {
        if (ScreenUtility.Orientation != _lastScreenOrientation) UpdateOrientation(isForced: false);
    }

    private void UpdateOrientation(bool isForced)
    {
        _lastScreenOrientation = ScreenUtility.Orientation;
        OrientationTargets target = _lastScreenOrientation switch
        {
            ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown => OrientationTargets.Portrait,
            ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight => OrientationTargets.Landscape,
            _ => _currentOrientationTarget,
        };
        if (!isForced && target == _currentOrientationTarget) return;
        _currentOrientationTarget = target;
        foreach (OrientationActiveEntry entry in orientationActiveEntries)
        {
            if (entry.gameObjectTarget is not { IsAlive: true } part) continue;
            bool isMatch = entry.orientationTarget == OrientationTargets.All || entry.orientationTarget == target, isActive = isMatch == entry.activeTarget;
            if (part.IsActive == isActive) continue;
            part.SetActive(isActive);
            if (isActive && !isForced) ShowTexts(part);
        }
    }

    /// <summary>They start with the next frame, and would be missing in this one's picture.</summary>
    private static void ShowTexts(SceneObject part)
    {
        if (Stage.Engine.Current.Localizer.Selected is not { } locale) return;
        List<HubLocalizationEvent> texts = [];
        part.GetAllBelow(texts);
        foreach (HubLocalizationEvent text in texts) text.Load(locale.Code);
    }
}

[Authored]
public sealed class OrientationActiveEntry
{
    public SceneObject? gameObjectTarget;

    public OrientationTargets orientationTarget;

    /// <summary>False hides it there, and shows it elsewhere.</summary>
    public bool activeTarget = true;
}
