using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Turns as long as it burns.</summary>
internal sealed class DemoFlame : ScriptBehaviour
{
    [Authored] private float _turns = 0;

    protected override void EachFrame() => Transform.LocalRotation = Rotation.FromEuler(0, _turns * Time.Now, 0);
}
