using System.Numerics;
using Stage;
using Stage.Device;

namespace Gallery;

/// <summary>Stands elsewhere in the scene, and in another size, where the window is higher than wide.</summary>
internal sealed class Upright : ScriptBehaviour
{
    [Authored] private Vector3 _position = default;

    [Authored] private Vector3 _scale = Vector3.One;

    private (Vector3 Position, Vector3 Scale) _wide;

    protected override void WhenWoken() => _wide = (Transform.LocalPosition, Transform.LocalScale);

    protected override void EachFrame() =>
        (Transform.LocalPosition, Transform.LocalScale) = Screen.Height > Screen.Width ? (_position, _scale) : _wide;
}
