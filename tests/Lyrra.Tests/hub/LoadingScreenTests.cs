using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Tests.Presentation;
using Stage;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

using Task = System.Threading.Tasks.Task;

/// <summary>Times are in frames: 60 in a second.</summary>
public class LoadingScreenTests : DialogTest, IEventHandler
{
    private static readonly HubLoadingScreenKey _app = HubLoadingScreenKey.AppLoadingKey, _game = HubLoadingScreenKey.GameLoadingKey;

    private readonly List<string> _events = [];

    /// <summary>The answers to all ends, in their order.</summary>
    private readonly List<bool> _ends = [];

    private readonly Dictionary<Operation, string> _keys = [];

    public LoadingScreenTests()
    {
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        UI.RegisterDialogType<HubLoadingDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        UI.RegisterDialogType<EpisodeLoadingDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        GameManager.UX.Manager.AddSubscriber(this);
        HubManager.StandaloneConfig = new InHub();
    }

    private static HubLoadingScreenCoordinator Screens => HubLoadingScreenCoordinator.Instance;

    private int Shown => UI.Transform.Children.Count(static child => child.SceneObject.Get<HubLoadingDialog>() is { IsShowing: true });

    public override void Dispose()
    {
        (GameManager.UX, HubManager.StandaloneConfig) = (null, null);
        HubFlow.Cleanup();
        HubContentProgress.Cleanup();
        base.Dispose();
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event raised)
    {
        if (raised is HubLoadingScreenEvent happened) _events.Add($"{happened.LoadingType} {happened.LoadingScreenKey}");
    }

    [Fact]
    public void A_screen_stays_for_its_time_and_a_bit_after_its_end()
    {
        Assert.True(Screens.BeginLoading(_app));
        Assert.True(Screens.HoldStateChange);
        Engine.Run(frames: 5);
        Assert.Equal((1, false), (Shown, Screens.HoldStateChange));
        End("app_loading");
        Engine.Run(frames: 115);
        Assert.NotNull(Screens.CurrentLoadingModel);
        Engine.Run(frames: 10);
        Assert.Equal((null, 1), (Screens.CurrentLoadingModel, Shown));
        Assert.Equal([true], _ends);
        Engine.Run(frames: 30);
        Assert.Equal(0, Shown);
        Assert.Equal(["Start app_loading", "End app_loading"], _events);
    }

    [Fact]
    public void One_that_is_wanted_again_meanwhile_stays_until_the_next_end()
    {
        Screens.BeginLoading(_app);
        Engine.Run(frames: 5);
        End(_app);
        Engine.Run(frames: 60);
        Assert.True(Screens.BeginLoading(_app));
        Engine.Run(frames: 600);
        Assert.Equal(1, Shown);
        Assert.Equal([false], _ends);
        // A second end takes nothing more away.
        End(_app);
        End(_app);
        Assert.Equal(0, Screens.CurrentLoadingModel!.RefCount);
        Engine.Run(frames: 150);
        Assert.Equal(0, Shown);
        Assert.Equal([false, true, false], _ends);
    }

    [Fact]
    public void Only_one_is_up_and_only_its_own_key_moves_it()
    {
        Screens.BeginLoading(_game, new HubLoadingScreenParams { Status = "Soon", DialogType = typeof(EpisodeLoadingDialog) });
        Assert.False(Screens.BeginLoading(_app));
        Assert.True(Screens.UpdateProgress(_game, 0.7f));
        Assert.Equal((0.7f, ""), (Screens.CurrentLoadingModel!.Progress, Screens.CurrentLoadingModel.Status));
        Screens.UpdateProgress(_game, 0.7f, "Now");
        Assert.Equal((1f, "Now"), (Screens.CurrentLoadingModel.Progress, Screens.CurrentLoadingModel.Status));
        Assert.False(Screens.UpdateProgress(_app, 1));
        Assert.False(Screens.CancelLoading(_game));
        End(_app);
        Assert.Equal([false], _ends);
        Assert.Equal(3, TakeLog().Count);
        // The screen never gets to be seen.
        Screens.ForceCloseLoading();
        Engine.Run(frames: 30);
        Assert.Equal((0, false), (Shown, Screens.HoldStateChange));
        Assert.Empty(UI.Transform.Children);
    }

