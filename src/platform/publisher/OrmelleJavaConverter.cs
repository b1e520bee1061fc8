using System.Collections.Generic;
using Stage.Bridge;

namespace Ormelle;

/// <summary>Turns the platform's answers into results. A missing answer is an unknown error.</summary>
internal static class OrmelleJavaConverter
{
    /// <summary>Without a configuration its texts are empty.</summary>
    public static SdkApi.CrashReporterConfig ToCrashReporterConfig(JavaObject? configuration) =>
        new(configuration?.Call<string>("getProjectId") ?? "", configuration?.Call<string>("getGuid") ?? "");

    /// <summary>Of two identities with one id the later counts; one without an id is skipped.</summary>
    public static GetPlayerIdentitiesResult ToGetPlayerIdentitiesResult(JavaObject? answer)
    {
        if (answer is null) return new GetPlayerIdentitiesResult(RequestStatus.ErrorUnknown);
        var status = answer.Get<RequestStatus>("status");
        string? description = answer.Get<string>("description");
        OmLog.Log($"status={status}, description={description}");
        if (answer.Get<JavaObject>("playerIdentities") is not { } list) return new GetPlayerIdentitiesResult(status, description);
        var identities = new Dictionary<string, PlayerIdentityResult>();
        foreach (JavaObject item in Items(list))
        {
            var found = item.Get<PlayerIdentityStatus>("status");
            string? id = item.Get<string>("playerId"), handle = item.Get<string>("handle");
            OmLog.Log($"[{identities.Count}] status={found} ,playerId={id}, handle={handle}");
            if (string.IsNullOrEmpty(id)) continue;
            identities[id] = new PlayerIdentityResult(found, found == PlayerIdentityStatus.Ok ? new PlayerIdentity(id, handle) : null);
        }

        return new GetPlayerIdentitiesResult(status, description, identities);
    }

    public static Achievement? ToAchievementEntry(JavaObject? entry)
    {
        if (entry is null) return null;
        var achievement = new Achievement(entry.Get<string>("name"), entry.Get<bool>("isLocked"));
        OmLog.Log($"ToAchievementEntry name: {achievement.name}, isLocked: {achievement.isLocked}");
        return achievement;
    }

    public static AchievementsResult ToAchievementsResult(JavaObject? answer)
    {
        if (answer is null) return new AchievementsResult(AchievementStatus.ErrorUnknown);
        var status = answer.Get<AchievementStatus>("status");
        OmLog.Log($"ToAchievementsResult status: {status}");
        if (status != AchievementStatus.Ok) return new AchievementsResult(status);
        var achievements = new List<Achievement>();
        foreach (JavaObject item in Items(answer.Get<JavaObject>("achievements"))) achievements.Add(ToAchievementEntry(item)!);
        OmLog.Log($"ToAchievementsResult achievements: {string.Join(", ", achievements)}");
        return new AchievementsResult(status, achievements);
    }

    public static UnlockAchievementResult ToUnlockAchievementResult(JavaObject? answer) => answer is null
        ? new UnlockAchievementResult(AchievementStatus.ErrorUnknown)
        : new UnlockAchievementResult(answer.Get<AchievementStatus>("status"), ToAchievementEntry(answer.Get<JavaObject>("achievement")));

    /// <summary>A player whose handle is empty has none.</summary>
    public static LeaderboardEntry ToLeaderboardEntry(JavaObject? entry)
    {
        if (entry is null) return new LeaderboardEntry(0, 0, 0, null);
        string? id = entry.Get<string>("playerId"), handle = entry.Get<string>("handle");
        var result = new LeaderboardEntry(entry.Get<int>("position"), entry.Get<int>("rank"), entry.Get<long>("score"),
            new PlayerIdentity(id, string.IsNullOrEmpty(handle) ? null : handle));
        OmLog.Log($"rank= {result.rank},({result.position}), score:{result.score}, playerId={id}, handle={handle}");
        return result;
    }

