namespace Stage.Sound;

/// <summary>Sounds whose loudness is changed together.</summary>
[Authored]
public sealed class SoundBus
{
    public float Gain = 1;

    public SoundDrive[] Drives = [];

    /// <summary>The bus that this one is a part of.</summary>
    public string Into = "";
}
