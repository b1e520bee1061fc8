using Stage;
using Stage.Device;
using Stage.Drawing;

namespace Gallery;

/// <summary>Gives its camera another part of the screen where that is higher than wide.</summary>
internal sealed class Half : ScriptBehaviour
{
    [Authored] private Rect _wide = new(0, 0, 1, 1);

    [Authored] private Rect _high = new(0, 0, 1, 1);

    protected override void EachFrame() => SceneObject.Get<Camera>()!.Viewport = Screen.Height > Screen.Width ? _high : _wide;
}
