namespace CV.Hub.Core.DataProviders.CVOrmelle;

/// <summary>The publisher's platform has told who is signed in, if anybody is.</summary>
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
