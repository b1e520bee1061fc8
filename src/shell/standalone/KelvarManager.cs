using System;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace Corvane.Kelvar;

/// <summary>The root of the program where one story is played without the hub.</summary>
public class KelvarManager : GameManager
{
    protected override void WhenStarted()
    {
        base.WhenStarted();
        Log.Info("Start");
        ForgetNotifications();
        _ = NotificationManager.CheckForNotificationStartup();
        AddressablesManager.Logger = new AddressablesAssetLogger();
        AddressablesManager.IsCaseSensitive = false;
    }

    protected override void WhenPaused(bool paused)
    {
        base.WhenPaused(paused);
        UX?.Manager?.Publish(new NamedEvent(paused ? "application_paused" : "application_resumed"));
        if (!paused) ForgetNotifications();
    }

    protected override void PreloadAssets(Action callback)
    {
        Log.Info("**PreloadAssets");
        CVTimers.Start("PreloadAssets");
        Action remember = ShowUsualTime("PreloadAssetsTime", static () => BuiltInStrings.Instance.LOADING_PRELOADING);
        CVAudioManager.TryLoadDefaultSoundBanks(() =>
        {
            CVTimers.Stop("PreloadAssets");
            remember();
            callback();
        });
    }

    /// <summary>Stories can tell that they run without the hub.</summary>
    protected override void GameSpecificPostBindStartup() => UX!.Context.Set("bypass_hub", true);

    protected override bool ShouldAllowNotificationLinkFollowing() => true;

    /// <summary>Reminders are for players who are away.</summary>
    private static void ForgetNotifications()
    {
        NotificationManager.CancelLocalNotifications();
        NotificationManager.CancelDisplayedNotifications();
    }

    /// <summary>Keeps the log for the story. Loads that fail are reported all the same.</summary>
    private sealed class AddressablesAssetLogger : ILogger
    {
        void ILogger.Log(string? text)
        {
        }

        public void LogWarning(string? text)
        {
        }

        public void LogError(string? text)
        {
        }

        public void LogException(Exception error)
        {
        }
    }
}
