using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Managers.Message.LocalNotifications;
using CV.Hub.Core.Managers.Player;
using CV.Praxel;
using Lyrra.Tests.Platform;
using Ormelle;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

using Event = CV.Core.Event;
using Task = System.Threading.Tasks.Task;

public class MessageManagerTests : ContentTest, IEventHandler, ICatalogProvider
{
    private const int ADay = 24 * 60 * 60;

    private readonly MemoryNotifications _system;
    private readonly FakePush _push;
    private readonly List<string> _tokens = [];
    private ICatalogProviderRootEntry? _catalog;

    public MessageManagerTests() : this(new MemoryNotifications(), new FakePush())
    {
    }

    private MessageManagerTests(MemoryNotifications system, FakePush push)
        : base(new ApplicationSettings { PlatformName = "Android", Notifications = system, PushMessages = push })
    {
        (_system, _push) = (system, push);
        Write("marrowfen_local_notification_strings_en-US.json", """
            { "data": "StringTable", "fields": { "entries": {
                "chapter_started_inactive_title": "Chapter", "chapter_started_inactive_text": "Go on",
                "focus_lost_72_hours_title": "Three days", "focus_lost_72_hours_text": "Come back" } } }
            """);
        PlatformRecorder.Start();
        AddressablesManager.EnableLog = false;
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        GameManager.UX.Manager.AddSubscription(this, HubScopedSubscription.Instance);
        var config = new PraxelBuildConfig();
        config.LoadFromJson("""{ "lyrra": { "standalone": false, "seriesId": null, "excludeSeriesIds": [], "prod-app-id": "lyrra" } }""");
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
        new SceneObject("OrmelleGameObject").Add<SdkProvider>();
        _ = CVOrmelleManager.SDK;
        CatalogProvider.Instance = this;
    }

    private static MessageManager Manager => MessageManager.Instance!;

