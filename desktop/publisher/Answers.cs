using System.Collections.Generic;

namespace Lyrra.Desktop.Publisher;

// The bridge reads these by the names of the Java side: a new name breaks it without an error of the compiler.

public sealed record CrashReporterConfig(string ProjectId, string Guid)
{
    public string getProjectId() => ProjectId;

    public string getGuid() => Guid;
}

/// <param name="Handle">The player's name.</param>
public sealed record Player(string PlayerId, string Handle)
{
    public string getPlayerId() => PlayerId;

    public string getHandle() => Handle;
}

/// <param name="status">0 is Ok, 1 not found, 2 not available.</param>
public sealed record Identity(int status, string playerId, string? handle = null);

public sealed record IdentitiesAnswer(int status, string? description = null, List<Identity>? playerIdentities = null);

/// <param name="data">In Base64.</param>
/// <param name="serverTimestamp">When the cloud got it.</param>
public sealed record SlotSide(string? data, string? serverTimestamp);

/// <param name="local">The device's copy, in a conflict.</param>
/// <param name="remote">The cloud's copy, which is also what a good read gives.</param>
public sealed record SlotAnswer(int status, string? description = null, SlotSide? local = null, SlotSide? remote = null);

/// <param name="startCursor">Never null on a page, or the bridge drops it.</param>
public sealed record BoardAnswer(
    int status, string? startCursor = null, string? endCursor = null, bool hasMoreBeforeStart = false, bool hasMoreAfterEnd = false,
    List<BoardEntry>? entries = null);

/// <summary>An entry of a board, alone or on a page.</summary>
public sealed record BoardEntry(int status, int position = 0, int rank = 0, long score = 0, string? playerId = null, string? handle = null);

public sealed record BoardInfo(int status, int count = 0, string? name = null);

public sealed record AchievementEntry(string name, bool isLocked);

public sealed record AchievementsAnswer(int status, List<AchievementEntry>? achievements = null);

public sealed record UnlockAnswer(int status, AchievementEntry? achievement = null);

public sealed record StatAnswer(int status, string? statName, long submittedStatValue = 0, long aggregatedStatValue = 0);
