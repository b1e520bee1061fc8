using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Text;
using CV.Core;
using CV.Hub.Core;
using CV.Ivra;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Simulation;

/// <summary>Data sets from a server, from folders and from the cache.</summary>
public sealed class DownloadTests : EngineTest
{
    private static readonly byte[] _set =
        CVSerializer.Serialize(new GameProtoData { GlobalFunctions = [], IsBase = true }, SerializableTypes.Instance).Bytes!;

    private readonly Dictionary<string, byte[]> _files = new() { ["/v1"] = _set, ["/v2"] = _set };
    private readonly LoopbackServer _server;
    private readonly LoadManager _manager = new();
    private bool _isDown;

    public DownloadTests()
    {
        _server = new LoopbackServer(request =>
        {
            if (_isDown) return LoopbackServer.Answer([], 503);
            return _files.TryGetValue(request.Split(' ')[1], out byte[]? file) ? LoopbackServer.Answer(file) : LoopbackServer.Answer([], 404);
        });
        GameContentManager.AssetsRoot = _server.Address;
        Engine.Steps.Add(FrameSlot.Input, 0, _manager.Update);
    }

    public override void Dispose()
    {
        LoadManager.AuthHeaders = null;
        GameProtoData.ClearLoadedData();
        GameContentManager.AssetsRoot = null;
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_set_comes_from_the_server_once()
    {
        for (int i = 0; i < 3; i++)
        {
            Assert.True(Load("a", "v1"));
            Unload("a");
            Assert.Null(GameProtoData.LoadedData);
        }

        Assert.Single(_server.Requests);
        Assert.True(Load("a", "v2"));
        Assert.False(ProtoDataCache.VersionExists("v1"));
    }

    [Fact]
    public void A_failed_load_can_be_tried_again()
    {
        _isDown = true;
        Assert.False(Load("a", "v1"));
        Assert.Equal(5, _server.Requests.Count);
        Assert.StartsWith("Error while downloading assets from", Assert.Single(TakeLog()));
        _isDown = false;
        Assert.True(Load("a", "v1"));
    }

    [Fact]
    public void A_set_comes_over_a_line_that_breaks_off()
    {
        int part = _set.Length / 7 + 1;
        using var server = new LoopbackServer(request =>
        {
            int from = request.Split("Range: bytes=") is [_, var range] ? int.Parse(range.Split('-')[0]) : 0;
            return [.. LoopbackServer.Answer(_set.AsSpan(from), from > 0 ? 206 : 200).SkipLast(Math.Max(0, _set.Length - from - part))];
        });
        GameContentManager.AssetsRoot = server.Address;
        Assert.True(Load("a", "v1"));
        Assert.Equal(7, server.Requests.Count);
    }

    [Fact]
    public void A_set_that_is_missing_is_asked_for_once()
    {
        Assert.False(Load("a", "gone"));
        Assert.Equal((1, 1), (_server.Requests.Count, _manager.MissingFiles));
        Assert.Single(TakeLog());
    }

    [Fact]
    public void What_holds_no_set_fails_and_leaves_the_current_one()
    {
        Assert.True(Load("good", "v1"));
        GameProtoData? current = GameProtoData.LoadedData;
        _files["/noise"] = new byte[1000];
        new System.Random(1).NextBytes(_files["/noise"]);
        _files["/empty"] = [];
        foreach (string version in new[] { "noise", "empty" })
        {
            Assert.False(Load(version, version));
            Assert.StartsWith($"Error loading ProtoData from request: FetchData({_server.Address}/{version})\n", Assert.Single(TakeLog()));
            Assert.False(ProtoDataCache.VersionExists(version));
        }

        Assert.Same(current, GameProtoData.LoadedData);
    }

    [Fact]
    public void A_damaged_file_of_the_cache_is_fetched_again()
    {
        Assert.True(Load("a", "v1"));
        Unload("a");
        string path = ProtoDataCache.PathFromVersion("v1")!;
        File.WriteAllBytes(path, _set[..^3]);
        Assert.True(Load("a", "v1"));
        Assert.Equal(_set, File.ReadAllBytes(path));
        Assert.Single(TakeLog());
        Unload("a");

        // The file is deleted between the request and the load.
        using (_manager.StartUpdate())
        {
            _manager.Start(_manager.RequestLoadProtoData("a", "v1"));
            File.Delete(path);
        }

        Assert.True(Load("a", "v1"));
        Assert.Single(TakeLog());
        Assert.Equal(3, _server.Requests.Count);
    }

    [Theory]
    [InlineData("plain")]
    [InlineData("with 100%20 #1?")]
    public void A_folder_serves_as_well(string name)
    {
        // Windows has no names with "?".
        if (OperatingSystem.IsWindows()) name = name.Replace("?", "");
        string folder = Directory.CreateTempSubdirectory(name).FullName;
        File.WriteAllBytes(Path.Combine(folder, "v1"), _set);
        GameContentManager.AssetsRoot = folder;
        Assert.True(Load("a", "v1"));
        Assert.False(ProtoDataCache.VersionExists("v1"));
        Assert.False(Load("b", "none"));
        Assert.Single(TakeLog());
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void An_address_that_makes_no_sense_fails_the_load()
    {
        GameContentManager.AssetsRoot = "http://:";
        Assert.False(Load("a", "v1"));
        Assert.Contains("Malformed URL", Assert.Single(TakeLog()), StringComparison.Ordinal);
    }

    [Fact]
    public void Secrets_that_share_a_name_are_sent_together()
    {
        LoadManager.AuthHeaders = [("Pass", "1"), ("Pass", "2")];
        Load("a", "v1");
        Assert.Contains("Pass: 1; 2\r\n", _server.Requests.Single(), StringComparison.Ordinal);
    }

    /// <summary>The first answer stops after "abc" of "abcdef".</summary>
    [Theory]
    [InlineData("", "206", "Content-Range: bytes 3-5/6", "def", "abcdef", 2)]
    [InlineData("ETag: \"1\"", "206", "Content-Range: bytes 3-5/6", "def", "abcdef", 2)]
    [InlineData("ETag: \"1\"", "200", "ETag: \"2\"", "ghi", "ghi", 2)]
    [InlineData("", "206", "Content-Range: bytes 1-5/6", "bcdef", "again", 3)]
    [InlineData("", "416", "Content-Range: bytes */2", "", "again", 3)]
    public void A_stopped_download_goes_on_where_it_was(string tag, string status, string headers, string body, string expected, int requests)
    {
        int number = 0;
        using var server = new LoopbackServer(request => ++number switch
        {
            1 => $"HTTP/1.1 200 \r\n{Line(tag)}Content-Length: 6\r\n\r\nabc|",
            2 => $"HTTP/1.1 {status} \r\n{Line(headers)}Content-Length: {body.Length}\r\n\r\n{body}",
            _ => "HTTP/1.1 200 \r\nContent-Length: 5\r\n\r\nagain",
        });
        LoadManager.DataRequest download = _manager.GetDataRequest(server.Address, 0);
        Start(download);
        RunUntil(() => ((LoadManager.DownloadRequest)download).ReceivedBytes == 3);
        download.Stop();
        Assert.Equal(("abc", LoadManager.DataRequest.State.Stopped), (TextOf(download), download.CurrentState));
        Start(download);
        RunUntil(() => download.CurrentState == LoadManager.DataRequest.State.Completed);
        Assert.Equal((expected, requests), (TextOf(download), server.Requests.Count));
        string second = server.Requests.ElementAt(1);
        Assert.Contains("Range: bytes=3-\r\n", second, StringComparison.Ordinal);
        Assert.Equal(tag.Length > 0, second.Contains("If-Range: \"1\"\r\n", StringComparison.Ordinal));
    }

    [Fact]
    public void Packaged_files_share_a_limit()
    {
        string zip = Path.Combine(Stage.Device.Application.PersistentFolder, "files.zip");
        using (ZipArchive archive = ZipFile.Open(zip, ZipArchiveMode.Create))
        {
            foreach (string name in new[] { "a", "b", "c", "d" })
            {
                using Stream entry = archive.CreateEntry(name).Open();
                entry.Write(Encoding.UTF8.GetBytes(name));
            }
        }

        LoadManager.DataRequest Request(string name, long size, uint priority)
        {
            LoadManager.DataRequest request = _manager.GetDataRequest($"jar:file://{zip}!/{name}", size);
            using (_manager.StartUpdate())
            {
                _manager.Start(new LoadManager.Request(request));
                _manager.SetLoadPriority(new LoadManager.Request(request), priority);
            }

            return request;
        }

        LoadManager.DataRequest first = Request("a", 8_000_000, 1), lower = Request("b", 4_000_000, 0);
        Assert.Equal(("InProgress", "NotLoaded"), ($"{first.CurrentState}", $"{lower.CurrentState}"));
        LoadManager.DataRequest higher = Request("c", 4_000_000, 2);
        Assert.Equal(("Stopped", "InProgress"), ($"{first.CurrentState}", $"{higher.CurrentState}"));
        LoadManager.DataRequest large = Request("d", 12_000_000, 3);
        RunUntil(() => new[] { first, lower, higher, large }.All(request => request.Data.Size == 1));
    }

    private static string TextOf(LoadManager.DataRequest request)
    {
        using var reader = new StreamReader(request.Data.ToStream());
        return reader.ReadToEnd();
    }

    private static string Line(string header) => header.Length == 0 ? "" : header + "\r\n";

    private bool Load(string id, string version)
    {
        bool? isLoaded = null;
        using (_manager.StartUpdate())
        {
            LoadManager.Request parent = _manager.RequestInvoke(request => isLoaded = request.Status == LoadManager.Status.Completed);
            _manager.AddDependency(parent, _manager.RequestLoadProtoData(id, version));
            _manager.Start(parent);
        }

        RunUntil(() => isLoaded is not null);
        return isLoaded!.Value;
    }

    private void Unload(string id)
    {
        using (_manager.StartUpdate()) _manager.Start(_manager.RequestUnloadProtoData(id));
    }

    private void Start(LoadManager.RequestState request)
    {
        using (_manager.StartUpdate()) _manager.Start(new LoadManager.Request(request));
    }
}
