using System;
using System.IO;
using BenchmarkDotNet.Attributes;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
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
    private ProgramRun _program = null!;
    private ICatalogProviderSeriesEntry _series = null!;

    [GlobalSetup(Targets = [nameof(Frame), nameof(Rounds)])]
    public void StartProgram()
    {
        _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
        _program = new ProgramRun(_folder, new NullPlatform());
        _engine = _program.Engine;
        RunUntil<CatalogLandingFlowState>();
        Settle();
        _series = (ICatalogProviderSeriesEntry)Wait(CatalogProvider.Instance!.GetCatalog(false))!.GetEntryFromIdentifier("lantern")!;
    }

    [GlobalCleanup(Targets = [nameof(Frame), nameof(Rounds)])]
    public void EndProgram()
    {
        _program.Dispose();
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
