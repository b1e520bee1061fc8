using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Assets;
using Stage.Device;
using Stage.Tests;
using Stage.Web;
using Xunit;

namespace Lyrra.Tests.Platform;

public sealed class AssetManagerTests : ContentTest
{
    private readonly List<string> _events = [];

    public AssetManagerTests()
    {
        foreach (char name in "abc") Write($"{name}.json", """{ "data": "Note", "fields": { "text": "here" } }""");
        Write("broken.json", """{ "data": "Note", "fields": { "text": [ } }""");
        Telemetry.AddTelemetryProvider(new Provider(_events));
    }

    /// <summary>Whatever happens to loads, listeners hear of each one's beginning and end, callers once, and nothing stays in the books.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Every_load_ends_once(int seed)
    {
        var random = new Random(seed);
        var open = new Dictionary<string, int>();
        var loads = new List<(AssetHandle<Note> Handle, int[] Calls, bool WasReleased)>();
        void Begin(Operation handle, string? key) => open[key!] = open.GetValueOrDefault(key!) + 1;
        void End(Operation handle, string? key) => open[key!]--;
        AddressablesManager.OnAssetBeginLoad += Begin;
        AddressablesManager.OnAssetEndLoad += End;

        for (int step = 0; step < 400; step++)
        {
            switch (random.Next(10))
            {
                case < 6:
                    string key = new[] { "a", "b", "c", "broken", "missing" }[random.Next(5)];
                    int[] calls = [0];
                    Action<AssetHandle<Note>>? callback = random.Next(3) switch
                    {
                        0 => null,
                        1 => _ => calls[0]++,
                        _ => _ => throw new InvalidOperationException($"Mistake {++calls[0]} of the caller."),
                    };
                    if (callback is null) calls[0] = 1;
                    AssetHandle<Note> handle = random.Next(2) == 0
                        ? AddressablesManager.LoadAssetAsync(key, callback)
                        : AddressablesManager.LoadAssetAsyncForCVML(key, callback);
                    loads.Add((handle, calls, false));
                    break;
                case 6 when loads.Count > 0:
                    int i = random.Next(loads.Count);
                    loads[i] = loads[i] with { WasReleased = loads[i].WasReleased || !loads[i].Handle.IsDone };
                    AddressablesManager.CancelAssetRequest(loads[i].Handle);
                    break;
                case 7 when random.Next(5) == 0:
                    loads = [.. loads.Select(load => load with { WasReleased = load.WasReleased || !load.Handle.IsDone })];
                    AddressablesManager.Cleanup();
                    break;
                case 8 when random.Next(5) == 0: AddressablesManager.ReleaseCVMLHandlers(); break;
                default: Engine.Run(frames: 1); break;
            }
        }
        RunUntil(() => loads.TrueForAll(load => load.Handle.IsDone));
        AddressablesManager.Cleanup();
        AddressablesManager.OnAssetBeginLoad -= Begin;
        AddressablesManager.OnAssetEndLoad -= End;

        Assert.All(open, key => Assert.Equal(0, key.Value));
        // Without a callback there was nothing to count.
        Assert.All(loads, load => Assert.True(load.Calls[0] == 1 || load.WasReleased && load.Calls[0] == 0));
        Assert.Equal(0, AddressablesManager.HeldCount);
        TakeLog();
    }

    [Fact]
    public void Loads_that_are_given_back_keep_no_memory()
    {
        Note kept = AddressablesManager.LoadAssetAsync<Note>("a").Wait()!;
        AddressablesManager.EnableLog = false;
        Repeat(1000);
        long before = ManagedHeap.Measure();
        Repeat(100_000);
        Assert.InRange(ManagedHeap.Measure() - before, long.MinValue, 100_000);
        GC.KeepAlive(kept);

        static void Repeat(int times)
        {
            for (int i = 0; i < times; i++) AddressablesManager.LoadAssetAsyncForCVML<Note>("a").Cancel();
        }
    }

