using System;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.Core.Managers.Player;

using OrmelleProfile = Ormelle.OrmelleSdk.OrmelleProfile;
using Task = System.Threading.Tasks.Task;

/// <summary>Brings the record of a player who has just signed in.</summary>
public sealed class PlayerLoadHelper : IEventHandler
{
    private const int LoadTimeOutSeconds = 20;

    private readonly TaskCompletionSource _levelInfo = new();

    private PlayerLoadHelper()
    {
    }

    /// <summary>Ends when the player's level is known, too. Fails when the record can't be read.</summary>
    /// <param name="profile">Null for a player who isn't signed in.</param>
    public static async Task LoadPlayer(OrmelleProfile? profile)
    {
        var helper = new PlayerLoadHelper();
        IEventDispatcher? events = GameManager.UX?.Manager;
        events?.AddSubscription(helper, HubScopedSubscription.Instance);
        try
        {
            SaveService.GlobalKeyPrefix = $"{profile?.playerId}_";
            HubDebug.Log($"PlayerLoadHelper: PlayerId: {profile?.playerId}");
            HubDebug.Log($"PlayerLoadHelper: Locale: {profile?.locale?.language}-{profile?.locale?.country}");
            if (PlayerManager.Instance is not { } manager) throw new InvalidOperationException("The hub has no player manager.");
            await manager.LoadPlayer(profile?.playerId, LocalizationManager.ConvertLocaleToLanguageCode(profile?.locale));
            await HubAsyncUtil.AwaitWithTimeout(helper._levelInfo.Task, LoadTimeOutSeconds);
            if (!helper._levelInfo.Task.IsCompleted) HubDebug.LogError("Timeout exceeded, but will continue waiting.", true);
            await helper._levelInfo.Task;
        }
        finally
        {
            events?.RemoveHandler(helper);
        }
    }

    /// <summary>Loads the player who is signed in now.</summary>
    public static Task LoadCurrentPlayer() => LoadPlayer(CVOrmelleManager.SDKState?.CurrentProfile);

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is PlayerLevelInfoLoadedEvent) _levelInfo.TrySetResult();
    }
}
