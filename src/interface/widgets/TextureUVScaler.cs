using System;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Crops a picture so that it fills its rectangle undistorted.</summary>
public class TextureUVScaler : ScriptBehaviour
{
    public static void FillRect(RawImage? image) => FillRect(image, image?.Transform as RectTransform);

    public static void FillRect(RawImage? image, RectTransform? rect)
    {
        if (rect is { IsAlive: true } && !NearZero(rect.Rect.Height)) FillAspectRatio(image, rect.Rect.Width / rect.Rect.Height);
    }

    /// <param name="aspect">Width by height.</param>
    public static void FillAspectRatio(RawImage? image, float aspect)
    {
        if (image is not { IsAlive: true, Texture: { IsAlive: true } texture } || NearZero(aspect)) return;
        float own = texture.Width / (float)texture.Height;
        image.UVRect = NearZero(own - aspect) ? new Rect(0, 0, 1, 1)
            : own > aspect ? new Rect((1 - aspect / own) / 2, 0, aspect / own, 1)
            : new Rect(0, (1 - own / aspect) / 2, 1, own / aspect);
    }

    public static bool NearZero(float value) => MathF.Abs(value) < 1e-10f;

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
    public static void SetToDefault(this RawImage? image, TextureDefault? fallback = null)
    {
        if (image is { IsAlive: true }) (image.Texture, image.Colour) = (fallback?.Texture, fallback?.Color ?? default);
    }
}