    [Fact]
    public void A_missing_key_has_failed_when_the_call_returns()
    {
        OperationStatus? status = null;
        AddressablesManager.LoadAssetAsync<Note>("A", handle => status = handle.Status);
        Assert.Equal(OperationStatus.Failed, status);
        AddressablesManager.LoadAssetAsync<Note>("ui/dialogs/messagebox");
        Assert.Equal(["error_internal error_code=AddressablesLoadError"], _events);
        Assert.Equal(3, TakeLog().Count);
    }

    [Fact]
    public void Nothing_can_be_asked_for_before_the_program_has_begun()
    {
        AddressablesManager.Start(Engine);
        Assert.Equal("Not initialized", Assert.Throws<InvalidOperationException>(() => AddressablesManager.Exists("a")).Message);
        Engine.Run(frames: 1);
        Assert.Equal((true, false, false), (AddressablesManager.Exists("a"), AddressablesManager.Exists("A"), AddressablesManager.Exists(1)));
    }

    [Fact]
    public void A_program_without_content_says_where_it_should_be()
    {
        Directory.Delete(Path.Combine(Folder, "content"), recursive: true);
        Assert.Contains(Engine.Assets.Folder, Assert.Throws<DirectoryNotFoundException>(() => AddressablesManager.Start(Engine)).Message);
    }

    [Fact]
    public void Waiting_ends_with_the_last_load_or_gives_all_back()
    {
        int calls = 0;
        AddressablesManager.WaitForAssets([], _ => calls++);
        Assert.Equal(1, calls);

        AssetHandle<Note>[] kept = Load("a", "b"), given = Load("c", "a");
        using var cancellation = new CancellationTokenSource();
        AddressablesManager.WaitForAssets(kept, _ => calls++);
        AddressablesManager.WaitForAssets(given, _ => calls++, cancellation);
        cancellation.Cancel();
        Assert.Equal(1, calls);
        RunUntil(() => calls == 2 && Array.TrueForAll(given, handle => !handle.IsValid));
        Assert.Equal(["here", "here"], kept.Select(handle => handle.Result!.Text));

        static AssetHandle<Note>[] Load(params string[] keys) => Array.ConvertAll(keys, key => AddressablesManager.LoadAssetAsync<Note>(key));
    }

    /// <summary>Screens of the hub load their pictures the same way while an episode goes.</summary>
    [Fact]
    public void The_end_of_an_episode_lets_running_loads_deliver()
    {
        string? text = null;
        AssetHandle<Note> handle = AddressablesManager.LoadAssetAsyncForCVML<Note>("a", done => text = done.Result?.Text);
        AddressablesManager.ReleaseCVMLHandlers();
        RunUntil(() => !handle.IsValid);
        Assert.Equal("here", text);
    }

    [Fact]
    public void An_asset_that_was_left_while_it_loaded_stays_away()
    {
        int calls = 0;
        var asset = new CVAddressableAsset<Note> { address = "a" };
        asset.Load(() => calls++);
        asset.Unload();
        RunUntil(() => calls == 1);
        Assert.Equal((null, false), (asset.Asset, asset.IsLoaded));

        asset.Load(() => calls++);
        RunUntil(() => calls == 2);
        Assert.Equal(("here", true), (asset.Asset!.Text, asset.IsLoaded));
        asset.address = "missing";
        asset.Unload();
        asset.Load(() => calls++);
        Assert.Equal((3, null, true), (calls, asset.Asset, asset.IsLoaded));
        Assert.EndsWith("for stability we will continue as if it loaded.", TakeLog()[^1]);
    }

