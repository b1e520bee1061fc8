using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Managers.Profile;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer;
using Lyrra.Tests.Platform;
using Ormelle;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

using Event = CV.Core.Event;

public class ProfileManagerTests : EngineTest, IEventHandler
{
    private readonly ProfileManager _manager = new();
    private readonly List<string> _changes = [];

    public ProfileManagerTests()
    {
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        GameManager.UX.Manager.AddSubscription(this, HubScopedSubscription.Instance);
        _manager.Initialize(null);
    }

    public override void Dispose()
    {
        _manager.Cleanup();
        GameManager.UX = null;
        GameSession.CurrentConfig = new();
        base.Dispose();
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is ProfileChangeEvent change) _changes.Add($"{change.PlayerId} {change.LanguageCode}");
    }

    [Fact]
    public void Another_player_is_told_once()
    {
        Report(null, "ann");
        Report(null, "ann");
        Report("ann", "ann");
        Report("ann", "ben");
        Report("ben", null);
        Assert.Equal(["ann de-DE", "ben de-DE"], _changes);
        Assert.Equal(("ben", "key", "DE"), (_manager.PlayerId, _manager.GAT, _manager.Locale!.country));
    }

    [Fact]
    public void Who_was_signed_in_before_the_start_is_known_and_no_news()
    {
        Report("ann", "ann");
        Assert.Equal(("ann", "key", 0), (_manager.PlayerId, _manager.GAT, _changes.Count));
        Report("ann", "ben");
        Assert.Equal(["ben de-DE"], _changes);
    }

    [Theory]
    [InlineData("""{ "appsflyer": { "approvedLocales": ["US", "DE"] } }""", true)]
    [InlineData("""{ "appsflyer": { "approvedLocales": ["US"] } }""", false)]
    [InlineData("""{ "appsflyer": { "approvedLocales": "DE" } }""", false)]
    [InlineData("""{ "appsflyer": 7 }""", false)]
    [InlineData("{}", false)]
    public void Attribution_begins_where_it_is_allowed(string settings, bool begins)
    {
        GameSession.CurrentConfig = new();
        GameSession.CurrentConfig.LoadFromJson(settings);
        var services = new FakeServices();
        OutsideServices.Start(Engine, services, services);
        AttributionTests.CreateScene();
        Report("ann", "ann");
        Assert.Equal(begins, CVAppsFlyerInitializer.GetInstance()!.IsInitialized);
    }

    private static void Report(string? before, string? now) =>
        GameManager.UX!.Manager.Publish(new CVOrmelleSDKStateChangeEvent(new() { previousProfile = Profile(before), currentProfile = Profile(now) }), HubEventScope.Instance);

    private static OrmelleSdk.OrmelleProfile? Profile(string? player) => player is null ? null : new()
    {
        playerId = player, ormelleAccessToken = "key", locale = new OrmelleSdk.Locale { language = "de", country = "DE" },
    };
}
