using CV.Praxel;
using Stage;
using Stage.UI;

namespace Gallery;

/// <summary>Shows a model as a still picture, and as one that is drawn in each frame.</summary>
internal sealed class ThumbnailShow : ScriptBehaviour
{
    private const int Size = 256;

    [Authored] private string _model = "";
    [Authored] private RawImage? _still = null, _live = null;

    private Thumbnail? _turning;

    protected override void WhenStarted()
    {
        Show(_still!, isStatic: true);
        _turning = Show(_live!, isStatic: false);
    }

    protected override void EachFrame() => Turn(_turning?.Instantiated);

    private static void Turn(SceneObject? model)
    {
        if (model is not null) model.Transform.LocalRotation *= Rotation.FromEuler(new(0, 40 * Time.Delta, 0));
    }

    private Thumbnail? Show(RawImage image, bool isStatic)
    {
        Thumbnail? thumbnail = null;
        return thumbnail = ThumbnailCamera.AddThumbnail(_model, Size, Size, isStatic, onRendered: () => image.Texture = thumbnail!.Texture);
    }
}