    /// <summary>A page needs both cursors and a list.</summary>
    public static LeaderboardEntriesResult ToLeaderboardEntriesResult(JavaObject? answer)
    {
        if (answer is null) return new LeaderboardEntriesResult(LeaderboardStatus.ErrorUnknown);
        var status = answer.Get<LeaderboardStatus>("status");
        if (status != LeaderboardStatus.Ok) return new LeaderboardEntriesResult(status);
        OmLog.Log($"ToLeaderboardEntriesResult status: {status}");
        if ((answer.Get<string>("startCursor"), answer.Get<string>("endCursor"), answer.Get<JavaObject>("entries"))
            is not ({ } start, { } end, { } list)) return new LeaderboardEntriesResult(status);
        var entries = new List<LeaderboardEntry>();
        foreach (JavaObject item in Items(list)) entries.Add(ToLeaderboardEntry(item));
        return new LeaderboardEntriesResult(status,
            new LeaderboardEntryPage(start, end, answer.Get<bool>("hasMoreBeforeStart"), answer.Get<bool>("hasMoreAfterEnd"), entries));
    }

    public static LeaderboardEntryResult ToLeaderboardEntryResult(JavaObject? answer)
    {
        if (answer is null) return new LeaderboardEntryResult(LeaderboardStatus.ErrorUnknown);
        var status = answer.Get<LeaderboardStatus>("status");
        return new LeaderboardEntryResult(status, status == LeaderboardStatus.Ok ? ToLeaderboardEntry(answer) : null);
    }

    public static LeaderboardInfoResult ToLeaderboardInfoResult(JavaObject? answer)
    {
        if (answer is null) return new LeaderboardInfoResult(LeaderboardStatus.ErrorUnknown);
        var status = answer.Get<LeaderboardStatus>("status");
        if (status != LeaderboardStatus.Ok) return new LeaderboardInfoResult(status);
        int count = answer.Get<int>("count");
        string? name = answer.Get<string>("name");
        OmLog.Log($"count= {count}, name:{name}");
        return new LeaderboardInfoResult(status, name is null ? null : new LeaderboardInfo(count, name));
    }

    public static Stats.SubmitStatResult ToSubmitStatResult(JavaObject? answer)
    {
        if (answer is null) return new Stats.SubmitStatResult(Stats.StatsStatus.ErrorUnknown);
        var status = answer.Get<Stats.StatsStatus>("status");
        string? name = answer.Get<string>("statName");
        long submitted = answer.Get<long>("submittedStatValue"), aggregated = answer.Get<long>("aggregatedStatValue");
        OmLog.Log($" ToSubmitStatResult:  name:{name}, submittedValue:{submitted}, aggregatedValue:{aggregated}");
        return new Stats.SubmitStatResult(status, new Stats.StatItem(name, submitted),
            status == Stats.StatsStatus.Ok ? new Stats.AggregatedStat(name, aggregated) : null);
    }

    public static Stats.AggregatedStatResult ToAggregatedStatResult(JavaObject? answer)
    {
        if (answer is null) return new Stats.AggregatedStatResult(Stats.StatsStatus.ErrorUnknown);
        var status = answer.Get<Stats.StatsStatus>("status");
        string? name = answer.Get<string>("statName");
        long aggregated = answer.Get<long>("aggregatedStatValue");
        OmLog.Log($" ToAggregatedStatResult: status:{status}name:{name}, aggregatedValue:{aggregated}");
        return new Stats.AggregatedStatResult(status, status == Stats.StatsStatus.Ok ? new Stats.AggregatedStat(name, aggregated) : null);
    }

    /// <summary>The items of a Java list that aren't null.</summary>
    public static IEnumerable<JavaObject> Items(JavaObject? list)
    {
        for (int i = 0, count = list?.Call<int>("size") ?? 0; i < count; i++)
        {
            if (list!.Call<JavaObject>("get", i) is { } item) yield return item;
        }
    }
}
