using System;
using System.IO;
using System.Net;
using System.Net.Http;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Xunit;

namespace Lyrra.Desktop.Tests;

public sealed class ContentServerTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly ContentServer _server;
    private readonly HttpClient _client = new(new SocketsHttpHandler { UseProxy = false });

    public ContentServerTests()
    {
        Write("server/config.json", "{}");
        Write("server/moderation.txt", "rats\n\nmud-pie\n");
        Write("stories/catalog.json", """{"children":[{"id":"a"},{"id":"b"},{"id":"c"}]}""");
        Write("stories/lantern/ein Bild.png", "0123456789");
        Write("secret", "secret");
        Write("stories-old/file", "secret");
        _server = new ContentServer(_folder, port: 0);
        // There links need rights that few developers have.
        if (OperatingSystem.IsWindows()) return;
        Directory.CreateSymbolicLink(Path.Combine(_folder, "stories/inside"), "lantern");
        Directory.CreateSymbolicLink(Path.Combine(_folder, "stories/outside"), "..");
        File.CreateSymbolicLink(Path.Combine(_folder, "stories/round"), "inside/../outside/secret");
        File.CreateSymbolicLink(Path.Combine(_folder, "stories/circle"), "circle");
    }

    private static CancellationToken Stop => TestContext.Current.CancellationToken;

    private string Host => _server.Addresses["cms"]["http://".Length..];

    public void Dispose()
    {
        _server.Dispose();
        _client.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [InlineData("/api/config/", "{}")]
    [InlineData("/api/content/?language=en&session_id=1", """{"children":[{"id":"a"},{"id":"b"},{"id":"c"}]}""")]
    [InlineData("/api/content/?series=b&exclude_series=c", """{"children":[{"id":"b"}]}""")]
    [InlineData("/api/content/?exclude_series=%62", """{"children":[{"id":"a"},{"id":"c"}]}""")]
    [InlineData("/assets/lantern/ein%20Bild.png", "0123456789")]
    [InlineData("/assets/inside/ein%20Bild.png", "0123456789")]
    public async Task It_answers_like_any_server(string path, string text)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows() && path.Contains("/inside/"), "There is no link.");
        Assert.Equal(text, await _client.GetStringAsync(_server.Addresses["cms"] + path, Stop));
    }

    [Theory]
    [InlineData("You RATS!", "rejected")]
    [InlineData("a mud-pie", "rejected")]
    [InlineData("crates, mud and pie", "accepted")]
    public async Task It_reads_whole_words(string message, string result)
    {
        using HttpResponseMessage answer = await _client.PostAsync(
            _server.Addresses["cms"] + "/api/moderation/", new StringContent($$"""{"message": "{{message}}"}"""), Stop);
        Assert.Equal($$"""{"result": "{{result}}"}""", await answer.Content.ReadAsStringAsync(Stop));
    }

    [Theory]
    [InlineData("bytes=4-", "456789", "bytes 4-9/10")]
    [InlineData("bytes=2-3", "23", "bytes 2-3/10")]
    [InlineData("bytes=-3", "789", "bytes 7-9/10")]
    [InlineData("bytes=10-", "", "bytes */10")]
    public async Task Downloads_go_on_where_they_broke_off(string range, string text, string place)
    {
        using HttpResponseMessage whole = await Get(null, null);
        using HttpResponseMessage rest = await Get(range, whole.Headers.ETag);
        Assert.Equal((text, place), (await rest.Content.ReadAsStringAsync(Stop), rest.Content.Headers.ContentRange!.ToString()));
        Assert.Equal(text == "" ? HttpStatusCode.RequestedRangeNotSatisfiable : HttpStatusCode.PartialContent, rest.StatusCode);

        Write("stories/lantern/ein Bild.png", "changed");
        using HttpResponseMessage changed = await Get(range, whole.Headers.ETag);
        Assert.Equal((HttpStatusCode.OK, "changed"), (changed.StatusCode, await changed.Content.ReadAsStringAsync(Stop)));

        Task<HttpResponseMessage> Get(string? range, EntityTagHeaderValue? tag)
        {
            var request = new HttpRequestMessage(HttpMethod.Get, _server.Addresses["assets"] + "/lantern/ein%20Bild.png");
            if (range is not null) request.Headers.Add("Range", range);
            if (tag is not null) request.Headers.IfRange = new RangeConditionHeaderValue(tag);
            return _client.SendAsync(request, Stop);
        }
    }

    /// <summary>Any page that a player opens can send these. The next request is served.</summary>
    [Theory]
    [InlineData("GET /assets/..%2f..%2fetc/passwd", 404)]
    [InlineData("GET /assets/../secret", 404)]
    [InlineData("GET /assets/%2e%2e/stories-old/file", 404)]
    [InlineData("GET /assets/..%5csecret", 404)]
    [InlineData("GET /assets/lantern//ein%20Bild.png", 404)]
    [InlineData("GET /assets//etc/passwd", 404)]
    [InlineData("GET /assets/c:%2fsecret", 404)]
    [InlineData("GET /assets/lantern%00", 404)]
    [InlineData("GET /assets/%252e%252e/secret", 404)]
    [InlineData("GET /assets/outside/secret", 404)]
    [InlineData("GET /assets/round", 404)]
    [InlineData("GET /assets/circle", 404)]
    [InlineData("GET /assets/lantern", 404)]
    [InlineData("GET /assets/", 404)]
    [InlineData("GET /", 404)]
    [InlineData("PUT /assets/lantern/new", 405)]
    [InlineData("POST /api/moderation/", 400)]
    [InlineData("GET /api/config/", 421, "example.com")]
    [InlineData("GET /api/config/", 421, "")]
    [InlineData("nonsense", null)]
    [InlineData("GET", null)]
    public async Task Nothing_else_gets_out(string request, int? status, string? host = null)
    {
        string answer = Ask($"{request} HTTP/1.1\r\nHost: {host ?? Host}\r\n\r\n");
        Assert.StartsWith(status is null ? "" : $"HTTP/1.1 {status} ", answer);
        Assert.Equal(status is null, answer.Length == 0);
        Assert.DoesNotContain("secret", answer);
        Assert.DoesNotContain("Access-Control", answer);
        Assert.Equal("{}", await _client.GetStringAsync(_server.Addresses["config"] + "/api/config/", Stop));
    }

    [Fact]
    public void What_is_too_long_ends_its_connection()
    {
        Assert.Equal("", Ask($"GET /api/config/ HTTP/1.1\r\nHost: {Host}\r\nX: {new string('x', 20_000)}\r\n\r\n"));
        Assert.Equal("", Ask($"POST /api/moderation/ HTTP/1.1\r\nHost: {Host}\r\nContent-Length: 70000\r\n\r\n"));
        Assert.Equal("", Ask($"POST /api/moderation/ HTTP/1.1\r\nHost: {Host}\r\nContent-Length: -1\r\n\r\n"));
        Assert.StartsWith("HTTP/1.1 200 ", Ask($"GET /api/config/ HTTP/1.1\r\nHost: {Host}\r\n\r\n"));
    }

    [Fact]
    public void A_second_program_takes_another_port()
    {
        using var second = new ContentServer(_folder, int.Parse(Host.Split(':')[1]));
        Assert.NotEqual(_server.Addresses["cms"], second.Addresses["cms"]);
    }

    /// <returns>All that comes before the connection ends.</returns>
    private string Ask(string text)
    {
        using var client = new TcpClient("127.0.0.1", int.Parse(Host.Split(':')[1]));
        using var answer = new MemoryStream();
        try
        {
            client.GetStream().Write(Encoding.ASCII.GetBytes(text));
            client.GetStream().CopyTo(answer);
        }
        catch (IOException)
        {
            // The server may end the connection before it has read all.
        }
        return Encoding.ASCII.GetString(answer.ToArray());
    }

    private void Write(string name, string text)
    {
        string path = Path.Combine(_folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
