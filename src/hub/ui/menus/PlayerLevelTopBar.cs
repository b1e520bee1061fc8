using System.Linq;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Localization;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The player's level, and how far the next one is.</summary>
public class PlayerLevelTopBar : ScriptBehaviour, IEventHandler
{
    public const string hubStringTableName = "HubStringTable";
    public const string playerLevelTitleStringTableKey = "hub_player_level_title_";
    public const string playerLevelBadgeFilenamePrefix = "playerLevelBadge_";

    public MeshText? playerLevelText;
    public Slider? playerExperienceSlider;
    public LocalizedText? playerTitleLocalizeStringEvent;
    public Image? playerBadgeImage;

    /// <summary>By their names, which end with the level that brings them.</summary>
    public Sprite?[] playerLevelBadgeSprites = [];

    private IEventDispatcher? _events;

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is PlayerLevelUpEvent) UpdatePlayerLevelInfo();
    }

    public void HandlePlayerLevelUpEvent(PlayerLevelUpEvent happened) => UpdatePlayerLevelInfo();

    /// <summary>Shows the player's level, title and badge. Without a player the bar stays as it is.</summary>
    public void UpdatePlayerLevelInfo()
    {
        if (PlayerLevelManager.Instance is not { } manager) return;
        ShowExperience(manager);
        playerTitleLocalizeStringEvent?.Point(hubStringTableName, $"{playerLevelTitleStringTableKey}{manager.FindHighestTitleLevel()}");
        GuiHelper.SetTextSafe(playerLevelText, manager.Level.ToString("N0", Stage.Engine.Current.Localizer.Culture));
        string badge = $"{playerLevelBadgeFilenamePrefix}{manager.FindHighestBadgeLevel()}";
        if (playerBadgeImage is not { IsAlive: true } image) return;
        if (playerLevelBadgeSprites.FirstOrDefault(sprite => sprite?.Name == badge) is { } found) image.Sprite = found;
    }

    protected override void WhenStarted()
    {
        _events = GameManager.UX?.Manager;
        _events?.AddSubscription(this, HubScopedSubscription.Instance);
        UpdatePlayerLevelInfo();
    }

    protected override void WhenDestroyed() => _events?.RemoveHandler(this);

    private void ShowExperience(PlayerLevelManager manager)
    {
        (PlayerLevel? previous, PlayerLevel? next) = (manager.GetPreviousLevel(), manager.GetNextLevel());
        HubDebug.Log($"PlayerLevelTopBar Previous Level Experience Max: {previous?.Experience}");
        HubDebug.Log($"PlayerLevelTopBar Current Experience: {manager.Experience}");
        HubDebug.Log($"PlayerLevelTopBar Next Level Experience Max: {next?.Experience}");
        if (playerExperienceSlider is not { IsAlive: true } bar) return;
        // Nothing comes after the highest level: the bar is full.
        (bar.Min, bar.Max, bar.Value) = next is null ? (0, 1, 1) : (previous?.Experience ?? 0, next.Experience, manager.Experience);
    }
}
