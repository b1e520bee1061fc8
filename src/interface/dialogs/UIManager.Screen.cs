using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Input;
using Stage.Physics;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>Where things are on the screen. No canvas means the main one, no camera the one that sees it.</remarks>
public partial class UIManager
{
    /// <summary>The height of the screen in units of the user interface.</summary>
    public const float ScreenHeight = 1000;

    /// <summary>In the units of which the height has <see cref="ScreenHeight"/>.</summary>
    public static float ScreenWidth => ScreenHeight / Screen.Height * Screen.Width;

    /// <summary>How long it is to the end, in the player's language.</summary>
    public static LocalizedString GetExpireText(DateTime now, DateTime end) => (end - now) switch
    {
        { Ticks: < 0 } => GameProtoData.LocString("event_ended"),
        { Days: >= 1 and int days } => GameProtoData.LocStringFormat("event_ends_days", days),
        { Hours: >= 1 and int hours } => GameProtoData.LocStringFormat("event_ends_hours", hours),
        var left => GameProtoData.LocStringFormat("event_ends_minutes", left.Minutes),
    };

    /// <summary>Units of the canvas to a pixel.</summary>
    public float GetCanvasScalerConversionFactor(Canvas? canvas = null) =>
        (canvas ?? UICanvas)?.Root.ScaleFactor is > 0 and float scale ? 1 / scale : 1;

    /// <summary>Where a point of the world lies on the canvas.</summary>
    public Vector2 GetOverlayPointFromWorld(Canvas? canvas, Camera worldCamera, Vector3 worldPos, float bottomAdjust)
    {
        Vector3 point = worldCamera.WorldToScreen(worldPos);
        Rect world = worldCamera.PixelRect, own = UICamera?.PixelRect ?? world;
        Vector2 pixel = own.Min + (new Vector2(point.X, point.Y) - world.Min) * new Vector2(own.Width / world.Width, 1);
        return pixel * GetCanvasScalerConversionFactor(canvas) - new Vector2(0, bottomAdjust);
    }

    public Vector2 PixelAdjustPoint(Vector2 point, Transform transform, Canvas? canvas = null) =>
        (canvas ?? UICanvas)?.Snap(point, transform) ?? point;

    public Rect PixelAdjustRect(RectTransform rectTransform, Canvas? canvas = null) =>
        (canvas ?? UICanvas)?.Snap(rectTransform) ?? rectTransform.Rect;

    public bool RectangleContainsScreenPoint(RectTransform rect, Vector2 screenPoint, Camera? camera = null) =>
        ScreenPoints.IsInside(rect, screenPoint, camera ?? UICamera);

    /// <summary>Zero where the point misses the plane of the rectangle, as below.</summary>
    public Vector2? ScreenPointToLocalPointInRectangle(RectTransform rect, Vector2 screenPoint, Camera? camera = null) =>
        ScreenPoints.TryToLocal(rect, screenPoint, camera ?? UICamera, out Vector2 local) ? local : Vector2.Zero;

    public Vector3? ScreenPointToWorldPointInRectangle(RectTransform rect, Vector2 screenPoint, Camera? camera = null) =>
        ScreenPoints.TryToWorld(rect, screenPoint, camera ?? UICamera, out Vector3 world) ? world : Vector3.Zero;

    /// <summary>Zero without touches.</summary>
    public Vector2 CalculateAverageTouchPosition()
    {
        Vector2 sum = Vector2.Zero;
        int count = 0;
        foreach (Touch touch in Touches.All)
        {
            if (touch.IsOver) continue;
            sum += touch.Position;
            count++;
        }

        return count > 0 ? sum / count : Vector2.Zero;
    }

    /// <param name="ignoreOtherColliders">Whether to look through what doesn't take taps.</param>
    public ScriptableUXObject? GetUXObjectAtScreenPos(Vector2 pos, bool ignoreOtherColliders = true)
    {
        if (ignoreOtherColliders) return ScriptableUXObject.AtScreenPosition(pos, requireHandlesTap: true);
        return Camera.Main is { } camera && Stage.Engine.Current.Physics.Cast(camera.ScreenRay(pos), out RayHit nearest)
            ? ScriptableUXObject.FromGameObject(nearest.Collider.SceneObject)
            : null;
    }

    public SceneObject? GetFocusedInputObject() => EventSystem.Current?.Focused;
}
