using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Assets;
using Stage.Drawing;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// The weather office, as the catalog plays it. Targets: <see cref="Enter"/> takes at most 1.5 times as long as <see cref="Read"/>;
/// <see cref="Scene"/> allocates nothing, but for what decodes the music on its own thread, and draws at most 60 times; and the textures of a
/// set need at most 40 MB.
/// </summary>
[MemoryDiagnoser]
public class StoryBenchmarks
{
    /// <summary>Said in the mixing room, to three who stand there.</summary>
    private const string Line = "night_1.mixing_room.let_out";

    private const int Frames = 300;

    private string _folder = null!;
    private SdlPlatform? _window;
    private ProgramRun _program = null!;
    private Engine _engine = null!;
    private Display? _display;
    private ICatalogProviderSeriesEntry _series = null!;

    private static bool IsInCatalog => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState && !EpisodeFlowStateHelper.IsUnderWay;

    private static bool IsPlaying => HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState && !EpisodeFlowStateHelper.IsUnderWay;

    private static ScriptedSim? Office => GameManager.UX?.GetUXSim("marrowfen")?.Sim;

    /// <summary>The view of the stage has brought the set.</summary>
    private static bool Stands => Office?.Roots.FirstOrDefault() is { } stage && GameManager.UX!.Manager?.GetUXForSim(stage) is { } view && Read(view, "shown") != "";

    [GlobalSetup(Targets = [nameof(Read), nameof(Enter)])]
    public void StartProgram() => StartProgram(new NullPlatform());

    [GlobalSetup(Target = nameof(Scene))]
    public void SetTheScene()
    {
        _window = new SdlPlatform(new WindowSettings { Title = "Story", Hidden = true });
        // The costs of the picture itself don't count here.
        StartProgram(new NullPlatform(width: 320, height: 180));
        EpisodeFlowStateHelper.LoadEpisode(_series);
        RunUntil(static () => Office is not null && Read(Office, "beat") != "");
        for (string beat = Read(Office, "beat"); beat != Line; beat = Read(Office, "beat"))
            Office!.ProcessCommandNow(new NamedCommand(Office.Proto!.Commands!.Keys.First(key => key == beat || key.StartsWith($"{beat}."))));
        Office!.Process(static () => ((VarValue)Office.Roots.First().ScriptGet("weather")!).Set("frost"));
        RunUntil(static () => IsPlaying);
        // All is said, and all stand at their places.
        _engine.Run(frames: 1200);
        _program.Device.Graphics = _window.Graphics;
        _display = new Display(_engine);
        _engine.Run(frames: Frames);
        long before = GC.GetAllocatedBytesForCurrentThread();
        _engine.Run(frames: Frames);
        long bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        Console.WriteLine($"// A frame allocates {bytes / Frames} bytes and draws {_display.Device.Counts.DrawCalls} times.");
        foreach (string set in (string[])["landing", "mixing_room", "cellar", "feast"]) Console.WriteLine($"// The textures of {set} need {MeasureSet(set) / 1e6:0.0} MB.");
    }

    [GlobalCleanup]
    public void EndProgram()
    {
        _display?.Dispose();
        _program.Dispose();
        _window?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Each time the chapter comes from the disk.</summary>
    [IterationCleanup(Targets = [nameof(Read), nameof(Enter)])]
    public void Leave()
    {
        if (!IsInCatalog)
        {
            RunUntil(static () => IsPlaying);
            EpisodeFlowStateHelper.ExitToHub(((IEpisodeFlowState)HubFlow.Instance.CurrentFlowState!).EpisodeEntry);
            RunUntil(static () => IsInCatalog);
            _engine.Run(frames: 60);
        }

        Operation<int> unload = _engine.Assets.UnloadUnused();
        RunUntil(() => unload.IsDone);
    }

    /// <summary>The chapter's data, and all its pictures and sounds.</summary>
    [Benchmark(Baseline = true)]
    public void Read()
    {
        string folder = Path.Combine(_engine.Assets.Folder, "stories");
        CVDeserializer.Deserialize(File.ReadAllBytes(Directory.GetFiles(folder, "marrowfen-*")[0]), SerializableTypes.Instance);
        Operation<AssetCatalog> catalog = _engine.Assets.LoadCatalog(Path.Combine(folder, "marrowfen/assets.json"));
        RunUntil(() => catalog.IsDone);
        AssetHandle<EpisodeAssets> assets = _engine.Assets.Load<EpisodeAssets>("marrowfen/night_1");
        assets.Wait();
        assets.Release();
        _engine.Assets.Remove(catalog.Result!);
    }

    /// <summary>From the button until the stage stands behind the loading screen.</summary>
    [Benchmark]
    public void Enter()
    {
        EpisodeFlowStateHelper.LoadEpisode(_series);
        RunUntil(static () => Stands);
    }

    /// <summary>Frost at the window, three puppets, and a speech card that waits.</summary>
    [Benchmark]
    public void Scene() => _engine.Run(frames: 1);

    private static string Read(object? scope, string name) => $"{scope.ScriptGet(name).UnwrapGettable()}";

    private void StartProgram(NullPlatform platform)
    {
        _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
        _program = new ProgramRun(_folder, platform);
        _engine = _program.Engine;
        RunUntil(static () => IsInCatalog);
        _engine.Run(frames: 60);
        System.Threading.Tasks.Task<ICatalogProviderRootEntry?> catalog = CatalogProvider.Instance!.GetCatalog(false);
        RunUntil(() => catalog.IsCompleted);
        _series = (ICatalogProviderSeriesEntry)catalog.Result!.GetEntryFromIdentifier("marrowfen")!;
    }

    private void RunUntil(Func<bool> hasHappened)
    {
        while (!hasHappened()) _engine.Run(frames: 1);
    }

    /// <summary>In bytes, with its smaller copies.</summary>
    private long MeasureSet(string name)
    {
        List<Renderer> renderers = [];
        _engine.Assets.Load<SceneObject>($"marrowfen/sets/{name}").Wait()!.GetAllBelow(renderers, includeInactive: true);
        return renderers.SelectMany(static renderer => renderer.SharedMaterials.Select(static material => material?.MainTexture).Append((renderer as SpriteRenderer)?.Sprite?.Texture))
            .OfType<Texture>().Distinct().Sum(static texture => texture.Width * texture.Height * 4L * 4 / 3);
    }
}
