using System;
using System.Collections.Generic;
using System.Text;
using CV.Core;
using CV.Hub.Core.SaveState;

namespace CVOrmelle.SDKInt._AppsFlyer.IO;

/// <summary>
/// The facts about a player that attribution was told already. Series go by the first part of their episodes' catalog names.
/// </summary>
public class CVAppsFlyerValueObject : SavedRecord<CVAppsFlyerValueObject>
{
    public bool IsFirstChapterCompleted;
    public bool IsFirstChapterStarted;
    public bool IsFirstLoginLogged;
    public bool IsFirstSeriesCompleted;
    /// <summary>Ten minutes of reading each.</summary>
    public int DecaMinutes;
    /// <summary>The last day of use that counts for a streak; UTC.</summary>
    public DateTime LastDate;
    public CVAppsFlyerConsecutiveDaysPlayed ConsecutiveDaysPlayed;
    /// <summary>The highest episode that was completed since the series began.</summary>
    public Dictionary<string, short> ChaptersCompletedBySeries = [];
    /// <summary>How often a series had been completed when it was last begun anew.</summary>
    public Dictionary<string, int> SeriesCompletes = [];

    public static readonly StoredMembers<CVAppsFlyerValueObject> Stored = new()
    {
        { "ChaptersCompletedBySeries", state => ref state.ChaptersCompletedBySeries },
        { "ConsecutiveDaysPlayed", state => ref state.ConsecutiveDaysPlayed },
        { "DecaMinutes", state => ref state.DecaMinutes },
        { "IsFirstChapterCompleted", state => ref state.IsFirstChapterCompleted },
        { "IsFirstChapterStarted", state => ref state.IsFirstChapterStarted },
        { "IsFirstLoginLogged", state => ref state.IsFirstLoginLogged },
        { "IsFirstSeriesCompleted", state => ref state.IsFirstSeriesCompleted },
        { "LastDate", state => ref state.LastDate },
        { "SeriesCompletes", state => ref state.SeriesCompletes },
    };

    protected override StoredMembers Members => Stored;

    public override string ToString()
    {
        var text = new StringBuilder("\n");
        Add(nameof(IsFirstChapterCompleted), IsFirstChapterCompleted);
        Add(nameof(IsFirstChapterStarted), IsFirstChapterStarted);
        Add(nameof(IsFirstLoginLogged), IsFirstLoginLogged);
        Add(nameof(IsFirstSeriesCompleted), IsFirstSeriesCompleted);
        Add(nameof(DecaMinutes), DecaMinutes);
        Add(nameof(LastDate), LastDate);
        Add(nameof(ConsecutiveDaysPlayed), ConsecutiveDaysPlayed);
        Add("ChaptersCompleted", "");
        foreach ((string series, short chapter) in ChaptersCompletedBySeries) text.Append($"\t\t{series}: {chapter}\n");
        Add("SeriesCompletes", "");
        foreach ((string series, int completes) in SeriesCompletes) text.Append($"\t\t{series}: {completes}\n");
        return text.ToString();

        void Add(string name, object value) => text.Append($"\tCVAppsFlyerValueObject -> {name}: {value}\n");
    }
}

/// <summary>A bit for each day of a streak.</summary>
[Flags]
public enum CVAppsFlyerConsecutiveDaysPlayed : short
{
    None = 0,
    D1_PLAYED = 1,
    D2_PLAYED = 2,
    D3_REGULAR = 4,
    D4_REGULAR = 8,
    D5_REGULAR = 16,
    D6_REGULAR = 32,
    D7_REGULAR = 64,
}
