using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Gives the camera of its object the upper part of a tall window. A story's stage switches it on for as long as it stands, and reads
/// "is_tall" to choose its view.
/// </summary>
[Requires(typeof(Camera))]
public class TallStage : InspectableBehaviour
{
    private static readonly ScriptMembers<TallStage> _members = new ScriptMembers<TallStage>().Value("is_tall", _ => TallWindow.IsOpen());

    /// <summary>The colour below the stage, from its first picture on.</summary>
    [Authored]
    internal Colour ground = Colour.Black;

    private Camera? _ground;

    protected override ScriptMembers Members => _members;

    protected override void WhenEnabled() => ScreenUtility.RegisterScreenEvents(Adjust);

    protected override void WhenDisabled()
    {
        ScreenUtility.UnScreenEvents(Adjust);
        Fill(isTall: false);
    }

    private void Adjust() => Fill(TallWindow.IsOpen());

    private void Fill(bool isTall)
    {
        if (SceneObject.Get<Camera>() is not { } camera) return;
        camera.Viewport = isTall ? new Rect(0, 1 - TallWindow.StageHeight, 1, TallWindow.StageHeight) : new Rect(0, 0, 1, 1);
        if (isTall) _ground ??= new SceneObject("ground") { Transform = { Parent = Transform } }.Add<Camera>();
        if (_ground is null) return;
        // This camera sees nothing, and only clears the window.
        (_ground.Depth, _ground.Far, _ground.Clear, _ground.Background) = (camera.Depth - 1, 0, CameraClear.Colour, ground);
        _ground.Enabled = isTall;
    }
}
