using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Player;

namespace CV.Hub.Core.Managers.PlayerLevel;

/// <summary>Turns completed episodes into experience, and experience into the player's level.</summary>
public class PlayerLevelManager : Manager<PlayerLevelManager>
{
    private readonly PlayerLevelTable _playerLevelTable = new();
    private bool _isTableLoaded;
    private Player.Player? _player;

    public PlayerLevelManager() => ManagerType = ManagerTypes.PlayerLevel;

    public long Experience { get; private set; }

    public int Level { get; private set; }

    /// <summary>By episode: the player's own record.</summary>
    public Dictionary<string, int> CompletedChapterAmount { get; private set; } = [];

    public override void Initialize(Action<bool>? onInitialized)
    {
        base.Initialize(onInitialized);
        _playerLevelTable.Initialize(isFilled =>
        {
            _isTableLoaded = true;
            Initialized = isFilled;
            if (_player is not null) TakePlayer(_player);
            onInitialized?.Invoke(isFilled);
        });
    }

    public override void OnEvent(IEventScope?[] scopes, Event happened)
    {
        switch (happened)
        {
            // The sign-in waits for the level, and that for the table.
            case PlayerLoadedEvent loaded:
                _player = loaded.Player;
                if (_isTableLoaded) TakePlayer(_player);
                break;
            case HubFlowStateEnterEvent { FlowState: CompletedEpisodeFlowState { EpisodeEntry: { } episode } }:
                ManagerLog($"Completed episode identifier: {episode.Identifier}");
                DeduceCompletedChapterExperienceAmount(episode.Identifier);
                break;
        }
    }

    public PlayerLevel? GetCurrentLevel() => _playerLevelTable.FindPlayerLevelByLevel(Level);

    public PlayerLevel? GetNextLevel() => _playerLevelTable.FindPlayerLevelByLevel(Level + 1);

    public PlayerLevel? GetPreviousLevel() => _playerLevelTable.FindPlayerLevelByLevel(Level - 1);

    public int FindHighestTitleLevel() => _playerLevelTable.FindHighestTitleLevel(Level);

    public int FindHighestBadgeLevel() => _playerLevelTable.FindHighestBadgeLevel(Level);

    public int EpisodeCompleteCount(string? identifier) => CompletedChapterAmount.GetOrDefault(identifier);

    /// <summary>For trying levels out.</summary>
    public void DebugUpdateLevel(int levelDelta)
    {
        int target = Level + levelDelta;
        if (target < 1)
        {
            ManagerLog("Can't go less than level 1!");
            return;
        }
        ManagerLog($"Off to find level: {target}");
        if (_playerLevelTable.FindPlayerLevelByLevel(target) is not { } row)
        {
            ManagerLog($"There is no level {target}.");
            return;
        }
        (Level, Experience) = (row.Level, row.Experience);
        Publish(new PlayerLevelUpEvent(Experience, Level));
        ManagerLog($"UpdateLevel: levelToFind: {row}");
    }

    private void TakePlayer(Player.Player player)
    {
        (Experience, Level, CompletedChapterAmount) = (player.Experience, player.Level, player.CompletedChapterAmount ??= []);
        ReconcileLevel();
        Publish(new PlayerLevelInfoLoadedEvent());
    }

    /// <summary>Brings level and experience in line: the one that is ahead counts.</summary>
    private void ReconcileLevel()
    {
        if (_playerLevelTable.FindPlayerLevelByExperience(Experience) is not { } byExperience
            || _playerLevelTable.FindPlayerLevelByLevel(Level) is not { } byLevel)
        {
            ManagerLog("Nothing to reconcile for new players with no experience or level.");
            return;
        }
        if (byExperience.Experience < byLevel.Experience) Experience = byLevel.Experience;
        else if (byLevel.Level < byExperience.Level) Level = byExperience.Level;
        else return;
        Publish(new PlayerLevelReconcileEvent(Experience, Level));
    }

    private void DeduceCompletedChapterExperienceAmount(string chapter)
    {
        int count = CompletedChapterAmount[chapter] = EpisodeCompleteCount(chapter) + 1;
        ManagerLog($"Completed chapter {chapter} {count} times.");
        if (_playerLevelTable.FindChapterExperience(count) is not { } gain) return;
        Experience += gain;
        ManagerLog($"Gained {gain} experience");
        if (_playerLevelTable.FindPlayerLevelByExperience(Experience) is { } row && row.Level > Level)
        {
            Level = row.Level;
            Publish(new PlayerLevelUpEvent(Experience, Level));
        }
        else Publish(new PlayerLevelExperienceAddedEvent(Experience));
    }
}

public class PlayerLevelExperienceAddedEvent(long experience) : NamedEvent("playerLevelExperienceAddedEvent")
{
    public long Experience { get; } = experience;
}

public class PlayerLevelUpEvent(long experience, int level) : NamedEvent("playerLevelUpEvent")
{
    public long Experience { get; } = experience;

    public int Level { get; } = level;
}

/// <summary>Level and experience of the record didn't fit each other.</summary>
public class PlayerLevelReconcileEvent(long experience, int level) : NamedEvent("playerLevelReconcileEvent")
{
    public long Experience { get; } = experience;

    public int Level { get; } = level;
}

/// <summary>Follows each <see cref="PlayerLoadedEvent"/>: the player's level is known, as far as it can be.</summary>
public class PlayerLevelInfoLoadedEvent() : NamedEvent("playerLevelInfoLoadedEvent");
