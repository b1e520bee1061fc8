using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Device;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Tells the elements below it which part of the screen nothing covers: by what is known of the device, or what the system says. Offered to
/// stories.
/// </summary>
public class SafeAreaController : ScriptBehaviour
{
    /// <summary>The last one that names the device counts.</summary>
    [Authored]
    private SafeAreaProfile?[] profiles = [];

    /// <summary>For devices that no profile names. Without it the system is asked.</summary>
    [Authored]
    private SafeAreaProfile? fallbackProfile;

    private readonly SystemSafeAreaSource systemSafeArea = new();
    private readonly List<SafeAreaRectTransform> safeAreaRects = [];
    private ISafeAreaSource? detectedSafeArea, overrideSource;
    private ScreenOrientation detectedOrientation, overrideOrientation = ScreenOrientation.LandscapeLeft;
    private (int, int, Rect) _updatedFor;

    public ISafeAreaSource? currentSafeArea => overrideSource ?? detectedSafeArea;

    public ScreenOrientation currentOrientation => overrideSource is null ? detectedOrientation : overrideOrientation;

    /// <summary>Shows what another device would.</summary>
    public void SetOverrideSafeArea(ISafeAreaSource source, ScreenOrientation orientation)
    {
        (overrideSource, overrideOrientation) = (source, orientation);
        UpdateSafeAreaRects();
    }

    public void RemoveOverride()
    {
        overrideSource = null;
        UpdateSafeAreaRects();
    }

    public void UpdateDetectedSafeAreaSource()
    {
        detectedSafeArea = null;
        string model = Machine.Model;
        foreach (SafeAreaProfile? profile in profiles)
        {
            if (model.Length > 0 && profile is { IsAlive: true } && Array.IndexOf(profile.deviceModelNames, model) >= 0) detectedSafeArea = profile;
        }

        detectedSafeArea ??= fallbackProfile is { IsAlive: true } ? fallbackProfile : systemSafeArea;
        detectedOrientation = FindOrientation();
        Log.Info($"Auto-detected Safe Area Source: {detectedSafeArea} Orientation: {detectedOrientation}");
    }

    public void UpdateSafeAreaRects()
    {
        _updatedFor = (Screen.Width, Screen.Height, Screen.SafeArea);
        foreach (SafeAreaRectTransform rectangle in (SafeAreaRectTransform[])[.. safeAreaRects])
            Guarded.Run(() => rectangle.UpdateSafeAreaSource(currentSafeArea, currentOrientation));
    }

    public void RegisterSafeAreaRectTransform(SafeAreaRectTransform saRect)
    {
        if (!safeAreaRects.Contains(saRect)) safeAreaRects.Add(saRect);
        if (detectedSafeArea is null) UpdateDetectedSafeAreaSource();
        saRect.UpdateSafeAreaSource(currentSafeArea, currentOrientation);
    }

    public void UnregisterSafeAreaRectTransform(SafeAreaRectTransform saRect) => safeAreaRects.Remove(saRect);

    protected override void WhenStarted()
    {
        if (detectedSafeArea is null) UpdateDetectedSafeAreaSource();
        UpdateSafeAreaRects();
    }

    /// <summary>A window can change its shape at any time, and not only turn.</summary>
    protected override void AfterFrame()
    {
        ScreenOrientation orientation = FindOrientation();
        if (orientation != detectedOrientation)
        {
            Log.Info($"Screen orientation changed from {detectedOrientation} to {orientation}, updating safe area rects.");
            detectedOrientation = orientation;
            UpdateSafeAreaRects();
        }
        else if (_updatedFor != (Screen.Width, Screen.Height, Screen.SafeArea)) UpdateSafeAreaRects();
    }

    private static ScreenOrientation FindOrientation() => Screen.Orientation switch
    {
        >= ScreenOrientation.Portrait and <= ScreenOrientation.LandscapeRight and var held => held,
        _ => Screen.Width < Screen.Height ? ScreenOrientation.Portrait : ScreenOrientation.LandscapeLeft,
    };
}

