using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>Sounds and the events that play them, as one file.</summary>
public sealed class SoundBank : DataAsset
{
    /// <summary>The key for data of all languages.</summary>
    public const string AnyLanguage = "SFX";

    public Dictionary<string, BankData> Languages = [];

    /// <summary>The bank's data while a language is spoken; null where there is nothing for it.</summary>
    public BankData? For(string language) => Languages.GetValueOrDefault(AnyLanguage) ?? Languages.GetValueOrDefault(language);
}

/// <summary>The content of a bank for one language.</summary>
[Authored]
public sealed class BankData
{
    /// <summary>Tells banks apart, also between catalogs.</summary>
    public string Id = "";

    public Dictionary<string, BankSound> Sounds = [];

    /// <summary>The actions, step by step, for each event that is posted.</summary>
    public Dictionary<string, SoundAction[]> Events = [];

    /// <summary>Only the init bank has one: it counts for all banks.</summary>
    public SoundProject? Project;
}
