using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Sets parts of widgets that may be missing or gone: nothing happens then.</summary>
public static partial class UIHelperExtensions
{
    public static void SetGameObjectActive(this SceneObject? gameObject, bool active) => gameObject?.SetActive(active);

    public static void SetGameObjectActive(this Component? component, bool active) => component?.SceneObject.SetActive(active);

    /// <summary>Shows the label with the text, and hides it where there is none. An empty text is one.</summary>
    public static void SetGameObjectActiveWithText(this MeshText? label, string? text)
    {
        if (label is not { IsAlive: true }) return;
        label.SceneObject.SetActive(text is not null);
        if (text is not null) label.Text = text;
    }

    /// <inheritdoc cref="SetGameObjectActiveWithText(MeshText, string)"/>
    public static void SetGameObjectActiveWithText(this SceneObject gameObject, string? text) =>
        gameObject.Get<MeshText>().SetGameObjectActiveWithText(text);

    /// <summary>Switches the direct children, and neither the object itself nor deeper ones.</summary>
    public static void SetAllChildrenActive(this SceneObject parent, bool active)
    {
        foreach (Transform child in parent.Transform.Children) child.SceneObject.SetActive(active);
    }

    /// <inheritdoc cref="SetAllChildrenActive(SceneObject, bool)"/>
    public static void SetAllChildrenActive(this Component parent, bool active) => parent.SceneObject.SetAllChildrenActive(active);

    public static void SetText(this Label? label, string? text)
    {
        if (label is not null) label.Text = text ?? "";
    }

    public static void SetValue(this Slider? slider, float value)
    {
        if (slider is not null) slider.Value = value;
    }

    /// <summary>Chooses an option by its index.</summary>
    public static void SetValue(this ChoiceList? dropdown, int value)
    {
        if (dropdown is not null) dropdown.Value = value;
    }

    /// <summary>Without a sprite the image keeps its own.</summary>
    public static void SetSprite(this Image? image, Sprite? sprite)
    {
        if (image is not null && sprite is { IsAlive: true }) image.Sprite = sprite;
    }

    /// <param name="keepAlpha">Whether the image stays as opaque as it is.</param>
    public static void SetColor(this Image? image, Colour color, bool keepAlpha = false)
    {
        if (image is not null) image.Colour = keepAlpha ? color.WithAlpha(image.Colour.A) : color;
    }

    /// <summary>By a code as "FF8000"; an empty one changes nothing.</summary>
    /// <inheritdoc cref="SetColor(Image, Colour, bool)"/>
    public static void SetColor(this Image? image, string? hexCode, bool keepAlpha = false)
    {
        if (image is { IsAlive: true } && !string.IsNullOrEmpty(hexCode)) image.SetColor(UIHelpers.HexToColor(hexCode), keepAlpha);
    }

    public static void SetAlpha(this CanvasGroup? group, float alpha) => ColorUtils.SetAlpha(group, alpha);

    public static void SetAlpha(this Image? image, float alpha) => ColorUtils.SetAlpha(image, alpha);

    public static void SetAlpha(this MeshText? label, float alpha) => ColorUtils.SetAlpha(label, alpha);

    /// <summary>Makes it a square. The anchors stay.</summary>
    public static void SetSize(this Image? image, float size) => image?.RectTransform.SetSizeWithCurrentAnchors(size);

    public static void SetSizeWithCurrentAnchors(this RectTransform transform, float size) =>
        transform.SetSizeWithCurrentAnchors(new Vector2(size));

    public static void SetSizeWithCurrentAnchors(this RectTransform transform, Vector2 size)
    {
        transform.SetSize(Axis.Horizontal, size.X);
        transform.SetSize(Axis.Vertical, size.Y);
    }

    /// <summary>The first object of that name below, each child with everything under it before the next one.</summary>
    /// <param name="includeInactive">Inactive objects are found in any case.</param>
    public static SceneObject? Find(this Transform transform, string name, bool includeInactive = true)
    {
        foreach (Transform child in transform.Children)
        {
            if (child.Name == name) return child.SceneObject;
            if (child.Find(name, includeInactive) is { } found) return found;
        }

        return null;
    }

    public static Transform? GetHighestParentInHierarchy(this Transform? transform) =>
        transform is { IsAlive: true } ? transform.Root : transform;

    public static SceneObject? GetHighestParentInHierarchy(this SceneObject? gameObject) =>
        gameObject is { IsAlive: true } ? gameObject.Transform.Root.SceneObject : gameObject;

    /// <summary>
    /// Where a view would have to be scrolled to so that the target lies at its place. Along an axis in which nothing can be scrolled it is
    /// where the view stands.
    /// </summary>
    public static Vector2 GetTargetNormalizedPosition(this ScrollView scrollRect, RectTransform target) =>
        scrollRect.GetTargetNormalizedPosition(target.Position);

    /// <inheritdoc cref="GetTargetNormalizedPosition(ScrollView, RectTransform)"/>
    /// <param name="target">In the world.</param>
    public static Vector2 GetTargetNormalizedPosition(this ScrollView scrollRect, Vector3 target)
    {
        RectTransform view = scrollRect.RectTransform;
        Vector2 position = scrollRect.NormalizedPosition;
        if (scrollRect.Content is not { } content) return position;
        Vector3 way = target - view.Position;
        Vector3 hidden = SizeOf(content) - SizeOf(view);
        return new Vector2(Move(position.X, way.X, hidden.X), Move(position.Y, way.Y, hidden.Y));

        static Vector3 SizeOf(RectTransform rectangle) => new Vector3(rectangle.Size, 0) * rectangle.WorldScale;

        static float Move(float from, float way, float hidden) => hidden > 0 ? Math.Clamp(from + way / hidden, 0, 1) : from;
    }

    /// <summary>The presets that put a popup beside a control, on the side where the middle of the screen is.</summary>
    /// <param name="inversePivot">Whether the popup lies on the other side of that corner.</param>
    /// <param name="camera">By default the one that sees the user interface.</param>
    public static AnchorPivotPair GetAnchorPivot(this Transform control, bool inversePivot = false, Camera? camera = null)
    {
        camera ??= UIManager.Instance!.UICamera;
        // Without a camera the interface lies over the screen, pixel by pixel.
        bool isSeen = camera is { IsAlive: true };
        Vector3 at = isSeen ? camera!.WorldToScreen(control.Position) : control.Position;
        Vector2 middle = isSeen ? camera!.PixelRect.Centre : new Vector2(Screen.Width / 2, Screen.Height / 2);
        return (at.Y > middle.Y, at.X > middle.X) switch
        {
            (false, false) => Pair(AnchorPresets.TopRight, PivotPresets.TopRight, PivotPresets.BottomLeft),
            (true, false) => Pair(AnchorPresets.BottomRight, PivotPresets.BottomRight, PivotPresets.TopLeft),
            (false, true) => Pair(AnchorPresets.TopLeft, PivotPresets.TopLeft, PivotPresets.BottomRight),
            (true, true) => Pair(AnchorPresets.BottomLeft, PivotPresets.BottomLeft, PivotPresets.TopRight),
        };

        AnchorPivotPair Pair(AnchorPresets anchor, PivotPresets pivot, PivotPresets inverse) =>
            new(anchor, inversePivot ? inverse : pivot);
    }

    public static void Shuffle<T>(this IList<T> list)
    {
        for (int n = list.Count; n > 1; n--)
        {
            int k = System.Random.Shared.Next(n);
            (list[k], list[n - 1]) = (list[n - 1], list[k]);
        }
    }
}
