/*
 * Tests the connector to the support desk through services that note what they are asked. The
 * constructor puts the hub and the services in place before a connector exists; Create then hands
 * the settings to the plugin manager and adds the connector, which installs the desk during that
 * step. Asked returns the requests since its last call, so a test sees them step by step. Calls
 * from the desk are played through the services' Listener.
 */
using CV.Config;
using CV.Engine;
using CV.Praxel;
using CV.Praxel.Helpshift;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class SupportTests : EngineTest
{
    private readonly FakeServices _services = new();
    private readonly FakeHub _hub = new();

    public SupportTests()
    {
        Telemetry.Hub = _hub;
        OutsideServices.Start(Engine, _services, _services);
    }

    [Fact]
    public void The_desk_learns_who_asks_and_from_where()
    {
        HelpshiftConnector connector = Create("""{"helpshift": {"appId_android": "app", "domainName": "help"}}""");
        Assert.Equal("""install app help {"enableInAppNotification":true,"enableLogging":false}""", _services.Asked());

        connector.StartFAQ();
        // No player is known yet, so there is no login line and player_id is blank; without an
        // episode the story is landing_page.
        Assert.Equal("language en\nfaqs " + Fields("", "landing_page", "1"), _services.Asked());

        _hub.Player = ("p1", "");
        (_hub.Episode, _hub.PlayerLevel) = (new FakeEntry { ProjectName = "The_Lantern" }, 1234);
        connector.StartConversation();
        // With a player id, a login comes before the screen. The story is the episode's
        // ProjectName, and 1234 is written with a thousands separator.
        Assert.Equal("language en\nlogin {\"userId\":\"p1\"}\nconversation " + Fields("p1", "The_Lantern", "1,234"), _services.Asked());
    }

    [Fact]
    public void Its_screens_are_told_to_telemetry()
    {
        var heard = new FakeProvider(TelemetryScope.Corvane);
        Telemetry.AddTelemetryProvider(heard);
        HelpshiftConnector connector = Create("""{"helpshift": {"appId_android": "app", "domainName": ""}}""");
        // Reads away the install request, so that later checks see what the screens cause.
        _services.Asked();
        Tell(true);
        Assert.Empty(heard.Events);

        // Telemetry is off until this authored field is set, so the Tell above left no event and
        // enter is listed once below.
        AuthoredType.Of(typeof(HelpshiftConnector)).Find("enableTelemetry")!.Set(connector, true);
        Tell(true);
        Assert.Equal("", _services.Asked());
        Tell(false);
        // A toggle without the visible entry is neither an enter nor an exit.
        _services.Listener!.HandleHelpshiftEvent("widgetToggle", []);
        _services.Listener.AuthenticationFailedForUser("expired");
        Assert.Equal("logout", _services.Asked());
        Assert.Equal(["""player_support_enter {"value":1}""", """player_support_exit {"value":1}""", """player_support_authentication_failed {"value":1}"""], heard.Events);
        Assert.Equal(["expired"], TakeLog());

        void Tell(bool isVisible) => _services.Listener!.HandleHelpshiftEvent("widgetToggle", new() { ["visible"] = isVisible });
    }

    /// <summary>
    /// No section, an empty app id and a missing domain each give one log line and a connector that
    /// asks for nothing. The missing domainName raises an exception that is logged, not thrown,
    /// while an empty one, as in the test above, is accepted.
    /// </summary>
    [Theory]
    [InlineData("{}", "No Helpshift credentails are defined, Helpshift will not function.")]
    [InlineData("""{"helpshift": {"appId_android": "", "domainName": ""}}""", "App ID not correctly defined, Helpshift will not function correctly")]
    [InlineData("""{"helpshift": {"appId_android": "app"}}""", "KeyNotFoundException: The given key 'domainName' was not present in the dictionary.")]
    public void Without_its_settings_the_button_does_nothing(string settings, string error)
    {
        Create(settings).StartFAQ();
        Assert.Equal(("", error), (_services.Asked(), Assert.Single(TakeLog())));
    }

    /// <summary>
    /// Replace acts on the first literal alone, as a method call binds tighter than +. The second
    /// literal has two dollar signs, so its holes take double braces, and the three closing braces
    /// are added apart because such a run isn't allowed in it.
    /// </summary>
    private static string Fields(string id, string story, string level) => """{"cifs":{"player_id":{"type":"singleline","value":"ID"},"""
        .Replace("ID", id) + $$"""
        "story_title":{"type":"singleline","value":"{{story}}"},"player_level":{"type":"number","value":"{{level}}"
        """ + "}}}";

    private HelpshiftConnector Create(string settings)
    {
        // Comes before Add, because the connector needs its settings as it is added.
        CVPluginManager.Initialize(BuildConfig.CreateFromJson(settings));
        return Engine.Scenes.Create("Services").Add<HelpshiftConnector>();
    }
}
