using System.Collections.Generic;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.CVOrmelle;

namespace Lyrra.Desktop.Tests;

/// <summary>
/// Does what the hub does with the publisher's platform: it asks who plays, starts anew for another player, and asks again after a sign-out.
/// </summary>
internal sealed class ScriptedHub : IEventHandler
{
    private readonly EventDispatcher _events = new();
    private readonly List<string> _told = [];

    public ScriptedHub()
    {
        _events.AddSubscription(this, new TypedSubscription(typeof(CVOrmelleSDKStateChangeEvent)));
        _events.AddSubscription(this, new TypedSubscription(typeof(CVOrmelleUIEvent)));
        Boot();
    }

    public int Boots { get; private set; }

    public static CVOrmelleEventReceiver State => (CVOrmelleEventReceiver)CVOrmelleManager.SDKState!;

    /// <summary>The platform's events since the last call, with the starts between.</summary>
    public string Take()
    {
        string told = string.Join(", ", _told);
        _told.Clear();
        return told;
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is CVOrmelleUIEvent ui) _told.Add(ui.IsOrmelleUIShowing ? "visible" : "hidden");
        if (happened is not CVOrmelleSDKStateChangeEvent change) return;
        _told.Add(change.WasLoggedIn ? "signed in" : change.WasLoggedOut ? "signed out" : change.ProfileChanged ? "changed"
            : change.IsLoggedIn ? "known" : "nobody");
        if (change.WasLoggedOut) CVOrmelleManager.SDK.CheckUserAuth();
        if (change is { IsLoggedIn: true, WasLoggedIn: false, ProfileChanged: false }) SaveService.GlobalKeyPrefix = change.PlayerId;
    }

    private void Boot()
    {
        Boots++;
        _told.Add("boot");
        IOrmelleSDK sdk = CVOrmelleManager.SDK;
        State.Hub = () => _events;
        State.Reset = () =>
        {
            CVOrmelleManager.Cleanup();
            Boot();
        };
        sdk.CheckUserAuth();
    }
}