/// <summary>Fills the part of the screen that nothing covers. It lies in an element that fills the whole screen.</summary>
[Requires(typeof(RectTransform))]
public class SafeAreaRectTransform : ScriptBehaviour
{
    /// <summary>The edges that count.</summary>
    public SafeAreaSides sides = SafeAreaSides.All;

    /// <summary>Without it the element fills its parent, and only tells where it would be.</summary>
    public bool applyAnchor = true;

    public SafeAreaController? controller;

    private ISafeAreaSource? source;
    private ScreenOrientation orientation;
    private Vector2 anchorMin, anchorMax = Vector2.One;

    public RectTransform GetSafeAreaRect() => (RectTransform)Transform;

    public void GetAnchors(out Vector2 retAnchorMin, out Vector2 retAnchorMax) => (retAnchorMin, retAnchorMax) = (anchorMin, anchorMax);

    /// <summary>In pixels, from the upper left corner of the screen.</summary>
    public Rect GetEffectiveScreenRect() => source?.GetEffectiveScreenRect(orientation, sides) ?? default;

    public void UpdateSafeAreaSource(ISafeAreaSource? source, ScreenOrientation orientation)
    {
        (this.source, this.orientation) = (source, orientation);
        UpdateSafeArea();
    }

    public void UpdateSafeArea()
    {
        if (!IsAlive) return;
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        if (source?.GetScreenSize(orientation) is { Width: > 0, Height: > 0 } screen)
        {
            Rect free = GetEffectiveScreenRect();
            var size = new Vector2(screen.Width, screen.Height);
            anchorMin = new Vector2(free.X, screen.Height - free.Max.Y) / size;
            anchorMax = new Vector2(free.Max.X, screen.Height - free.Y) / size;
        }

        RectTransform own = GetSafeAreaRect();
        (own.AnchorMin, own.AnchorMax) = applyAnchor ? (anchorMin, anchorMax) : (Vector2.Zero, Vector2.One);
        (own.OffsetMin, own.OffsetMax, own.LocalScale) = (Vector2.Zero, Vector2.Zero, Vector3.One);
    }

    protected override void WhenEnabled()
    {
        if (!TryRegister()) UpdateSafeArea();
    }

    /// <summary>Looks for a controller once more: the element may have come below it after it was enabled.</summary>
    protected override void WhenStarted()
    {
        if (controller is not { IsAlive: true }) TryRegister();
    }

    protected override void WhenDisabled()
    {
        if (controller is { IsAlive: true } known) known.UnregisterSafeAreaRectTransform(this);
    }

    private bool TryRegister()
    {
        if (controller is not { IsAlive: true }) controller = SceneObject.GetAbove<SafeAreaController>(includeInactive: true);
        controller?.RegisterSafeAreaRectTransform(this);
        return controller is not null;
    }
}

/// <summary>Shows what a device covers, around a picture of its size.</summary>
public class SafeAreaTestFrame : ScriptBehaviour
{
    public CanvasScaler? canvasScaler;
    public CanvasGroup? frameGroup, safeAreaMarkerGroup;
    public SafeAreaRectTransform? safeAreaRect;

    /// <summary>Each for one way to hold the device.</summary>
    public SceneObject? portraitFrame, portraitUpsideDownFrame, landscapeLeftFrame, landscapeRightFrame;

    public void UpdateFrame(ISafeAreaSource? source, ScreenOrientation orientation)
    {
        if (source is not null && canvasScaler is { IsAlive: true } scaler)
        {
            (int width, int height) = source.GetScreenSize(orientation);
            scaler.ReferenceSize = new Vector2(width, height);
        }

        if (safeAreaRect is { IsAlive: true } marker) marker.UpdateSafeAreaSource(source, orientation);
        foreach ((SceneObject? frame, ScreenOrientation held) in (ReadOnlySpan<(SceneObject?, ScreenOrientation)>)
        [
            (portraitFrame, ScreenOrientation.Portrait), (portraitUpsideDownFrame, ScreenOrientation.PortraitUpsideDown),
            (landscapeLeftFrame, ScreenOrientation.LandscapeLeft), (landscapeRightFrame, ScreenOrientation.LandscapeRight),
        ]) GuiHelper.ActivateIf(frame, orientation == held);
    }
}
