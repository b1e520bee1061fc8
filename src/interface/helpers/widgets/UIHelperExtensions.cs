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
    public static void SetGameObjectActive(this SceneObject? gameObject_, bool active_) => gameObject_?.SetActive(active_);

    public static void SetGameObjectActive(this Component? component_, bool active_) => component_?.SceneObject.SetActive(active_);

    /// <summary>Shows the label with the text, and hides it where there is none. An empty text is one.</summary>
    public static void SetGameObjectActiveWithText(this MeshText? label_, string? text_)
    {
        if (label_ is not { IsAlive: true }) return;
        label_.SceneObject.SetActive(text_ is not null);
        if (text_ is not null) label_.Text = text_;
    }

    /// <inheritdoc cref="SetGameObjectActiveWithText(MeshText, string)"/>
    public static void SetGameObjectActiveWithText(this SceneObject gameObject_, string? text_) =>
        gameObject_.Get<MeshText>().SetGameObjectActiveWithText(text_);

    /// <summary>Switches the direct children, and neither the object itself nor deeper ones.</summary>
    public static void SetAllChildrenActive(this SceneObject parent_, bool active_)
    {
        foreach (Transform child in parent_.Transform.Children) child.SceneObject.SetActive(active_);
    }

    /// <inheritdoc cref="SetAllChildrenActive(SceneObject, bool)"/>
    public static void SetAllChildrenActive(this Component parent_, bool active_) => parent_.SceneObject.SetAllChildrenActive(active_);

    public static void SetText(this Label? label_, string? text_)
    {
        if (label_ is not null) label_.Text = text_ ?? "";
    }

    public static void SetValue(this Slider? slider_, float value_)
    {
        if (slider_ is not null) slider_.Value = value_;
    }

    /// <summary>Chooses an option by its index.</summary>
    public static void SetValue(this ChoiceList? dropdown_, int value_)
    {
        if (dropdown_ is not null) dropdown_.Value = value_;
    }

    /// <summary>Without a sprite the image keeps its own.</summary>
    public static void SetSprite(this Image? image_, Sprite? sprite_)
    {
        if (image_ is not null && sprite_ is { IsAlive: true }) image_.Sprite = sprite_;
    }

    /// <param name="keepAlpha_">Whether the image stays as opaque as it is.</param>
    public static void SetColor(this Image? image_, Colour color_, bool keepAlpha_ = false)
    {
        if (image_ is not null) image_.Colour = keepAlpha_ ? color_.WithAlpha(image_.Colour.A) : color_;
    }

    /// <summary>By a code as "FF8000"; an empty one changes nothing.</summary>
    /// <inheritdoc cref="SetColor(Image, Colour, bool)"/>
    public static void SetColor(this Image? image_, string? hexCode_, bool keepAlpha_ = false)
    {
        if (image_ is { IsAlive: true } && !string.IsNullOrEmpty(hexCode_)) image_.SetColor(UIHelpers.HexToColor(hexCode_), keepAlpha_);
    }

    public static void SetAlpha(this CanvasGroup? group_, float alpha_) => ColorUtils.SetAlpha(group_, alpha_);

    public static void SetAlpha(this Image? image_, float alpha_) => ColorUtils.SetAlpha(image_, alpha_);

    public static void SetAlpha(this MeshText? label_, float alpha_) => ColorUtils.SetAlpha(label_, alpha_);

    /// <summary>Makes it a square. The anchors stay.</summary>
    public static void SetSize(this Image? image_, float size_) => image_?.RectTransform.SetSizeWithCurrentAnchors(size_);

    public static void SetSizeWithCurrentAnchors(this RectTransform transform_, float size_) =>
        transform_.SetSizeWithCurrentAnchors(new Vector2(size_));

    public static void SetSizeWithCurrentAnchors(this RectTransform transform_, Vector2 size_)
    {
        transform_.SetSize(Axis.Horizontal, size_.X);
        transform_.SetSize(Axis.Vertical, size_.Y);
    }

    /// <summary>The first object of that name below, each child with everything under it before the next one.</summary>
    /// <param name="includeInactive_">Inactive objects are found in any case.</param>
    public static SceneObject? Find(this Transform transform_, string name_, bool includeInactive_ = true)
    {
        foreach (Transform child in transform_.Children)
        {
            if (child.Name == name_) return child.SceneObject;
            if (child.Find(name_, includeInactive_) is { } found) return found;
        }

        return null;
    }

    public static Transform? GetHighestParentInHierarchy(this Transform? transform_) =>
        transform_ is { IsAlive: true } ? transform_.Root : transform_;

    public static SceneObject? GetHighestParentInHierarchy(this SceneObject? gameObject_) =>
        gameObject_ is { IsAlive: true } ? gameObject_.Transform.Root.SceneObject : gameObject_;

    /// <summary>
    /// Where a view would have to be scrolled to so that the target lies at its place. Along an axis in which nothing can be scrolled it is
    /// where the view stands.
    /// </summary>
    public static Vector2 GetTargetNormalizedPosition(this ScrollView scrollRect_, RectTransform target_)
    {
        RectTransform view = scrollRect_.RectTransform;
        Vector2 position = scrollRect_.NormalizedPosition;
        if (scrollRect_.Content is not { } content) return position;
        Vector3 way = target_.Position - view.Position;
        Vector3 hidden = SizeOf(content) - SizeOf(view);
        return new Vector2(Move(position.X, way.X, hidden.X), Move(position.Y, way.Y, hidden.Y));

        static Vector3 SizeOf(RectTransform rectangle) => new Vector3(rectangle.Size, 0) * rectangle.WorldScale;

        static float Move(float from, float way, float hidden) => hidden > 0 ? Math.Clamp(from + way / hidden, 0, 1) : from;
    }

    /// <summary>The presets that put a popup beside a control, on the side where the middle of the screen is.</summary>
    /// <param name="inversePivot_">Whether the popup lies on the other side of that corner.</param>
    /// <param name="camera_">By default the one that sees the user interface.</param>
    public static AnchorPivotPair GetAnchorPivot(this Transform control_, bool inversePivot_ = false, Camera? camera_ = null)
    {
        camera_ ??= UIManager.Instance!.UICamera;
        // Without a camera the interface lies over the screen, pixel by pixel.
        bool isSeen = camera_ is { IsAlive: true };
        Vector3 at = isSeen ? camera_!.WorldToScreen(control_.Position) : control_.Position;
        Vector2 middle = isSeen ? camera_!.PixelRect.Centre : new Vector2(Screen.Width / 2, Screen.Height / 2);
        return (at.Y > middle.Y, at.X > middle.X) switch
        {
            (false, false) => Pair(AnchorPresets.TopRight, PivotPresets.TopRight, PivotPresets.BottomLeft),
            (true, false) => Pair(AnchorPresets.BottomRight, PivotPresets.BottomRight, PivotPresets.TopLeft),
            (false, true) => Pair(AnchorPresets.TopLeft, PivotPresets.TopLeft, PivotPresets.BottomRight),
            (true, true) => Pair(AnchorPresets.BottomLeft, PivotPresets.BottomLeft, PivotPresets.TopRight),
        };

        AnchorPivotPair Pair(AnchorPresets anchor, PivotPresets pivot, PivotPresets inverse) =>
            new(anchor, inversePivot_ ? inverse : pivot);
    }

    public static void Shuffle<T>(this IList<T> list_)
    {
        for (int n = list_.Count; n > 1; n--)
        {
            int k = System.Random.Shared.Next(n);
            (list_[k], list_[n - 1]) = (list_[n - 1], list_[k]);
        }
    }
}
