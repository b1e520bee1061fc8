using System;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Crops a picture so that it fills its rectangle undistorted.</summary>
public class TextureUVScaler : ScriptBehaviour
{
    public static void FillRect(RawImage? image_) => FillRect(image_, image_?.Transform as RectTransform);

    public static void FillRect(RawImage? image_, RectTransform? rect_)
    {
        if (rect_ is { IsAlive: true } && !NearZero(rect_.Rect.Height)) FillAspectRatio(image_, rect_.Rect.Width / rect_.Rect.Height);
    }

    /// <param name="aspect_">Width by height.</param>
    public static void FillAspectRatio(RawImage? image_, float aspect_)
    {
        if (image_ is not { IsAlive: true, Texture: { IsAlive: true } texture } || NearZero(aspect_)) return;
        float own = texture.Width / (float)texture.Height;
        image_.UVRect = NearZero(own - aspect_) ? new Rect(0, 0, 1, 1)
            : own > aspect_ ? new Rect((1 - aspect_ / own) / 2, 0, aspect_ / own, 1)
            : new Rect(0, (1 - own / aspect_) / 2, 1, own / aspect_);
    }

    public static bool NearZero(float value_) => MathF.Abs(value_) < 1e-10f;

    public void FillRect() => FillRect(SceneObject.Get<RawImage>(), Transform as RectTransform);
}

/// <summary>The texture and colour of a picture that has nothing else to show.</summary>
public class TextureDefault : ScriptBehaviour
{
    [Authored]
    public Texture? Texture;

    public Colour Color = Colour.White;
}

public static class TextureDefaultExtensions
{
    /// <summary>Without a default the picture isn't seen.</summary>
    public static void SetToDefault(this RawImage? image_, TextureDefault? default_ = null)
    {
        if (image_ is { IsAlive: true }) (image_.Texture, image_.Colour) = (default_?.Texture, default_?.Color ?? default);
    }
}