    /// <summary>Callers that wait for the screen go on without it.</summary>
    [Fact]
    public void A_screen_that_cannot_be_loaded_holds_nothing()
    {
        UI.RegisterDialogType<HubLoadingDialog>(UI.Transform, "broken", DialogMode.Fullscreen);
        Screens.BeginLoading(_app);
        Engine.Run(frames: 10);
        Assert.False(Screens.HoldStateChange);
        End(_app);
        Engine.Run(frames: 130);
        Assert.Null(Screens.CurrentLoadingModel);
        Assert.NotEmpty(TakeLog());
    }

    /// <summary>A story's own screen is looked for first. One that isn't wanted any more then never comes.</summary>
    [Fact]
    public void An_end_also_counts_before_the_screen_has_come()
    {
        foreach (string id in (string[])["a", "s", "e"]) Write($"{id}/page.json", """{ "data": "HubMetaAssetsCatalogEntry" }""");
        HubFlow.Instance.RequestFlowState(new PlayingState(Build(Root(Series("a", true, Season("s", 1, true, Episode("e", 1)))))!.Series[0].Seasons[0].Episodes[0]));
        Engine.Run(frames: 5);
        Screens.BeginStoryLoading();
        Assert.Null(Screens.CurrentLoadingModel);
        End(_game);
        Engine.Run(frames: 60);
        Assert.Null(Screens.CurrentLoadingModel);
        Assert.Equal([false], _ends);
        Screens.BeginStoryLoading();
        RunUntil(() => Shown == 1);
        TakeLog();
    }

    /// <summary>A screen stays until its caller ends it, an episode's until its assets are there. Then nothing is left.</summary>
    [Fact]
    public void Screens_are_there_as_long_as_they_are_needed_and_then_go()
    {
        HubFlow.Instance.RequestFlowState(new PlayingState(null));
        for (int seed = 0; seed < 40; seed++)
        {
            var random = new System.Random(seed);
            List<Operation<string>> assets = [];
            HubLoadingScreenKey? held = null;
            for (int step = 0; step < 60; step++)
            {
                switch (random.Next(10))
                {
                    case <= 2:
                        HubLoadingScreenKey wanted = random.Next(4) == 0 ? _app : _game;
                        if (Screens.BeginLoading(wanted)) held = wanted;
                        break;
                    case <= 4:
                        HubLoadingScreenKey ended = random.Next(4) == 0 ? _app : _game;
                        End(ended);
                        if (held == ended) held = null;
                        break;
                    case <= 6:
                        assets.Add(new Operation<string>());
                        Screens.OnAssetBeginLoad(assets[^1], $"asset {seed} {step}");
                        _keys[assets[^1]] = $"asset {seed} {step}";
                        break;
                    case <= 8 when assets.Count > 0:
                        EndAsset(assets, random.Next(assets.Count));
                        break;
                    case 9 when random.Next(6) == 0:
                        Screens.ForceCloseLoading();
                        held = null;
                        break;
                }

                for (int frame = random.Next(150); frame >= 0; frame--)
                {
                    Engine.Run(frames: 1);
                    if (held is not null) Assert.True(Screens.CurrentLoadingModel?.LoadingKey == held, $"{seed}.{step}: {held} has gone too early.");
                }
            }

            while (assets.Count > 0) EndAsset(assets, 0);
            if (held is not null) End(held);
            Engine.Run(frames: 300);
            Assert.Equal((0, null), (UI.Transform.Children.Count, Screens.CurrentLoadingModel));
        }

        TakeLog();
    }

    private void EndAsset(List<Operation<string>> assets, int index)
    {
        Screens.OnAssetEndLoad(assets[index], _keys[assets[index]]);
        assets.RemoveAt(index);
    }

    private async void End(HubLoadingScreenKey key) => _ends.Add(await Screens.EndLoading(key));

    private sealed class InHub : IStandaloneLyrra
    {
        public bool IsStandAlone => false;

        public string? SeriesId => null;

        public string[]? ExcludeSeriesIds => null;

        public string? ProductionAppId => null;
    }
}
