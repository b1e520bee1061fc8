using System.Threading.Tasks;

namespace Ormelle;

/// <summary>Figures about the player, which the platform adds up.</summary>
public sealed class Stats
{
    public enum StatsStatus
    {
        Ok = 0,
        ErrorUnknown = 1000,
        ErrorStatValueNotFound = 1001,
        ErrorNetwork = 1003,
        ErrorPlatformNotInitialized = 1004,
        ErrorUserProfileNotSelected = 1005,
        ErrorInterruptedByProfileSwitch = 1006,
        ErrorInternal = 1009,
        ErrorTimedOut = 1011,
        ErrorUnavailable = 1012,
        ErrorUnknownStat = 2000,
        ErrorArchivedStat = 2001,
    }

    /// <summary>Sends a value without an answer: nothing tells whether the platform takes it.</summary>
    public static void SubmitStat(StatItem stat) => SdkHolder.Sdk.GetStatsApi().SubmitStat(stat);

    public static Task<SubmitStatResult> SubmitStatNow(StatItem stat) => SdkHolder.Sdk.GetStatsApi().SubmitStatNow(stat);

    public static Task<AggregatedStatResult> GetAggregatedStat(string statName) => SdkHolder.Sdk.GetStatsApi().GetAggregatedStat(statName);

    public sealed record StatItem(string? name, long value);

    /// <param name="value">What the platform made of all submitted values.</param>
    public sealed record AggregatedStat(string? name, long value);

    public sealed record SubmitStatResult(StatsStatus status, StatItem? submittedStat = null, AggregatedStat? aggregatedStat = null);

    public sealed record AggregatedStatResult(StatsStatus status, AggregatedStat? aggregatedStat = null);
}
