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
