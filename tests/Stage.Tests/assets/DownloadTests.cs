using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using Stage.Assets;
using Stage.Device;
using Stage.Tests.Web;
using Stage.Web;
using Xunit;

namespace Stage.Tests.Assets;

public class DownloadTests : ContentTest
{
    private readonly LoopbackServer _server;
    private readonly List<string> _news = [];
    private string? _fault;

    /// <summary>What the server does with the first requests for the last page, one after the other.</summary>
    private string[] _line = [];

    private int _lastPageRequests;

    public DownloadTests()
    {
        TestProxy.Use();
        Write("page.json", """{ "data": "Page", "fields": { "next": "last page" } }""");
        Write("last page.json", """{ "data": "Page" }""");
        Write("other.json", """{ "data": "Page", "fields": { "number": 1 } }""");
        new CatalogBuilder(Engine.Assets).Build(Path.Combine(Folder, "content"), Path.Combine(Folder, "served", "catalog.json"));
        Directory.Delete(Path.Combine(Folder, "content"), recursive: true);
        _server = new LoopbackServer(request =>
        {
            string file = Uri.UnescapeDataString(request.Split(' ')[1][1..]);
            if (file == "last page.json" && _fault is not null) return _fault;
            string text = File.ReadAllText(Path.Combine(Folder, "served", file));
            if (file == "last page.json" && _lastPageRequests++ < _line.Length) return AnswerOverBadLine(request, text, _line[_lastPageRequests - 1]);
            return $"HTTP/1.1 200 OK\r\nContent-Length: {text.Length}\r\n\r\n{text}";
        });
        Engine.Assets.Downloading += news =>
            _news.Add($"{news.ShortKey} {(news.IsRemote ? "remote" : "local")} {news.State} {news.Error}".Trim());
    }

    [Fact]
    public void Files_come_once_with_all_that_they_need()
    {
        Engine.Assets.RequestHook = request => request.SetHeader("Pass", $"{request.GetHeader("Pass")}open");
        LoadCatalog();
        Operation<int> download = Engine.Assets.Download("page");
        Engine.Run(frames: 2);
        Assert.Equal(2, download.Result);
        Assert.Equal(
            ["last page.json remote Begin", "last page.json remote End", "page.json remote Begin", "page.json remote End"], _news.Order());
        Assert.All(_server.Requests, request => Assert.Contains("Pass: open\r\n", request, StringComparison.Ordinal));

        LoadCatalog();
        Assert.Equal("last page", Engine.Assets.Load<Page>("page").Wait()!.Next!.Name);
        Engine.Run(frames: 1);
        Assert.Equal(4, _server.Requests.Count);
        Assert.Equal("page.json local Begin", _news[4]);
    }

