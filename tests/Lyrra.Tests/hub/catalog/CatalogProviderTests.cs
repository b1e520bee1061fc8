using System;
using System.Collections.Generic;
using System.Linq;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Lyrra.Tests.Platform;
using Ormelle;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

public class CatalogProviderTests : ContentTest
{
    private readonly Session _session;
    private readonly List<ICatalogProviderRootEntry?> _answers = [];

    public CatalogProviderTests() : base(new ApplicationSettings { PlatformName = "Android" })
    {
        PlatformRecorder.Start();
        AddressablesManager.EnableLog = false;
        Engine.Steps.Add(FrameSlot.Input, 0, static () => LoadManager.Instance.Update());
        var hub = new GameUX { Manager = new UXManager(null) };
        GameManager.UX = hub;
        hub.BindToSession(_session = new Session());
        Configure("""{ "standalone": false, "seriesId": "a", "excludeSeriesIds": ["b"], "prod-app-id": "lyrra" }""");
        new SceneObject("OrmelleGameObject").Add<SdkProvider>();
        _ = CVOrmelleManager.SDK;
        Engine.Run(frames: 1);
        SignIn("key");
        TakeLog();
    }

    public override void Dispose()
    {
        CatalogProvider.Cleanup();
        GameManager.UX = null;
        HubManager.StandaloneConfig = null;
        HubContentProgress.Cleanup();
        GameContentManager.AssetsRoot = null;
        base.Dispose();
    }

    [Fact]
    public void All_who_ask_meanwhile_get_one_catalog_in_their_turn()
    {
        List<string> order = [];
        CatalogProvider.Instance.GetCatalog(_ => order.Add("first"), false);
        CatalogProvider.Instance.GetCatalog(_ => throw new InvalidOperationException("mine"), true);
        CatalogProvider.Instance.GetCatalog(_ => order.Add("third"), false);
        Ask();
        Answer(Catalog("a"));
        Assert.Equal(["first", "third"], order);
        Assert.Equal("a", Series);
        Assert.Contains("mine", string.Join(' ', TakeLog()));

        // A young one is there at once, an old one is not.
        Ask();
        Assert.Equal((2, 1), (_answers.Count, _session.Count));
        ((RootProviderModel)_answers[1]!).RetrievalTime -= TimeSpan.FromMinutes(5);
        Ask();
        Answer(Catalog("b"));
        Assert.Equal((3, 2, "b"), (_answers.Count, _session.Count, Series));
        Assert.False(((RootProviderModel)_answers[0]!).IsInitialized);
    }

    /// <summary>Each caller gets what there is.</summary>
    [Fact]
    public void A_bad_answer_costs_nothing()
    {
        foreach (string? bad in (string?[])[null, "oops", "", "7"])
        {
            Ask(force: true);
            Answer(bad);
            Assert.Null(_answers[^1]);
        }

        Ask();
        Answer(Catalog("a"));
        ICatalogProviderRootEntry? root = _answers[^1];
        Ask(force: true);
        Answer("oops");
        Assert.Same(root, _answers[^1]);
        Assert.Equal(6, _answers.Count);
        Assert.DoesNotContain("secret", string.Join(' ', TakeLog()));
    }

    [Fact]
    public void A_refused_token_is_renewed()
    {
        Ask();
        Answer(null, "401 Unauthorized");
        Assert.Empty(_answers);
        SignIn("newer");
        Answer(Catalog("a"));
        Assert.Equal((1, "a", 2), (_answers.Count, Series, _session.Count));

        // Once is enough, and then there is what there was.
        Ask(force: true);
        Answer(null, "401 Unauthorized");
        SignIn("newest");
        Answer(null, "401 Unauthorized");
        Assert.Equal((2, "a", 4), (_answers.Count, Series, _session.Count));
        Ask(force: true);
        Assert.Equal((3, 4), (_answers.Count, _session.Count));

        SignIn("last");
        Ask(force: true);
        Answer(null, "401 Unauthorized");
        SignIn(null);
        Assert.Equal((4, 5), (_answers.Count, _session.Count));
        TakeLog();
    }

    [Fact]
    public void Another_player_has_another_catalog()
    {
        Ask();
        Answer(Catalog("a"));
        SignIn("key", player: "ben");
        Ask();
        Assert.Equal((1, 2), (_answers.Count, _session.Count));
        TakeLog();
    }

    [Fact]
    public void A_program_for_one_series_asks_for_that()
    {
        Configure("""{ "standalone": true, "seriesId": "a", "excludeSeriesIds": ["b"], "prod-app-id": "lyrra" }""");
        Ask();
        Assert.Equal(("a", "b", Request.Verb.GET), (_session.Last!.FormFields!["series"], _session.Last.FormFields["exclude_series"], _session.Last.Method));
        Answer(null);
        Configure("""{ "standalone": true, "seriesId": "a", "excludeSeriesIds": ["b", "c"], "prod-app-id": "lyrra" }""");
        TakeLog();
        Ask();
        Assert.Equal((2, 1), (_answers.Count, _session.Count));
        Assert.Contains("multiple params of the same name", string.Join(' ', TakeLog()));
    }

    [Fact]
    public void Without_a_hub_there_is_no_catalog()
    {
        CatalogProvider.Cleanup();
        GameManager.UX = null;
        Ask();
        Assert.Equal([null], _answers);
        TakeLog();
    }

    private static void Configure(string section)
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson($$"""{ "lyrra": {{section}} }""");
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
    }

    private static string Catalog(string id) => Json.Write(Root(Series(id, true, Season("s", 1, true, Episode("e", 1)))));

    private string Series => string.Join(' ', _answers[^1]!.Series.Select(static series => series.Identifier));

    private void Ask(bool force = false) => CatalogProvider.Instance.GetCatalog(_answers.Add, force);

    private void Answer(string? text, string? error = null)
    {
        _session.Answer(text, text is null ? error ?? "500 Error" : null);
        Engine.Run(frames: 10);
    }

    private void SignIn(string? token, string player = "ann")
    {
        PlatformRecorder.Send(RecordedGame.StateEvent(token is null ? "{}" : $$"""
            { "currentProfile": { "playerId": "{{player}}", "ormelleAccessToken": "{{token}}" }, "previousProfile": { "playerId": "ann" } }
            """));
        Engine.Run(frames: 3);
    }

    /// <summary>Answers when the test says so.</summary>
    private sealed class Session : HubSession
    {
        private Action<Response?>? _callback;

        public int Count { get; private set; }

        public Request? Last { get; private set; }

        public override void ProcessUserRequest(UserRequestType type, Request request, Action<Response?>? callback) =>
            (Count, Last, _callback) = (Count + 1, request, callback);

        public void Answer(string? text, string? error) =>
            _callback!(new Response(Last, text, new Dictionary<string, string> { ["Content-Length"] = "1" }, error));
    }
}
