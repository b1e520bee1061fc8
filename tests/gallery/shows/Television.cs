using Stage;
using Stage.Drawing;

namespace Gallery;

/// <summary>Shows on its object what a camera elsewhere sees.</summary>
internal sealed class Television : ScriptBehaviour
{
    [Authored] private Camera? _camera = null;

    private RenderTarget? _picture;

    protected override void WhenStarted()
    {
        _camera!.Target = _picture = new RenderTarget(320, 240, depth: 24) { Name = "Television" };
        SceneObject.Get<Renderer>()!.Material!.MainTexture = _picture;
    }

    protected override void WhenDestroyed() => _picture?.DestroyNow();
}
