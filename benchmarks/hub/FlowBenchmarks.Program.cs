using System;
using System.IO;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Lyrra.Desktop;
using Lyrra.Desktop.Publisher;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Device;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <remarks>
/// The whole program, but for its window. Targets: <see cref="Frame"/> allocates nothing, in the catalog or in a story, but for what
/// decodes the music of the catalog on its own thread; <see cref="Rounds"/>, which plays the first story and leaves it twenty times, leaves at
/// most 5 % more memory than there was after the second time.
/// </remarks>
public partial class FlowBenchmarks
{
    private string _folder = null!;
    private ContentServer? _server;
    private ICatalogProviderSeriesEntry _series = null!;

    [GlobalSetup(Targets = [nameof(Frame), nameof(Rounds)])]
    public void StartProgram()
    {
        Log.Output = null;
        _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(),
            Components = [typeof(StringTableManager).Assembly, typeof(ContentServer).Assembly],
            Application = new ApplicationSettings { PlatformName = "Android", PersistentFolder = _folder },
        });
        _server = ContentServer.StartIfNeeded(_engine.Assets);
        PublisherPlatform.Start(_engine, SaveService.FlushQueues).SignInAtStart("Ann");
        SaveService.Start(_engine, new OrmelleSaveServiceImplementation(static () => CVOrmelleManager.SDK, static (_, _, _) => { }));
        AddressablesManager.Start(_engine);
        StringTableManager.Instance.Tables = new EngineStringTables(_engine.Localizer);
        _engine.Scenes.Load(HubBoot.BootSceneName);
        RunUntil<CatalogLandingFlowState>();
        Settle();
        _series = (ICatalogProviderSeriesEntry)Wait(CatalogProvider.Instance!.GetCatalog(false))!.GetEntryFromIdentifier("lantern")!;
    }

    [GlobalCleanup(Targets = [nameof(Frame), nameof(Rounds)])]
    public void EndProgram()
    {
        _engine.Dispose();
        _server?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    [Arguments("catalog")]
    [Arguments("story")]
    public void Frame(string place)
    {
        if (place == "story" && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState)
        {
            Play();
            Settle();
        }

        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void Rounds()
    {
        long second = 0, last = 0;
        for (int round = 1; round <= 20; round++)
        {
            Play();
            EpisodeFlowStateHelper.ExitToHub(((IEpisodeFlowState)HubFlow.Instance.CurrentFlowState!).EpisodeEntry);
            RunUntil<CatalogLandingFlowState>();
            if (round is 2 or 20) (second, last) = (last, GC.GetTotalMemory(forceFullCollection: true));
        }

        Console.WriteLine($"// Memory: {(double)last / second:P1} of that after the second time");
    }

    private void Play()
    {
        EpisodeFlowStateHelper.LoadEpisode(_series);
        RunUntil<PlayingEpisodeFlowState>();
    }

    private void RunUntil<T>() where T : IHubFlowStateAsync
    {
        while (HubFlow.Instance.CurrentFlowState is not T || EpisodeFlowStateHelper.IsUnderWay) _engine.Run(frames: 1);
        _engine.Run(frames: 60);
    }

    /// <summary>Pictures come from the disk in their own time, and a page has something to say at first.</summary>
    private void Settle()
    {
        for (long start = Environment.TickCount64; Environment.TickCount64 - start < 5_000;) _engine.Run(frames: 60);
    }
}
