using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>A sound that is played, or a choice between others.</summary>
[Authored]
public sealed class BankSound
{
    public SoundClip? Clip;

    /// <summary>In place of a clip.</summary>
    public SoundTone? Tone;

    public bool Loop;

    public float Gain = 1;

    public float Speed = 1;

    public string Bus = "";

    /// <summary>The higher ones are heard where too many sounds play.</summary>
    public int Priority;

    /// <summary>How far from a listener it fades to nothing; 0 for a sound that is everywhere.</summary>
    public float Reach;

    public SoundDrive[] Drives = [];

    /// <summary>One of these sounds, never the same twice in a row.</summary>
    public string[] Random = [];

    /// <summary>A switch or state that chooses the sound.</summary>
    public string By = "";

    /// <summary>Sounds by the value of the switch or state.</summary>
    public Dictionary<string, string> Choices = [];

    /// <summary>Goes on as long as the object lives, and changes the sound with the switch or state.</summary>
    public bool Follows;

    /// <summary>How long such a change takes, in seconds.</summary>
    public float Fade = 1;

    /// <summary>Which of the random ones was played last.</summary>
    internal int LastRandom { get; set; } = -1;

    /// <summary>The clip to be heard; null for a choice, and where a file is missing.</summary>
    internal SoundClip? Heard => Clip ?? Tone?.Clip;
}
