using System.Collections.Generic;
using Stage;

namespace CV.Engine;

/// <summary>The sounds of one kind of figure, by what they are for.</summary>
public class AudioEventLibrary : DataAsset
{
    /// <summary>The names of the sounds that every kind of figure has.</summary>
    public static readonly string[] BaseEntryNames =
    [
        "combatant_death", "combatant_effort", "combatant_encounter_start", "combatant_impact_uncovered", "combatant_impact_covered_light",
        "combatant_pain", "combatant_taunt", "weapon_explode", "weapon_shoot_first", "weapon_shoot_third",
    ];

    public List<Entry>? BaseEntries = [];

    /// <summary>Where it was loaded from.</summary>
    [Authored(false)]
    public string? AssetName { get; set; }

    /// <summary>Null where the library has no such sound.</summary>
    public string? GetEventName(string? pseudoEventName) => GetEntry(pseudoEventName)?.WWiseEventName;

    public Entry? GetEntry(string? pseudoEventName) => BaseEntries?.Find(entry => entry.PseudoEventName == pseudoEventName);

    [Authored]
    public sealed class Entry
    {
        public string PseudoEventName = "";
        public string WWiseEventName = "";
    }
}
