using System;
using System.Threading.Tasks;
using BenchmarkDotNet.Attributes;
using Ormelle;
using Stage;
using Stage.Bridge;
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
        JavaClasses.Register("com.ormelle.engine.api.OmEngineSdk", typeof(MemoryPlatform));
        Save().Wait();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public string Encode() => Convert.ToBase64String(_data);

    /// <summary>What the frame waits for.</summary>
    [Benchmark]
    public void SaveCall() => OrmelleCloudSave.SaveSlot("unanswered", _slot);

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

    /// <summary>Keeps one slot as bytes, and answers within the call.</summary>
    public sealed class MemoryPlatform
    {
        private byte[] _kept = [];

        public void init(JavaObject context)
        {
        }

        public void registerOrmelleCallback(JavaObject callback)
        {
        }

        public object? getCrashReporterConfig() => null;

        public string getOmgSdkVersion() => "";

        public void saveSlot(string id, string data, JavaObject callback)
        {
            if (id == "unanswered") return;
            _kept = Convert.FromBase64String(data);
            callback.Call("onResult", new Answer(null));
        }

        public void readSlot(string id, JavaObject callback) =>
            callback.Call("onResult", new Answer(new Side(Convert.ToBase64String((byte[])_kept.Clone()))));
    }

    public sealed record Answer(Side? Remote)
    {
        public int Status => 0;

        public string? Description => null;

        public Side? Local => null;
    }

    public sealed record Side(string Data)
    {
        public string ServerTimestamp => "";
    }
}
