using System;
using System.Text.Json;
using System.Threading.Tasks;
using Ormelle;
using Stage;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

/// <summary>Where the platform is missing, as on the desktop's own engine.</summary>
public class PublisherEventsTests : EngineTest
{
    private readonly SdkProvider _provider;

    public PublisherEventsTests() => _provider = Engine.Scenes.Create("OrmelleGameObject").Add<SdkProvider>();

    [Fact]
    public void Events_wait_for_a_receiver_and_come_in_order()
    {
        Send("onOrmelleUiHidden");
        Messages.Post("OrmelleGameObject", "OnOmEvent", """{"eventId":"onOrmelleUiVisible"}""");
        // Text that isn't JSON fails right at the caller and must not disturb the two events
        // already waiting.
        Assert.Throws<JsonException>(() => OrmelleEventSenderImpl.AddOrmelleEvent("nonsense"));
        // Frames without a receiver must not use the events up.
        Engine.Run(2);
        var game = new RecordedGame();
        Engine.Run(1);
        Assert.Equal("hidden; visible", game.Take());
    }

    [Fact]
    public void What_fails_holds_the_rest_back_for_a_frame()
    {
        var game = new RecordedGame();
        // Spelled with "UI" where the known id has "Ui", so this event fails and the two behind it
        // have to wait.
        Send("onOrmelleUIHidden");
        Send("onOrmelleUiVisible");
        Send("onOrmelleUiHidden");
        Engine.Run(1);
        Assert.Contains("onOrmelleUIHidden", Assert.Single(TakeLog()));
        Assert.Equal("", game.Take());

        // The receiver notes "visible" before it throws, so the event counts as delivered and
        // isn't repeated; "hidden" follows one frame later.
        game.Next = static () => throw new InvalidOperationException("broken");
        Engine.Run(1);
        Assert.Equal("visible", game.Take());
        Engine.Run(1);
        Assert.Equal("hidden", game.Take());
        Assert.Single(TakeLog());
    }

    /// <summary>
    /// Both events are handled in the same frame. The first callback destroys the provider's object
    /// and registers a new receiver, which then has to get the second event.
    /// </summary>
    [Fact]
    public void The_receiver_may_end_the_scene_and_leave_its_place_to_another()
    {
        var game = new RecordedGame();
        RecordedGame? next = null;
        game.Next = () =>
        {
            _provider.SceneObject.Destroy();
            next = new RecordedGame();
        };
        Send("onOrmelleUiVisible");
        Send("onOrmelleUiHidden");
        Engine.Run(1);
        Assert.Equal(("visible", "hidden"), (game.Take(), next!.Take()));
    }

    [Theory]
    [InlineData("""{"currentProfile":{"playerId":"","ormelleAccessToken":"t"},"previousProfile":{"playerId":"A"}}""", "state - A", "out")]
    [InlineData("""{"currentProfile":{"playerId":"A"},"previousProfile":{}}""", "state A -", "in")]
    [InlineData("""{"currentProfile":{"playerId":"a"},"previousProfile":{"playerId":"A"}}""", "state a A", "changed")]
    [InlineData("""{"currentProfile":{"playerId":"A"},"previousProfile":{"playerId":"A"}}""", "state A A", "")]
    [InlineData("{}", "state - -", "")]
    public void A_profile_without_an_id_is_nobody(string json, string told, string meaning)
    {
        var state = Stage.Content.RecordJson.Read<OrmelleSdk.OrmelleSdkState>(json)!;
        // Has to come before the three questions below, which expect a profile with an empty id to
        // have been cleared. Ids are compared with regard to case: "A" to "a" is a change, "A" to
        // "A" is nothing.
        OrmelleEventSenderImpl.FixEmptyObjects(state);
        Assert.Equal(meaning, (OrmelleEventSenderImpl.WasLoggedIn(state) ? "in" : "") + (OrmelleEventSenderImpl.WasLoggedOut(state) ? "out" : "")
            + (OrmelleEventSenderImpl.ProfileChanged(state) ? "changed" : ""));
        var game = new RecordedGame();
        // Sends the same state in its raw form, so the way through the queue has to clear empty
        // profiles by itself.
        OrmelleEventSenderImpl.AddOrmelleEvent(RecordedGame.StateEvent(json));
        Engine.Run(1);
        Assert.Equal(told, game.Take());
    }

    [Fact]
    public void Without_a_platform_one_player_is_signed_in_and_nothing_is_kept()
    {
        var game = new RecordedGame();
        OrmelleSdk.CheckUserAuth();
        OrmelleSdk.CheckUserAuth();
        Engine.Run(1);
        // The second check finds the same player already signed in, who is then both the current
        // and the previous one.
        Assert.Equal("state PLAYER_ID -; state PLAYER_ID PLAYER_ID", game.Take());
        for (int feature = 0; feature < 8; feature++) Assert.False(SdkProvider.GetSdk().IsFeatureSupported((Feature)feature));
        Task<LeaderboardEntriesResult> page = Leaderboards.GetTopEntries("board", 1);
        // Unlike with the recorder, the answer may take some frames, so they are run until it is
        // there.
        RunUntil(() => page.IsCompletedSuccessfully);
    }

    /// <summary>
    /// The first response adds 3 behind 4 while the queue is being worked on. The exception ends
    /// that frame after "12"; the next one goes on with 4 and then 3, which gives "1243". The
    /// failed response is logged once and not tried again.
    /// </summary>
    [Fact]
    public void Responses_run_in_one_go_with_those_that_they_add()
    {
        string done = "";
        Add(() =>
        {
            done += 1;
            Add(() => done += 3);
        });
        Add(() => done += 2);
        Add(static () => throw new InvalidOperationException("broken"));
        Add(() => done += 4);
        Engine.Run(1);
        Assert.Equal("12", done);
        Assert.Single(TakeLog());
        Engine.Run(1);
        Assert.Equal("1243", done);

        static void Add(Action action) => ResponseManager.AddNewResponseFromAnyThread(new ResponseDispatcher(action));
    }

    [Fact]
    public void The_last_link_is_remembered_by_one_object()
    {
        var handler = Engine.Scenes.Create("First").Add<OrmelleDeepLinkHandler>();
        Engine.Run(1);
        Assert.Equal("[none]", handler.deeplinkURL);
        var second = Engine.Scenes.Create("Second").Add<OrmelleDeepLinkHandler>();
        Platform.Send(new PlatformEvent(PlatformEventKind.LinkOpened, Text: "lyrra://home"));
        Engine.Run(1);
        // A second handler has to give way, and the link that arrived in the meantime must still
        // be found through Instance.
        Assert.False(second.SceneObject.IsAlive);
        Assert.Equal("lyrra://home", OrmelleDeepLinkHandler.Instance!.deeplinkURL);
    }

    private static void Send(string id) => OrmelleEventSenderImpl.AddOrmelleEvent($$"""{"eventId":"{{id}}"}""");
}
