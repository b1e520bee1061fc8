using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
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

    public DownloadTests()
    {
        Write("page.json", """{ "data": "Page", "fields": { "next": "last page" } }""");
        Write("last page.json", """{ "data": "Page" }""");
        Write("other.json", """{ "data": "Page" }""");
        new CatalogBuilder(Engine.Assets).Build(Path.Combine(Folder, "content"), Path.Combine(Folder, "served", "catalog.json"));
        Directory.Delete(Path.Combine(Folder, "content"), recursive: true);
        _server = new LoopbackServer(request =>
        {
            string file = Uri.UnescapeDataString(request.Split(' ')[1][1..]);
            if (file == "last page.json" && _fault is not null) return _fault;
            string text = File.ReadAllText(Path.Combine(Folder, "served", file));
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
        Assert.Equal(state == "Failed", Chain(page.Error!).Any(error => error is WebRequestException && error.Message == reason));

        _fault = null;
        Assert.NotNull(Engine.Assets.Load<Page>("page").Wait()!.Next);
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

    private void LoadCatalog()
    {
        Operation<AssetCatalog> load = Engine.Assets.LoadCatalog($"{_server.Address}/catalog.json");
        Engine.Run(frames: 1);
        Assert.Null(load.Error);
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
    }
}
