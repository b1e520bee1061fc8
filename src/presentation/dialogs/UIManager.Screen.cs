using System;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>Where things are on the screen. No canvas means the main one, no camera the one that sees it.</remarks>
public partial class UIManager
{
    /// <summary>In the units of which the height has <see cref="ScreenHeight"/>.</summary>
    public static float ScreenWidth => ScreenHeight / Stage.Device.Screen.Height * Stage.Device.Screen.Width;

    /// <summary>Units of the canvas to a pixel.</summary>
    public float GetCanvasScalerConversionFactor(Canvas? canvas_ = null) =>
        throw new NotImplementedException("UIManager.GetCanvasScalerConversionFactor is missing");

    public Vector2 GetOverlayPointFromWorld(Canvas? canvas_, Camera worldCamera_, Vector3 worldPos_, float bottomAdjust_) =>
        throw new NotImplementedException("UIManager.GetOverlayPointFromWorld is missing");

    public Vector2 PixelAdjustPoint(Vector2 point_, Transform transform_, Canvas? canvas_ = null) =>
        throw new NotImplementedException("UIManager.PixelAdjustPoint is missing");

    public Rect PixelAdjustRect(RectTransform rectTransform_, Canvas? canvas_ = null) =>
        throw new NotImplementedException("UIManager.PixelAdjustRect is missing");

    public bool RectangleContainsScreenPoint(RectTransform rect_, Vector2 screenPoint_, Camera? camera_ = null) =>
        throw new NotImplementedException("UIManager.RectangleContainsScreenPoint is missing");

    /// <summary>Zero where the point misses the plane of the rectangle, as below.</summary>
    public Vector2? ScreenPointToLocalPointInRectangle(RectTransform rect_, Vector2 screenPoint_, Camera? camera_ = null) =>
        throw new NotImplementedException("UIManager.ScreenPointToLocalPointInRectangle is missing");

    public Vector3? ScreenPointToWorldPointInRectangle(RectTransform rect_, Vector2 screenPoint_, Camera? camera_ = null) =>
        throw new NotImplementedException("UIManager.ScreenPointToWorldPointInRectangle is missing");

    /// <summary>Zero without touches.</summary>
    public Vector2 CalculateAverageTouchPosition() => throw new NotImplementedException("UIManager.CalculateAverageTouchPosition is missing");

    /// <param name="ignoreOtherColliders_">Whether to look through what doesn't take taps.</param>
    public ScriptableUXObject? GetUXObjectAtScreenPos(Vector2 pos_, bool ignoreOtherColliders_ = true) =>
        throw new NotImplementedException("UIManager.GetUXObjectAtScreenPos is missing");

    public SceneObject? GetFocusedInputObject() => EventSystem.Current?.Focused;

    /// <summary>How long it is to the end, in the player's language.</summary>
    public static LocalizedString GetExpireText(DateTime now_, DateTime end_) =>
        throw new NotImplementedException("UIManager.GetExpireText is missing");
}
