using System;
using Stage;
using Stage.Animation;
using Stage.Drawing;

namespace Gallery;

/// <summary>
/// Keeps both sides of a scene in view: where the window is too narrow for them, the camera on its object sees more above and below, too.
/// </summary>
internal sealed class WholeView : ScriptBehaviour
{
    /// <summary>How wide the view has to be at least, by the height that the camera was set up for.</summary>
    [Authored] private float _width = 16f / 9;

    private Camera? _camera;
    private VirtualCamera? _view;
    private float _height;

    protected override void WhenStarted()
    {
        (_camera, _view) = (SceneObject.Get<Camera>(), SceneObject.Get<VirtualCamera>());
        _height = _camera is { IsOrthographic: true } ? _camera.OrthographicSize : HeightOf(_view?.FieldOfView ?? _camera!.FieldOfView);
    }

    protected override void EachFrame()
    {
        float height = _height * Math.Max(1, _width / (_camera ?? Camera.Main!).Aspect);
        if (_view is not null) _view.FieldOfView = AngleOf(height);
        else if (_camera!.IsOrthographic) _camera.OrthographicSize = height;
        else _camera.FieldOfView = AngleOf(height);
    }

    private static float HeightOf(float angle) => MathF.Tan(angle * (MathF.PI / 360));

    private static float AngleOf(float height) => MathF.Atan(height) * (360 / MathF.PI);
}
