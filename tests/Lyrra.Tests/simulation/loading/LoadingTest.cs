using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core;
using CV.Ivra;
using Stage.Tests;

namespace Lyrra.Tests.Simulation;

/// <summary>A test that answers the manager's requests for bytes itself.</summary>
public abstract class LoadingTest : EngineTest
{
    private static readonly byte[] _first = Bytes(new GameProtoData()), _second = Bytes(new GameProtoData { IsBase = true });

    protected LoadingTest()
    {
        GameContentManager.AssetsRoot = "https://stories";
        Manager = NewManager();
    }

    private protected LoadManager Manager { get; set; }

    /// <summary>All that were ever made.</summary>
    private protected List<HeldData> Data { get; } = [];

    private protected List<HeldData> Running { get; } = [];

    public override void Dispose()
    {
        GameProtoData.ClearLoadedData();
        GameContentManager.AssetsRoot = null;
        base.Dispose();
    }

    /// <summary>The server's data under a version: "1" or "2".</summary>
    private protected static byte[] BytesOf(string version) => version == "1" ? _first : _second;

    /// <summary>The version of the registered set.</summary>
    private protected static string? VersionOf(string id) => GameProtoData.GetLoadedData(id) is { } set ? set.IsBase ? "2" : "1" : null;

    private protected LoadManager NewManager() => new()
    {
        CreateDataRequest = (manager, info, resource) =>
        {
            var data = new HeldData(manager, info, resource, Running);
            Data.Add(data);
            return data;
        },
    };

    private static byte[] Bytes(GameProtoData set) => CVSerializer.Serialize(set, SerializableTypes.Instance).Bytes!;

    private protected sealed class HeldData(
        LoadManager manager, LoadManager.RequestInfo info, LoadManager.DataResource resource, List<HeldData> running)
        : LoadManager.DataRequest(manager, info, resource)
    {
        public override LoadManager.DataSource Source => LoadManager.DataSource.Download;

        public void Succeed() => Succeed(BytesOf(URI[^1..]));

        public void Succeed(byte[] bytes)
        {
            running.Remove(this);
            Data = new LoadManager.Data(bytes, bytes.Length);
            CurrentState = State.Completed;
            SetLoaded();
            Manager.RequestFrameUpdate();
        }

        public void Fail()
        {
            running.Remove(this);
            Fail("no answer");
            Manager.RequestFrameUpdate();
        }

        protected override void Load()
        {
            CurrentState = State.InProgress;
            running.Add(this);
        }

        protected override void StopLoad() => running.Remove(this);

        protected override void Unload() => running.Remove(this);
    }
}