    [Theory]
    [InlineData("C", "C; A; B")]
    [InlineData(null, "A; B")]
    public void Headers_of_one_name_are_joined(string? carried, string sent)
    {
        var request = new WebRequest("http://host/");
        if (carried is not null) request.SetHeader("X", carried);
        AddressablesManager.AuthHeaders = [new("X", "A"), new("X", "B")];
        AddressablesManager.WebRequestOverride(request);
        AddressablesManager.AuthHeaders = null;
        Assert.Equal(sent, request.GetHeader("X"));
    }

    [Theory]
    [InlineData("/ProtoDataCache/manifest.json", "/ProtoDataCache/manifest.json")]
    [InlineData("https://host/data/1", "/host/data/1")]
    [InlineData("https://host/../../x", null)]
    [InlineData("../x", null)]
    public void Cached_files_stay_in_the_program_s_folder(string address, string? path)
    {
        string root = Application.PersistentFolder.Replace('\\', '/');
        if (path is null) Assert.Throws<ArgumentException>(() => AddressablesManager.GetCachePath(address));
        else Assert.Equal(root + path, AddressablesManager.GetCachePath(address));
    }

    [Fact]
    public void A_catalog_whose_packed_copy_is_damaged_comes_from_its_address()
    {
        string source = Path.Combine(Folder, "story"), catalog = Path.Combine(Folder, "assets.json");
        Directory.CreateDirectory(source);
        File.WriteAllText(Path.Combine(source, "d.json"), """{ "data": "Note", "fields": { "text": "far" } }""");
        new CatalogBuilder(Engine.Assets).Build(source, catalog);
        Directory.CreateDirectory(Engine.Assets.RuntimeFolder);
        File.WriteAllText(Path.Combine(Engine.Assets.RuntimeFolder, "assets.json"), "damaged");
        using var server = new LoopbackServer(_ => LoopbackServer.Answer(File.ReadAllBytes(catalog)));

        string name = $"{server.Address}/https://assets.json";
        bool? isLoaded = null;
        AddressablesCatalogManager.LoadContentCatalogAsync(name, loaded => isLoaded = loaded);
        RunUntil(() => isLoaded is not null);
        AddressablesManager.UpdateAddressablesAssetsCache();
        Assert.Equal((true, true), (isLoaded, AddressablesManager.Exists("d")));
        Assert.StartsWith("LoadContentCatalogAsync failed!", Assert.Single(TakeLog()));

        AddressablesCatalogManager.RemoveResourceLocator(name);
        Assert.False(AddressablesManager.Exists("d"));
        AddressablesCatalogManager.LoadContentCatalogAsync("", loaded => isLoaded = loaded);
        Assert.False(isLoaded);
        Assert.Equal(["Missing catalogName."], TakeLog());
    }

    [Fact]
    public void What_the_web_said_is_found_behind_other_errors()
    {
        Application.IsReachable = false;
        Operation<AssetCatalog> load = Engine.Assets.LoadCatalog("http://host/assets.json");
        RunUntil(() => load.IsDone);
        Assert.Equal(AddressableDownloadFailures.NoInternetConnection, load.TryGetDownloadErrorEnum());
        Assert.Equal(AddressableDownloadFailures.Default, AddressablesManager.LoadAssetAsync<Note>("a").TryGetDownloadErrorEnum());
    }

    public sealed class Note : DataAsset
    {
        public string Text = "";
    }

    internal sealed class Provider(List<string> events) : ICVTelemetryProvider
    {
        public TelemetryScope Scope => TelemetryScope.Corvane;

        public void Publish(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters) =>
            events.Add(data!.TryGetValue("error_code", out object? code) ? $"{name} error_code={code}" : name);

        public void PublishImmediately(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters)
        {
        }

        public bool ScopeMatches(TelemetryScope scope) => scope == Scope;

        public void StartSession(string? newPlayerId)
        {
        }

        public void StopSession()
        {
        }

        public void PauseSession(bool isPaused)
        {
        }

        public void PublishCachedEvents()
        {
        }

        public void ResetEventSequenceCount()
        {
        }

        public void Shutdown()
        {
        }
    }
}
