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

    /// <summary>The parameters' values at the start.</summary>
    public Dictionary<string, float> Parameters = [];

    /// <summary>The switches' values at the start. Each object has its own value of a switch.</summary>
    public Dictionary<string, string> Switches = [];

    /// <summary>The states' values at the start. A state has one value for all objects.</summary>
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
