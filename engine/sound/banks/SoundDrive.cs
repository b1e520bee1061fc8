namespace Stage.Sound;

public enum SoundDriveKind
{
    Gain,
    /// <summary>The speed, and with it the pitch.</summary>
    Speed,
}

/// <summary>Lets a parameter change a sound or a bus.</summary>
[Authored]
public sealed class SoundDrive
{
    public string Parameter = "";

    public SoundDriveKind Drives;

    /// <summary>The factor for each value of the parameter; without a curve it is the value itself.</summary>
    public Curve? Curve;
}
