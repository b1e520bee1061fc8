/*
 * Compares saving a story through the hub with serializing the same data directly. SetUp fills one
 * simulation, puts its bytes under five episodes both in _state and in the hub's project state,
 * and requests Playing as the flow state. Serialize then works on _state and SaveGame on the hub,
 * while Flush empties the save queues between iterations. Work that needs frames moves on only
 * while Run is called, so waiting here means running the engine in a loop.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.SaveState;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Platform;
using Task = System.Threading.Tasks.Task;

namespace Lyrra.Benchmarks;

/// <summary>
/// A story saves itself: a simulation of 5 MB, into a record with four others of that size. Target: <see cref="SaveGame"/> takes at most 1.2
/// times as long as <see cref="Serialize"/>, which only writes both.
/// </summary>
[MemoryDiagnoser]
public partial class FlowBenchmarks
{
    private const int Objects = 60_000;

    /// <summary>
    /// SetUp creates this engine and CleanUp disposes it; StartProgram instead borrows the one that
    /// belongs to its ProgramRun.
    /// </summary>
    private Engine _engine = null!;
    private ICatalogProviderEpisodeEntry[] _episodes = null!;
    private ContentProjectState _state = null!;
    private HubUX _hub = null!;
    private ScriptedSim _sim = null!;

    [GlobalSetup(Targets = [nameof(Serialize), nameof(SaveGame)])]
    public void SetUp()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        SaveService.Start(_engine, new NoSlots());
        _hub = new HubUX();
        GameManager.UX = _hub;
        _hub.BindToSession(GameManager.Session = new HubSession());
        _state = new ContentProjectState();
        _episodes = [.. CatalogDataModelFactory.CreateRoot(Json.Read(CatalogBenchmarks.Write(1)), "default_catalog")!.Series[0].Seasons[0].Episodes.Take(5)];

        var rat = new ProtoScriptedObject { Name = "rat", ProtoID = 1, Values = new() { Values = new() { ["hp"] = new ProtoIntValue() } } };
        var proto = new ProtoSimulation { Name = "story", ProtoID = 2 };
        GameProtoData.LoadData("benchmark", new GameProtoData
        {
            ProtosByID = new() { [1] = rat, [2] = proto },
            Extensions = new() { ["lantern"] = new ProtoMap { ProtoObjects = new() { ["ux_sim"] = new ProtoUXSimulation { Sim = proto } } } },
        });
        // This sim belongs to the first episode, the same one that Playing names and Serialize
        // writes.
        _sim = Wait(_hub.LoadOrSpawnSim(_episodes[0]))!.Sim!;
        _sim.Process(() =>
        {
            for (int i = 0; i < Objects; i++) _sim.CreateSimObject(null, rat);
        });
        byte[] saved = CVSerializer.Serialize(_sim, SerializableTypes.Instance).Bytes!;
        Console.WriteLine($"// Bytes: {saved.Length}");
        foreach (ICatalogProviderEpisodeEntry episode in _episodes)
        {
            // Five episodes hold five separate arrays, about 25 MB at 5 MB each. Both records are
            // handed the same array for an episode, so they start out equal.
            byte[] own = [.. saved];
            _state.SetEpisodeSim(("series0", "series0-1", episode.Identifier), own);
            _hub.ContentProjectState!.SetEpisodeSim(("series0", "series0-1", episode.Identifier), own);
        }

        _ = HubFlow.Instance.RequestFlowStateAsync(new Playing(_episodes[0]));
    }

    [GlobalCleanup(Targets = [nameof(Serialize), nameof(SaveGame)])]
    public void CleanUp()
    {
        // The UX and the loaded protos hang on static members, which disposing the engine would
        // not clear by itself.
        _hub.Reset();
        GameManager.UX = null;
        GameProtoData.ClearLoadedData();
        _engine.Dispose();
    }

    /// <summary>Saves wait for their turn, and would pile up.</summary>
    [IterationCleanup(Targets = [nameof(Serialize), nameof(SaveGame)])]
    public void Flush()
    {
        Task flush = SaveService.FlushQueues();
        while (!flush.IsCompleted) _engine.Run(frames: 1);
    }

    [Benchmark(Baseline = true)]
    public byte[] Serialize()
    {
        // The series and season keys must match those in SetUp, so that this lands on the first
        // episode's entry and the record stays at five. The simulation is written first, then the
        // record that contains its bytes.
        _state.SetEpisodeSim(("series0", "series0-1", _episodes[0].Identifier), CVSerializer.Serialize(_sim, SerializableTypes.Instance).Bytes);
        return CVSerializer.Serialize(_state, SerializableTypes.Instance).Bytes!;
    }

    /// <summary>
    /// The task is dropped, so only the work up to the call's return is timed; Flush waits for the
    /// queues.
    /// </summary>
    [Benchmark]
    public void SaveGame() => _ = _hub.SaveGame();

    /// <summary>
    /// There is no time limit: a task that never completes keeps this looping. A failed task ends
    /// the loop, and Result then throws its exception.
    /// </summary>
    private T Wait<T>(Task<T> task)
    {
        while (!task.IsCompleted) _engine.Run(frames: 1);
        return task.Result;
    }

    private sealed class Playing(ICatalogProviderEpisodeEntry episode) : IHubFlowStateAsync, IEpisodeFlowState
    {
        public ICatalogProviderEpisodeEntry? EpisodeEntry => episode;

        public EpisodeLoadParams? EpisodeLoadParams => null;

        public bool Initialize(object?[]? initData) => true;

        public Task Enter(IHubFlowStateAsync? prevState) => Task.CompletedTask;

        public Task Exit(IHubFlowStateAsync nextState) => Task.CompletedTask;
    }

    /// <summary>
    /// Keeps nothing: reads find no slot, while writes and deletes succeed at once, so no disk time
    /// enters the measurement.
    /// </summary>
    private sealed class NoSlots : ISaveServiceImplementation
    {
        public string? GlobalKeyPrefix { get; set; }

        public Task<SaveServiceReadResult> Read(string key) =>
            Task.FromResult(new SaveServiceReadResult(false, StatusCode.ErrorUnknownSlotId, null, null, key));

        public Task<SaveServiceWriteResult> Write(string key, byte[]? data) => Task.FromResult(new SaveServiceWriteResult(true, StatusCode.Ok, null, key));

        public Task<SaveServiceDeleteResult> Delete(string key) => Task.FromResult(new SaveServiceDeleteResult(true, StatusCode.Ok, null, key));

        public void ResolveConflict(string key, bool keepLocal)
        {
        }
    }
}
