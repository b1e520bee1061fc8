using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>Sounds and the events that play them, as one file.</summary>
public sealed class SoundBank : DataAsset
{
    /// <summary>What belongs to no language.</summary>
    public const string AnyLanguage = "SFX";

    public Dictionary<string, BankData> Languages = [];

    /// <summary>What counts while a language is spoken; null where there is nothing for it.</summary>
    public BankData? For(string language) => Languages.GetValueOrDefault(AnyLanguage) ?? Languages.GetValueOrDefault(language);
}
