namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>Tells whether a player is signed in on the publisher's platform.</summary>
public class CVOrmelleSDKStateChangeEvent(bool isLoggedIn) : HubEvent("CVOrmelleSDKStateChangeEvent")
{
    public bool IsLoggedIn { get; } = isLoggedIn;
}

/// <summary>The platform's own screens cover the program, or are gone again.</summary>
public class CVOrmelleUIEvent(bool isOrmelleUIShowing) : HubEvent(Name)
{
    public static new string Name => "HubOrmelleUIEvent";

    public bool IsOrmelleUIShowing { get; } = isOrmelleUIShowing;
}
