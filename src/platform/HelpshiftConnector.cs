using System.Collections.Generic;
using System.Globalization;
using CV.Engine;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;

namespace CV.Praxel.Helpshift;

/// <summary>Opens the support desk for the player, and tells it where the player stands. Buttons refer to it in their scene.</summary>
public class HelpshiftConnector : ScriptBehaviour, ISupportListener
{
    [Authored] private bool isForChina = false;
    [Authored] private bool enableTelemetry = false;
    [Authored] private bool enableInAppNotifications = true;
    [Authored] private bool enableSDKLogging = false;

    private ISupportService? _desk;
    private string appId = "";
    private string? domainName;

    protected override void WhenWoken()
    {
        if (CVPluginManager.Config?.GetValueAsDictionary<object?>("helpshift") is not { } section)
        {
            Log.Error("No Helpshift credentails are defined, Helpshift will not function.");
            return;
        }
        appId = section["appId_android"] as string ?? "";
        if (appId.Length == 0)
        {
            Log.Error("App ID not correctly defined, Helpshift will not function correctly");
            return;
        }
        domainName = section["domainName"] as string;

        _desk = OutsideServices.Support;
        Log.Info($"HELPSHIFT:: got helpshift instance?::: {_desk}");
        if (_desk is null) return;
        var configuration = new Dictionary<string, object?>
        {
            ["enableInAppNotification"] = enableInAppNotifications,
            ["enableLogging"] = enableSDKLogging,
        };
        if (isForChina) configuration["isForChina"] = true;
        _desk.Listener = this;
        _desk.Install(appId, domainName, configuration);
    }

    public void StartFAQ() => _desk?.ShowFAQs(SignInForScreen());

    public void StartConversation() => _desk?.ShowConversation(SignInForScreen());

    /// <summary>Without a signed-in player the desk is just told the language.</summary>
    public Dictionary<string, string> loginPlayer()
    {
        var userData = new Dictionary<string, string>();
        _desk?.SetLanguage(Telemetry.Hub?.Language is { Length: > 0 } language ? language : "en");
        if (Telemetry.Hub?.Player is not { } player) return userData;
        if (!string.IsNullOrEmpty(player.Handle)) userData["userName"] = player.Handle;
        userData["userId"] = player.Id;
        _desk?.Login(userData);
        return userData;
    }

    public Dictionary<string, Dictionary<string, string>> getCustomIssueFields(Dictionary<string, string> userData)
    {
        string? story = Telemetry.Hub?.Episode is { } episode ? (episode as IProjectName)?.ProjectName ?? "" : "landing_page";
        int level = Telemetry.Hub?.PlayerLevel ?? 0;
        return new()
        {
            ["player_id"] = Field("singleline", userData.GetValueOrDefault("userId", "")),
            ["story_title"] = Field("singleline", story),
            ["player_level"] = Field("number", level.ToString("N0", CultureInfo.InvariantCulture)),
        };
    }

    public void HandleHelpshiftEvent(string eventName, Dictionary<string, object?>? eventData)
    {
        Log.Info($"HELPSHIFT EVENT::::{eventName}");
        if (!enableTelemetry || eventName != "widgetToggle" || eventData?.TryGetValue("visible", out object? visible) != true) return;
        Log.Info($"Is SDK Visible {visible}");
        if (visible is true)
        {
            Publish("player_support_enter");
            return;
        }
        Publish("player_support_exit");
        _desk?.Logout();
    }

    public void AuthenticationFailedForUser(string reason)
    {
        Log.Info("AUTH FAILED FOR USER!!!!");
        Log.Error(reason);
        if (enableTelemetry) Publish("player_support_authentication_failed");
    }

    public string generateUserToken() => "";

    public string loadUserToken() => "";

    private Dictionary<string, object?> SignInForScreen() => new() { ["cifs"] = getCustomIssueFields(loginPlayer()) };

    private static Dictionary<string, string> Field(string type, string value) => new() { ["type"] = type, ["value"] = value };

    private static void Publish(string eventName) => Telemetry.Publish(eventName, TelemetryScope.Corvane, "value", 1);
}
