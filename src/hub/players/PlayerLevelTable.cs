using System;
using System.Collections.Generic;
using CV.Engine;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.Core.Managers.PlayerLevel;

/// <summary>The experience that each level takes, and that a completed episode brings.</summary>
public class PlayerLevelTable
{
    private const string AssetPath = "hub/ui/Features/PlayerLevel/ScriptableObjects/PlayerLevel.asset";

    private readonly Dictionary<int, long> _chapterCompleteExperience = [];
    private List<PlayerLevel> _playerLevelList = [];

    /// <param name="onLoaded">Gets whether there are any levels.</param>
    public void Initialize(Action<bool> onLoaded) => AddressablesManager.LoadAssetAsync<PlayerLevelScriptableObject>(AssetPath, handle =>
    {
        if (handle.Result is { PlayerLevelList.Count: > 0 } asset)
        {
            _playerLevelList = asset.PlayerLevelList;
            foreach (ChapterCompleteExperience row in asset.ChapterCompleteExperienceList)
            {
                if (!_chapterCompleteExperience.TryAdd(row.ChapterCompleteAmount, row.Experience))
                    HubDebug.Log($"Chapter Complete Experience Dictionary already has a key for completion amount: {row.ChapterCompleteAmount}");
            }
        }
        onLoaded(_playerLevelList.Count > 0);
    });

    /// <param name="completions">How often the player has completed the episode by now.</param>
    public long? FindChapterExperience(int completions) => _chapterCompleteExperience.TryGetValue(completions, out long experience) ? experience : null;

    /// <summary>The last level that is reached with it.</summary>
    public PlayerLevel? FindPlayerLevelByExperience(long exp) => _playerLevelList.FindLast(row => row.Experience <= exp);

    public PlayerLevel? FindPlayerLevelByLevel(int level) => _playerLevelList.Find(row => row.Level == level);

    /// <summary>The last level up to this one that brings a title; 0 for none.</summary>
    public int FindHighestTitleLevel(int level) => FindHighest(level, static row => !string.IsNullOrEmpty(row.Title));

    /// <summary>The last level up to this one that brings a badge; 0 for none.</summary>
    public int FindHighestBadgeLevel(int level) => FindHighest(level, static row => row.Badge);

    private int FindHighest(int level, Func<PlayerLevel, bool> counts)
    {
        int highest = 0;
        foreach (PlayerLevel row in _playerLevelList)
        {
            if (counts(row)) highest = row.Level;
            if (row.Level >= level) break;
        }
        return highest;
    }
}

/// <param name="Experience">Where the level begins.</param>
/// <param name="Title">Empty for a level that brings none.</param>
[Authored]
public sealed record PlayerLevel(int Level, long Experience, string Title = "", bool Badge = false);

/// <param name="ChapterCompleteAmount">1 when an episode is completed for the first time.</param>
[Authored]
public sealed record ChapterCompleteExperience(int ChapterCompleteAmount, long Experience);