    [Theory]
    [InlineData("HTTP/1.1 404 \r\n\r\nThere is no such file, and this is a long way of saying it.", "404 Not Found", "Failed")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 90\r\n\r\n{", "Failed to receive data", "Failed")]
    [InlineData("HTTP/1.1 200 OK\r\n\r\n{}", "is shorter than its catalog says", "Invalid")]
    [InlineData("HTTP/1.1 200 OK\r\n\r\n{ \"data\": \"Pane\" }", "isn't the file that its catalog means", "Invalid")]
    [InlineData("HTTP/1.1 200 OK\r\n\r\n{ \"data\": \"Page\", \"fields\": {} }", "is longer than its catalog says", "Invalid")]
    public void A_file_that_does_not_come_whole_fails_the_load_and_can_be_fetched_again(string answer, string reason, string state)
    {
        LoadCatalog();
        _fault = answer;
        AssetHandle<Page> page = Engine.Assets.Load<Page>("page");
        Assert.Null(page.Wait());
        Engine.Run(frames: 1);
        Assert.StartsWith($"last page.json remote {state} ", _news[^1], StringComparison.Ordinal);
        Assert.Contains(Chain(page.Error!), error => error.Message.Contains(reason, StringComparison.Ordinal));
        Assert.Equal(reason == "Failed to receive data" ? 0 : 1, Engine.Assets.MissingFiles);
        Assert.Equal(state == "Failed", Chain(page.Error!).Any(error => error is WebRequestException && error.Message == reason));

        _fault = null;
        Assert.NotNull(Engine.Assets.Load<Page>("page").Wait()!.Next);
    }

    /// <summary>
    /// A number is how many bytes come before the line breaks off, and anew means that the server begins with the first byte. The file has 18.
    /// </summary>
    [Theory]
    [InlineData("2 2 2 2 2 2 2 4", "0 2 4 6 8 10 12 14", true)]
    [InlineData("503 503 5 503 503 503 503 13", "0 0 0 5 5 5 5 5", true)]
    [InlineData("503 503 503 503 503", "0 0 0 0 0", false)]
    [InlineData("9 anew5 13", "0 9 5", true)]
    [InlineData("9 anew9 anew9 anew9 anew9 anew9", "0 9 9 9 9 9", false)]
    [InlineData("9 416 18", "0 9 0", true)]
    [InlineData("9 elsewhere 18", "0 9 0", true)]
    [InlineData("9 404", "0 9", false)]
    [InlineData("9 410", "0 9", false)]
    public void What_has_come_over_a_bad_line_stays(string line, string asked, bool comes)
    {
        LoadCatalog();
        _line = line.Split(' ');
        Assert.Equal(comes, Engine.Assets.Load<Page>("last page").Wait() is not null);
        Assert.Equal(asked, RangesOfLastPage());
        if (comes) return;

        // The next press of the button, which loads the catalog again. The draft on the disk is all that is left of the first.
        LoadCatalog();
        Assert.NotNull(Engine.Assets.Load<Page>("last page").Wait());
        Assert.Equal($"{asked} {(line.StartsWith('9') ? 9 : 0)}", RangesOfLastPage());
        Assert.All(CachedFiles(), static file => Assert.Equal(64, file.Length));
    }

    [Fact]
    public void A_draft_that_ends_as_another_file_goes()
    {
        LoadCatalog();
        _line = ["9", "other"];
        Assert.Null(Engine.Assets.Load<Page>("last page").Wait());
        Assert.Empty(CachedFiles());
        Assert.NotNull(Engine.Assets.Load<Page>("last page").Wait());
        Assert.Equal("0 9 0", RangesOfLastPage());
    }

    [Fact]
    public void Files_that_nobody_uses_go_once_another_has_come_from_the_internet()
    {
        LoadCatalog();
        Assert.NotNull(Engine.Assets.Load<Page>("last page").Wait());
        string used = Assert.Single(CachedFiles());
        foreach (string file in new[] { "old", "old.part", used }) Age(file, 151);
        Age("young", 149);
        // Somebody else opens it.
        LoadCatalog();
        Assert.Equal(1, Wait(Engine.Assets.Download("last page")).Result);
        Assert.NotNull(Engine.Assets.Load<Page>("other").Wait());
        Assert.Equal(5, CachedFiles().Length);

        string served = Path.Combine(Folder, "served");
        TestProxy.Answer = request => LoopbackServer.Answer(File.ReadAllBytes(served + new Uri(request.Split(' ')[1]).LocalPath));
        Assert.NotNull(Wait(Engine.Assets.LoadCatalog("http://8.8.8.8/catalog.json")).Result);
        Assert.NotNull(Engine.Assets.Load<Page>("page").Wait());
        RunUntil(() => CachedFiles().Length == 4);
        Assert.Contains("young", CachedFiles());
        Assert.Contains(used, CachedFiles());

        // What has gone nevertheless comes anew.
        File.Delete(Path.Combine(Cache, used));
        Assert.Equal(2, Wait(Engine.Assets.Download("page")).Result);
        Assert.Contains(used, CachedFiles());
    }

    [Fact]
    public void What_a_player_waits_for_comes_before_the_rest()
    {
        string folder = Directory.CreateDirectory(Path.Combine(Folder, "many")).FullName;
        for (int i = 10; i < 30; i++) File.WriteAllText(Path.Combine(folder, $"{i}.json"), $$"""{ "data": "Page", "fields": { "number": {{i}} } }""");
        new CatalogBuilder(Engine.Assets).Build(folder, Path.Combine(Folder, "served", "many.json"));
        Engine.Assets.WaitsForLoads = false;
        using var end = new ManualResetEventSlim();
        using var server = new LoopbackServer(request =>
        {
            string file = request.Split(' ')[1][1..];
            if (file != "many.json") end.Wait();
            return LoopbackServer.Answer(File.ReadAllBytes(Path.Combine(Folder, "served", file)));
        });
        Assert.NotNull(Wait(Engine.Assets.LoadCatalog($"{server.Address}/many.json")).Result);
        AssetHandle<Page>[] pages = [.. Enumerable.Range(10, 19).Select(i => Engine.Assets.Load<Page>($"{i}"))];
        RunUntil(() => server.Requests.Count == 9);

        Engine.Assets.Hurry();
        Engine.Assets.Load<Page>("29");
        Engine.Assets.Load<Page>("28");
        // On a busy machine, some of the rest ask only now: they may come as well.
        RunUntil(() => server.Requests.Count(static request => request[5..7] is "28" or "29") == 2);
        end.Set();
        Assert.All(pages, page => Assert.NotNull(Wait(page).Result));
    }

    [Fact]
    public void The_rest_waits_while_something_urgent_comes()
    {
        var queue = new DownloadQueue();
        DownloadQueue.Place[] rest = [.. Enumerable.Range(0, 10).Select(_ => queue.Enter())];
        queue.Hurry();
        DownloadQueue.Place urgent = queue.Enter();
        queue.Renew(rest[9]);
        Assert.Equal((true, "1111111101"), (urgent.IsAdmitted, Admitted()));
        queue.Leave(rest[0]);
        Assert.Equal("1111111101", Admitted());
        queue.Leave(urgent);
        queue.Leave(rest[9]);
        Assert.Equal("1111111111", Admitted());

        string Admitted() => string.Concat(rest.Select(static place => place.IsAdmitted ? '1' : '0'));
    }

    [Fact]
    public void A_file_that_can_not_be_kept_is_used_all_the_same()
    {
        File.WriteAllText(Path.Combine(Application.PersistentFolder, "assets"), "in the way");
        LoadCatalog();
        Assert.Equal("last page", Engine.Assets.Load<Page>("page").Wait()!.Next!.Name);
        Engine.Run(frames: 1);
        Assert.Contains("can't be kept", Assert.Single(TakeLog()));
    }

    /// <param name="kept">What the disk has of the first byte.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public async Task A_disk_that_is_full_before_the_end_loses_nothing_and_gets_its_room_back(byte kept)
    {
        var cache = new AssetCache(Cache, (_, file, _) =>
        {
            if (file is FileStream)
            {
                file.WriteByte(kept);
                throw new IOException("No space left on device");
            }

            while (file.Length < 2) file.WriteByte((byte)(file.Length + 1));
            return Task.CompletedTask;
        });
        byte[] whole = [1, 2];
        Task<(string? Path, byte[]? Content)> download = cache.Fetch("http://127.0.0.1/x", PackageCheck.Of(new MemoryStream(whole)));
        RunUntil(() => download.IsCompleted);
        (string? path, byte[]? content) = await download;
        Assert.Null(path);
        Assert.Equal(whole, content);
        Assert.Empty(CachedFiles());
        Assert.Contains("can't be kept", Assert.Single(TakeLog()));
    }

    [Fact]
    public async Task All_who_ask_for_a_file_meanwhile_get_the_same()
    {
        var asked = new ConcurrentQueue<string>();
        var end = new TaskCompletionSource();
        var cache = new AssetCache(Cache, async (url, file, _) =>
        {
            asked.Enqueue(url);
            await end.Task;
            if (url == "http://127.0.0.1/gone") throw new WebRequestException(WebFailure.Refused, "404 Not Found");
            file.Write([1]);
        });
        PackageCheck promised = PackageCheck.Of(new MemoryStream([1]));
        Task<(string? Path, byte[]? Content)>[] downloads =
            [.. new[] { "gone", "gone", "here", "here" }.Select(name => cache.Fetch($"http://127.0.0.1/{name}", promised))];
        end.SetResult();
        RunUntil(() => Array.TrueForAll(downloads, static download => download.IsCompleted));
        Assert.Equal([true, true, false, false], downloads.Select(static download => download.IsFaulted));
        Assert.Equal(["http://127.0.0.1/gone", "http://127.0.0.1/here"], asked);
        Assert.Equal((await downloads[2]).Path, (await downloads[3]).Path);
    }

    /// <summary>As two programs do that share a folder.</summary>
    [Fact]
    public async Task Two_caches_bring_the_same_file_at_once()
    {
        var half = new TaskCompletionSource();
        byte[] whole = [1, 2];
        PackageCheck promised = PackageCheck.Of(new MemoryStream(whole));
        Task<(string? Path, byte[]? Content)>[] downloads = [.. Enumerable.Range(0, 2).Select(_ => new AssetCache(Cache, async (_, file, _) =>
        {
            file.Write([1]);
            await half.Task;
            file.Write([2]);
        }).Fetch("http://127.0.0.1/x", promised))];
        RunUntil(() => Directory.Exists(Cache) && CachedFiles().Length == 2);
        half.SetResult();
        RunUntil(() => Array.TrueForAll(downloads, static download => download.IsCompleted));
        foreach ((string? path, _) in await Task.WhenAll(downloads)) Assert.Equal(whole, File.ReadAllBytes(path!));
        Assert.Single(CachedFiles());
    }

    private void LoadCatalog()
    {
        Operation<AssetCatalog> load = Engine.Assets.LoadCatalog($"{_server.Address}/catalog.json");
        Engine.Run(frames: 1);
        Assert.Null(load.Error);
    }

    private string Cache => Path.Combine(Application.PersistentFolder, "assets");

    private string[] CachedFiles() => [.. Directory.GetFiles(Cache).Select(static file => Path.GetFileName(file))];

    private void Age(string file, int days)
    {
        string path = Path.Combine(Cache, file);
        File.AppendAllText(path, "");
        File.SetLastWriteTimeUtc(path, DateTime.UtcNow - TimeSpan.FromDays(days));
    }

    private static Operation<T> Wait<T>(Operation<T> operation)
    {
        RunUntil(() => operation.IsDone);
        return operation;
    }

    /// <summary>The first byte that each request has asked for.</summary>
    private string RangesOfLastPage() => string.Join(' ', _server.Requests.Where(static request => request.StartsWith("GET /last"))
        .Select(static request => request.Split("Range: bytes=") is [_, var range] ? range.Split('-')[0] : "0"));

    private static string AnswerOverBadLine(string request, string text, string what)
    {
        int from = request.Split("Range: bytes=") is [_, var range] ? int.Parse(range.Split('-')[0]) : 0;
        if (what == "other") return $"HTTP/1.1 206 \r\nContent-Length: {text.Length - from}\r\n\r\n{new string('?', text.Length - from)}";
        if (what == "elsewhere") return $"HTTP/1.1 206 \r\nContent-Range: bytes 1-17/18\r\nContent-Length: 17\r\n\r\n{text[1..]}";
        bool isAnew = what.StartsWith("anew");
        int count = int.Parse(isAnew ? what[4..] : what);
        if (count > 400) return $"HTTP/1.1 {count} \r\nContent-Length: 9\r\n\r\nTry again";
        if (isAnew) from = 0;
        string status = from > 0 ? $"206 \r\nContent-Range: bytes {from}-17/18" : "200 ";
        return $"HTTP/1.1 {status}\r\nContent-Length: {text.Length - from}\r\n\r\n{text[from..Math.Min(text.Length, from + count)]}";
    }

    private static IEnumerable<Exception> Chain(Exception? error)
    {
        for (; error is not null; error = error.InnerException) yield return error;
    }

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    private sealed class Page : DataAsset
    {
        public Page? Next;
        public int Number;
    }
}