    public override void Dispose()
    {
        MessageManager.Instance?.Cleanup();
        CatalogProvider.Cleanup();
        HubContentProgress.Cleanup();
        GameManager.UX = null;
        HubManager.StandaloneConfig = null;
        base.Dispose();
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is PushTokenRegisteredEvent token) _tokens.Add(token.PushToken);
    }

    Task<ICatalogProviderRootEntry?> ICatalogProvider.GetCatalog(bool force) => Task.FromResult(_catalog);

    void ICatalogProvider.GetCatalog(Action<ICatalogProviderRootEntry?>? callback, bool force) => callback!(_catalog);

    [Theory]
    [InlineData("token", true)]
    [InlineData(null, false)]
    public void Reminders_need_no_server(string? token, bool isReachable)
    {
        _push.Token = token;
        Assert.Equal(isReachable, Start());
        Assert.Equal(isReachable ? ["token"] : [], _tokens);
        PlatformRecorder.TakeCalls();
        Manager.SendLocalNotification(LocalNotificationTypes.ChapterStartedInactive);
        Manager.SendLocalNotification(LocalNotificationTypes.ChapterStartedInactive);
        Assert.True(Manager.CheckScheduledLocalNotification(LocalNotificationTypes.ChapterStartedInactive));
        string report = PlatformRecorder.TakeCalls();
        Assert.Matches("""^onMessagingEvent\(5, \{"localTrackingGuid":"[0-9a-f-]{36}","duration":86400(\.0)?,"payload":\{"title":"Chapter","body":"Go on"\}\}\)""", report);

        // The reminder comes back each day.
        for (int day = 1; day <= 2; day++)
        {
            Platform.Skip(ADay);
            Engine.Run(frames: 2);
            Notification shown = Assert.Single(_system.Shown).Value;
            Assert.Equal((2, "Chapter", "Go on", """{"localNotificationType":2}"""), (shown.Id, shown.Title, shown.Text, shown.Data));
            _system.CancelShown();
        }

        Manager.ClearAllLocalNotifications();
        Assert.False(Manager.CheckScheduledLocalNotification(LocalNotificationTypes.ChapterStartedInactive));
        // A reminder without texts isn't sent.
        Manager.SendLocalNotification(LocalNotificationTypes.FocusLost24Hours);
        Manager.SendLocalNotification(LocalNotificationTypes.None);
        Assert.Equal("", PlatformRecorder.TakeCalls());
        TakeLog();
    }

    [Fact]
    public void Players_who_look_elsewhere_are_reminded_until_they_return()
    {
        Start();
        Focus(false);
        Assert.Equal("", Scheduled);
        GameManager.UX!.Manager.Publish(new PlayerLoadedEvent(new Player()), HubEventScope.Instance);
        Focus(true);
        Focus(false);
        Assert.Equal("FocusLost72Hours", Scheduled);
        MessageManager.AreRemindersWanted = false;
        Assert.Equal("", Scheduled);
        Focus(true);
        Focus(false);
        Assert.Equal("", Scheduled);
        MessageManager.AreRemindersWanted = true;
        Focus(true);
        Focus(false);
        Assert.Equal("FocusLost72Hours", Scheduled);
        Focus(true);
        Assert.Equal("", Scheduled);

        // The reminder of a chapter stays.
        Manager.SendLocalNotification(LocalNotificationTypes.ChapterStartedInactive);
        Focus(false);
        Focus(true);
        Assert.Equal("ChapterStartedInactive", Scheduled);
        Manager.ClearAllLocalNotifications();

        _catalog = Build(Root(Series("marrowfen", true, Season("s", 1, true, Episode("e", 1)))))!;
        var episode = (CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific.IPlayThroughActions)_catalog.Episodes[0];
        episode.StartNewPlayThrough(false, false);
        episode.EndCurrentPlayThrough(false, false);
        Focus(false);
        Assert.Equal("FocusLost72Hours", Scheduled);
        Focus(true);
        Focus(false);
        Assert.Equal("", Scheduled);
        TakeLog();
    }

    [Fact]
    public void A_push_message_is_shown_while_the_program_runs()
    {
        Start();
        // The hub before this one must not show it a second time.
        Manager.Cleanup();
        Start();
        PlatformRecorder.TakeCalls();
        _push.Send("News", "A new chapter");
        Assert.Single(PlatformRecorder.TakeCalls().Split("; "));
        Platform.Skip(1);
        Engine.Run(frames: 2);
        Assert.Equal((1, "News", "A new chapter"), _system.Shown.Values.Select(static shown => (shown.Id, shown.Title, shown.Text)).Single());
        _system.CancelShown();
        TakeLog();

        _push.Send(null, null);
        _push.Send("News", "");
        Platform.Skip(5);
        Engine.Run(frames: 2);
        Assert.Empty(_system.Shown);
        Assert.Contains("Missing Message Notification Body", TakeLog()[1]);
    }

    private string Scheduled => string.Join(' ', Enum.GetValues<LocalNotificationTypes>().Where(Manager.CheckScheduledLocalNotification));

    private bool Start()
    {
        bool? isReachable = null;
        new MessageManager().Initialize(result => isReachable = result);
        RunUntil(() => isReachable is not null);
        Engine.Run(frames: 2);
        TakeLog();
        return isReachable!.Value;
    }

    private void Focus(bool focused)
    {
        Platform.Send(new PlatformEvent(focused ? PlatformEventKind.FocusGained : PlatformEventKind.FocusLost));
        Engine.Run(frames: 3);
    }

    private sealed class FakePush : IPushMessages
    {
        public string? Token { get; set; }

        public event Action<string?, string?>? Received;

        public void Send(string? title, string? text) => Received?.Invoke(title, text);

        public Task<bool> IsAvailable() => Task.FromResult(Token is not null);

        public Task<string?> GetToken() => Task.FromResult(Token);
    }
}
