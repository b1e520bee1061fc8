/*
 * Passes each call to the achievements API of SdkHolder.Sdk, fetched anew every time, so the
 * implementation is chosen there. Outcomes come back as a status in the result records, with the
 * data optional beside it.
 */
using System.Collections.Generic;
using System.Threading.Tasks;

namespace Ormelle;

/// <summary>The player's achievements on the publisher's platform.</summary>
public static class Achievements
{
    /// <summary>
    /// The task is handed on as it is, so the implementation decides on which thread it completes.
    /// </summary>
    public static Task<UnlockAchievementResult> UnlockAchievement(string achievementName) =>
        SdkHolder.Sdk.GetAchievementsApi().UnlockAchievement(achievementName);

    public static Task<AchievementsResult> GetAchievements() => SdkHolder.Sdk.GetAchievementsApi().GetAchievements();

    /// <summary>Opens the platform's own page.</summary>
    public static void ShowAchievementsPanel() => SdkHolder.Sdk.GetAchievementsApi().ShowAchievementsPanel();
}

/// <summary>
/// Don't cast to or from LeaderboardStatus: many numbers agree, but 2000 is an unknown achievement
/// here and a missing entry there.
/// </summary>
public enum AchievementStatus
{
    Ok = 0,
    ErrorUnknown = 1000,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004,
    ErrorUserProfileNotSelected = 1005,
    ErrorInterruptedByProfileSwitch = 1006,
    ErrorInternal = 1009,
    ErrorTimedOut = 1011,
    ErrorUnavailable = 1012,
    ErrorUnknownAchievement = 2000,
    ErrorArchivedAchievement = 2001,
}

public sealed record Achievement(string? name, bool isLocked);

/// <param name="achievements">Null after a failure.</param>
public sealed record AchievementsResult(AchievementStatus status, List<Achievement>? achievements = null);

/// <param name="achievement">Can come with a failure, too.</param>
public sealed record UnlockAchievementResult(AchievementStatus status, Achievement? achievement = null);
