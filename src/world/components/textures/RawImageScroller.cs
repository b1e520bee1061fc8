using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Lets the texture of the raw image on its object run through the image. Offered to stories.</summary>
[Requires(typeof(RawImage))]
public class RawImageScroller : ScriptBehaviour
{
    /// <summary>In textures a second.</summary>
    public Vector2 uvAnimationRate;

    private RawImage? _image;

    protected override void WhenStarted() => _image = SceneObject.Get<RawImage>();

    protected override void AfterFrame()
    {
        if (_image is not { IsAlive: true, Enabled: true } image) return;
        Rect shown = image.UVRect;
        Vector2 way = uvAnimationRate * Time.Delta;
        image.UVRect = new Rect(shown.X + way.X, shown.Y + way.Y, shown.Width, shown.Height);
    }
}

/// <summary>The name that some scenes know it by.</summary>
public class CVRawImageScroller : RawImageScroller;
