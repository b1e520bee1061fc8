using System;
using System.Threading.Tasks;
using BenchmarkDotNet.Attributes;
using Lyrra.Desktop.Publisher;
using Ormelle;
using Stage;
using Stage.Device;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// A slot of 1 MB on its way to the publisher's platform and back. Targets: <see cref="Save"/> allocates at most 4 times the slot's size and
/// <see cref="Read"/> 5 times; <see cref="SaveCall"/> takes at most 1.5 times as long as <see cref="Encode"/>; 0 bytes for
/// <see cref="Frame"/>.
/// </summary>
[MemoryDiagnoser]
public class SlotBenchmarks
{
    private readonly byte[] _data = new byte[1 << 20];
    private Engine _engine = null!;
    private OrmelleCloudSave.SlotInfo _slot = null!;

    [GlobalSetup]
    public void SetUp()
    {
        new Random(1).NextBytes(_data);
        _slot = new OrmelleCloudSave.SlotInfo(_data);
        Log.Output = null;
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Application = new ApplicationSettings { PlatformName = "Android" },
        });
        PublisherPlatform.Start(_engine, static () => Task.CompletedTask).SignInAtStart("Ann");
        Save().Wait();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public string Encode() => Convert.ToBase64String(_data);

    /// <summary>The part of a save that the frame waits for. A slot without a name is refused, so that no saves pile up.</summary>
    [Benchmark]
    public void SaveCall() => OrmelleCloudSave.SaveSlot("", _slot);

    [Benchmark]
    public Task Save() => OrmelleCloudSave.SaveSlot("a", _slot);

    [Benchmark]
    public Task Read() => OrmelleCloudSave.ReadSlot("a");

    [Benchmark]
    public void Frame()
    {
        ResponseManager.DispatchResponseOnUiThread();
        OrmelleEventSenderImpl.DispatchEventsToGameApp();
    }
}
