using System;

namespace CV.Praxel;

/// <remarks>The way to the store, and from a notification into the program.</remarks>
public partial class GameManager
{
    /// <summary>A link that waits to be followed.</summary>
    public static string? NotificationLink { get; set; }

    public static void OpenAppStoreURL() => throw new NotImplementedException("GameManager.OpenAppStoreURL is missing");

    public static void OpenCorvaneSupport() => throw new NotImplementedException("GameManager.OpenCorvaneSupport is missing");

    public static void ProcessNotificationLink(string? link_) => throw new NotImplementedException("GameManager.ProcessNotificationLink is missing");

    /// <summary>Follows the link that waits.</summary>
    public static void ProcessNotificationLink() => throw new NotImplementedException("GameManager.ProcessNotificationLink is missing");

    protected virtual void IncrementAnnualPlatformRatings()
    {
    }

    protected virtual bool IsPlayerAnnualPlatformRatingsAtMax() => false;

    /// <summary>Asks the player to rate the program in its store.</summary>
    protected virtual void RateApplication() => throw new NotImplementedException("GameManager.RateApplication is missing");

    protected virtual bool ShouldAllowNotificationLinkFollowing() => true;
}
