using System;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;

namespace CV.Hub.Core.Managers.Message.LocalNotifications;

using Task = System.Threading.Tasks.Task;

/// <summary>Reminds players who look elsewhere of a series that they haven't finished, and takes that back when they return.</summary>
public sealed class LocalNotificationHandler : ScriptBehaviour, IEventHandler
{
    private IEventDispatcher? _events;
    private bool _seriesCompleted, _allowLocalNotifications;

    public void OnEvent(IEventScope?[] scopes, CV.Core.Event happened)
    {
        if (happened is not PlayerLoadedEvent) return;
        HubDebug.Log("LocalNotificationHandler: PlayerLoadedEvent received. Allowing local notifications now.");
        _allowLocalNotifications = true;
    }

    protected override void WhenStarted()
    {
        _events = GameManager.UX?.Manager;
        if (_events is not null) _events.AddSubscription(this, HubScopedSubscription.Instance);
        else HubDebug.LogWarning("LocalNotificationHandler: Sorry HubManager.UX is null, won't receive events and local notifications won't work.");
    }

    protected override void WhenDestroyed() => _events?.RemoveHandler(this);

    protected override async void WhenFocused(bool focused)
    {
        if (MessageManager.Instance is not { } manager) return;
        if (!_allowLocalNotifications)
        {
            HubDebug.LogWarning("LocalNotificationHandler: Player has not been loaded yet, will not create local notifications.");
            return;
        }

        if (manager.CheckScheduledLocalNotification(LocalNotificationTypes.ChapterStartedInactive))
        {
            HubDebug.Log("LocalNotificationHandler: We already have a ChapterStartedInactive scheduled. All done here.");
            return;
        }

        try
        {
            // The catalog may take so long that the player has gone again: what is left then must stay.
            if (focused || _seriesCompleted) manager.ClearAllLocalNotifications();
            else manager.SendLocalNotification(LocalNotificationTypes.FocusLost72Hours);
            if (focused) await CheckSeriesProgress(manager.SeriesIdentifier);
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"LocalNotificationHandler exception: {error.Message}");
        }
    }

    /// <summary>Finds out whether the player has read the whole series. Without an answer from the catalog, the last one counts.</summary>
    private async Task CheckSeriesProgress(string identifier)
    {
        ICatalogProviderRootEntry? catalog = await CatalogProvider.Instance.GetCatalog(false);
        if (catalog?.GetEntryFromIdentifier(identifier) is not ICatalogProviderSeriesEntry series) return;
        _seriesCompleted = series is IFullyReleased { IsFullyReleased: true } and IPlayerState { HasCompleted: true };
        HubDebug.Log(_seriesCompleted
            ? $"LocalNotificationHandler: Player has completed all content for {identifier}, no Local Notifications to queue up."
            : "LocalNotificationHandler: Not all content has been played. Continuing on...");
    }
}
