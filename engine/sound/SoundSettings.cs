namespace Stage.Sound;

/// <summary>How the sound engine starts.</summary>
[Authored]
public sealed class SoundSettings
{
    /// <summary>Which language is spoken, by the name that banks give it.</summary>
    public string Language = "English";
}
