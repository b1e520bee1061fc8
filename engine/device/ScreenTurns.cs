using System;

namespace Stage.Device;

[Flags]
public enum ScreenTurns
{
    None = 0,
    Portrait = 1 << ScreenOrientation.Portrait,
    PortraitUpsideDown = 1 << ScreenOrientation.PortraitUpsideDown,
    LandscapeLeft = 1 << ScreenOrientation.LandscapeLeft,
    LandscapeRight = 1 << ScreenOrientation.LandscapeRight,
    Portraits = Portrait | PortraitUpsideDown,
    Landscapes = LandscapeLeft | LandscapeRight,
    All = Portraits | Landscapes,
}
