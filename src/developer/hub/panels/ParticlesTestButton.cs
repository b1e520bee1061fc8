using System.Numerics;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage.Device;

namespace CV.Hub.UI;

public class ParticlesTestButton : DebugButtonTool
{
    protected override void Run()
    {
        HubDebug.LogWarning("TESTING PARTICLES");
        TapFXManager.Instance.PlayTapClickFX(TapFXManager.TapQuality.Default, new Vector2(Screen.Width / 2, Screen.Height / 2));
    }
}
