using System;
using CV.Core;
using CV.Engine;
using CV.Hub.Core;
using CV.Ivra;
using CV.Praxel.Data;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <remarks>The way to the store, and from a notification into the program.</remarks>
public partial class GameManager
{
    /// <summary>A link that waits to be followed.</summary>
    public static string? NotificationLink { get; set; }

    public static void OpenAppStoreURL()
    {
        if (CurrentConfig.appStoreURL is { Length: > 0 } address) Application.OpenLink(address);
    }

    /// <summary>Where players report what is wrong, in their language.</summary>
    public static void OpenCorvaneSupport()
    {
        if (HubConstants.ReportABugUrl is { Length: > 0 } address) Application.OpenLink(address);
    }

    public static void ProcessNotificationLink(string? link)
    {
        NotificationLink = link;
        ProcessNotificationLink();
    }

    /// <summary>Follows the link that waits, unless the program can't leave what it shows.</summary>
    public static void ProcessNotificationLink()
    {
        if (_instance is not { IsAlive: true } root || !root.ShouldAllowNotificationLinkFollowing()) return;
        string? link = NotificationLink;
        NotificationLink = null;
        LinkHandler.FollowLink(link);
    }

    protected virtual void IncrementAnnualPlatformRatings()
    {
    }

    protected virtual bool IsPlayerAnnualPlatformRatingsAtMax() => false;

    /// <summary>Asks the player to rate the program in its store. Here no store asks by itself.</summary>
    protected virtual void RateApplication()
    {
        Log.Info("Review flow REQUEST failed: opening the Play Store page directly.");
        OpenAppStoreURL();
    }

    protected virtual bool ShouldAllowNotificationLinkFollowing() => true;

    /// <summary>Stories ask the player how he likes the program, and tell here what he says.</summary>
    private void AddReviewEffects(Context scope)
    {
        Add("on_positive_app_review", TelemetryConstants.Event_App_Review_Positive, () => RateApplication());
        Add("on_skip_review_platform_app", TelemetryConstants.Event_App_Review_Skipped, () => IncrementAnnualPlatformRatings());
        Add("on_neutral_app_review", TelemetryConstants.Event_App_Review_Neutral, Complain);
        Add("on_negative_app_review", TelemetryConstants.Event_App_Review_Negative, Complain);
        Add("on_app_review_shown", TelemetryConstants.Event_App_Review_Shown, null);
        scope.SetNamedEffect("on_open_app_store_url", OpenAppStoreURL)
            .Set("is_player_at_max_ratings", new Getter<bool>(static () => _instance?.IsPlayerAnnualPlatformRatingsAtMax() == true));

        void Add(string name, string told, Action? then) => scope.SetNamedEffect(name, () =>
        {
            Telemetry.Publish(told, TelemetryScope.Corvane);
            then?.Invoke();
        });

        void Complain()
        {
            IncrementAnnualPlatformRatings();
            OpenCorvaneSupport();
        }
    }
}
