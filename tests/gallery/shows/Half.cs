using Stage;
using Stage.Device;
using Stage.Drawing;

namespace Gallery;

/// <summary>Gives its camera, or its rectangle on a canvas, another part of the screen where that is higher than wide.</summary>
internal sealed class Half : ScriptBehaviour
{
    [Authored] private Rect _wide = new(0, 0, 1, 1);

    [Authored] private Rect _high = new(0, 0, 1, 1);

    protected override void EachFrame()
    {
        Rect part = Screen.Height > Screen.Width ? _high : _wide;
        if (SceneObject.Get<Camera>() is { } camera) camera.Viewport = part;
        else if (Transform is RectTransform rect) (rect.AnchorMin, rect.AnchorMax) = (part.Min, part.Max);
    }
}
