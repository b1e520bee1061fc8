using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>What a bank holds for one language.</summary>
[Authored]
public sealed class BankData
{
    /// <summary>Tells banks apart, also between catalogs.</summary>
    public string Id = "";

    public Dictionary<string, BankSound> Sounds = [];

    /// <summary>What happens, step by step, when an event is posted.</summary>
    public Dictionary<string, SoundAction[]> Events = [];

    /// <summary>Only the init bank has one: it counts for all banks.</summary>
    public SoundProject? Project;
}
