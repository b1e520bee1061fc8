using System;

namespace Stage.Device;

/// <summary>Which side of the device is up. The numbers are known outside.</summary>
public enum ScreenOrientation
{
    Unknown = 0,
    Portrait = 1,
    PortraitUpsideDown = 2,
    LandscapeLeft = 3,
    LandscapeRight = 4,
    /// <summary>Any of the allowed turns.</summary>
    Automatic = 5,
}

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
