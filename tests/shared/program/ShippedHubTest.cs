using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Engine;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Lyrra.Desktop.Tests.Stories;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The program with its catalog, as it ships: on the real platform, and over real sockets.</summary>
public abstract class ShippedHubTest : PublisherTest
{
    private ContentServer? _server;

    /// <summary>The first scene's load.</summary>
    protected Operation<Scene> Boot { get; private set; } = null!;

    /// <summary>The dialogs on display.</summary>
    protected static string Dialogs
    {
        get
        {
            List<DialogBase> dialogs = [];
            Engine.Current.Scenes.FindAll(dialogs);
            return string.Join(' ', dialogs.Where(static dialog => dialog.IsShowing).Select(static dialog => dialog.GetType().Name).Order());
        }
    }

    private protected override bool IsBusy => ProgramRun.IsBusy;

    public override void Dispose()
    {
        base.Dispose();
        _server?.Dispose();
    }

    private protected override void StartHub(Engine engine)
    {
        _server?.Dispose();
        _server = ContentServer.StartIfNeeded(engine.Assets);
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        Boot = engine.Scenes.Load(HubBoot.BootSceneName);
    }

    /// <inheritdoc cref="EngineTest.RunUntil"/>
    protected static void RunUntil(Func<bool> hasHappened, [CallerArgumentExpression(nameof(hasHappened))] string what = "") => EngineTest.RunUntil(
        hasHappened, static () => ProgramRun.IsBusy, static () => $"The player is in {HubFlow.Instance.CurrentFlowState} and sees {Dialogs}.", what);

    /// <summary>Until nothing is on its way there any more.</summary>
    protected static void RunUntil<T>() where T : IHubFlowStateAsync => RunUntil(
        static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is T && !EpisodeFlowStateHelper.IsUnderWay, typeof(T).Name);

    protected ICatalogProviderSeriesEntry FindSeries(string id = "lantern") =>
        (ICatalogProviderSeriesEntry)Wait(CatalogProvider.Instance!.GetCatalog(false))!.GetEntryFromIdentifier(id)!;

    protected static void Play(ICatalogProviderEntry entry)
    {
        EpisodeFlowStateHelper.LoadEpisode(entry);
        RunUntilPlaying();
    }

    protected static void RunUntilPlaying()
    {
        RunUntil<PlayingEpisodeFlowState>();
        RunUntil(static () => Dialogs == "EpisodePlayHudDialog");
    }

    /// <summary>The story of the lantern, as a player does who does something once a second.</summary>
    protected static void PlayToItsEnd()
    {
        var player = new LanternPlayer("post", static () => Engine.Current.Run(frames: 1));
        for (int seconds = 0; HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState; seconds++)
        {
            Assert.True(seconds < 300, "The story stands still.");
            Engine.Current.Run(frames: 60);
            if (HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState) player.GoOn();
        }
    }

    protected static void Leave()
    {
        EpisodeFlowStateHelper.ExitToHub(EpisodeFlowStateHelper.CurrentEpisode);
        RunUntilCatalog();
    }

    protected static void RunUntilCatalog()
    {
        RunUntil<CatalogLandingFlowState>();
        RunUntil(static () => Dialogs == "HubBottomBarDialog HubHudDialog ListingsDialog");
    }
}
