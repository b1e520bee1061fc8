using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>Settings for the sounds of all banks.</summary>
[Authored]
public sealed class SoundProject
{
    public const int MostVoices = 32;

    /// <summary>How many sounds are heard at the same time.</summary>
    public int Voices = MostVoices;

    public Dictionary<string, SoundBus> Buses = [];

    /// <summary>Their values at the start.</summary>
    public Dictionary<string, float> Parameters = [];

    /// <summary>Each object has its own value of them; this is the one at the start.</summary>
    public Dictionary<string, string> Switches = [];

    /// <summary>One value for all objects.</summary>
    public Dictionary<string, string> States = [];
}

/// <summary>Sounds whose loudness is changed together.</summary>
[Authored]
public sealed class SoundBus
{
    public float Gain = 1;

    public SoundDrive[] Drives = [];

    /// <summary>The bus that this one is a part of.</summary>
    public string Into = "";
}
