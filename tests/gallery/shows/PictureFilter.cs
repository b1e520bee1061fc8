using Stage;
using Stage.Drawing;

namespace Gallery;

/// <summary>Shows the picture of its camera through a material.</summary>
internal sealed class PictureFilter : Behaviour, IImageHook
{
    [Authored] private Material? _material = null;

    public void WhenPictureDrawn(RenderTarget source, RenderTarget destination) => destination.Copy(source, _material);
}
