using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using Stage.Device;
using Stage.Tests.Device;
using Stage.Web;
using Xunit;

namespace Stage.Tests.Web;

public class WebRequestTests : DeviceTest
{
    public WebRequestTests()
    {
        TestProxy.Use();
        Begin();
    }

    private const string Begun = "HTTP/1.1 200 OK\r\nX-A: 1, 2\r\nContent-Length: 9\r\n\r\nhel";

    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nX-A: 1\r\nX-A: 2\r\nContent-Length: 5\r\n\r\nhello", WebFailure.None, 200, null, "hello")]
    [InlineData("HTTP/1.1 304 Not Modified\r\nX-A: 1, 2\r\n\r\n", WebFailure.None, 304, null, "")]
    [InlineData("HTTP/1.1 503 Gone fishing\r\nX-A: 1, 2\r\n\r\nbusy", WebFailure.Refused, 503, "503 Service Unavailable", "busy")]
    [InlineData("HTTP/1.1 555 \r\nX-A: 1, 2\r\n\r\n", WebFailure.Refused, 555, "555 Unknown", "")]
    [InlineData(Begun, WebFailure.BrokenOff, 200, "Failed to receive data", "hel")]
    [InlineData(Begun + "|lo", WebFailure.BrokenOff, 200, "Failed to receive data", "hel")]
    [InlineData("", WebFailure.NoAnswer, 0, "Received no data in response", "")]
    [InlineData("|", WebFailure.NoAnswer, 0, "Request timeout", "")]
    [InlineData("nonsense\r\n\r\n", WebFailure.NoAnswer, 0, "Generic/unknown HTTP error", "")]
    public void An_answer_decides_over_headers_text_and_failure(
        string answer, WebFailure failure, int status, string? errorText, string text)
    {
        using var server = new LoopbackServer(_ => answer);
        // Only a server that falls silent has to be waited for. The others may be slow under load.
        WebRequest request = Finish(new WebRequest(server.Address) { TimeOut = TimeSpan.FromSeconds(answer.Contains('|') ? 1 : 100) });
        Assert.Equal((failure, status, errorText, text), (request.Failure, request.StatusCode, request.ErrorText, request.Text));
        Assert.Equal(status == 0 ? null : "1, 2", request.AnswerHeaders.GetValueOrDefault("x-a"));
    }

    [Theory]
    [InlineData("http://", "", "", "Malformed URL")]
    [InlineData("/etc/hosts", "", "", "Malformed URL")]
    [InlineData("game/x", "", "", "Malformed URL")]
    [InlineData("ftp://127.0.0.1/x", "", "", "Unsupported Protocol")]
    [InlineData("file://server/share/x", "", "", "Unsupported Protocol")]
    [InlineData("jar:http://127.0.0.1/x.zip!/a", "", "", "Unsupported Protocol")]
    [InlineData("http://127.0.0.1", "a b", "", "Header name contains invalid characters")]
    [InlineData("http://127.0.0.1", "a", "b\r\nSecond: 1", "Header value contains invalid characters")]
    [InlineData("http://127.0.0.1", "content-length", "5", "Cannot override system-specified headers")]
    public void A_wrong_request_ends_as_never_sent(string url, string name, string value, string errorText)
    {
        var request = new WebRequest(url);
        if (name.Length > 0) request.SetHeader(name, value);
        Finish(request);
        Assert.Equal((WebFailure.NeverSent, errorText, 0), (request.Failure, request.ErrorText, request.AnswerHeaders.Count));
    }

    /// <summary>All hosts are numbers: no server of names is asked.</summary>
    [Theory]
    [InlineData(null, "", false)]
    [InlineData("http://127.0.0.1:1", "", false)]
    [InlineData("http://192.168.1.2", "", false)]
    [InlineData("https://8.8.8.8", "", true)]
    [InlineData("https://8.8.8.8", "http://127.1", true)]
    [InlineData("https://8.8.8.8", "http://localhost", true)]
    [InlineData("https://8.8.8.8", "http://[::1]", true)]
    [InlineData("https://8.8.8.8", "http://[::ffff:127.0.0.1]", true)]
    [InlineData("https://8.8.8.8", "http://10.1.2.3", true)]
    [InlineData("https://8.8.8.8", "http://172.31.0.1", true)]
    [InlineData("https://8.8.8.8", "http://[fd00::1]", true)]
    [InlineData("https://8.8.8.8", "http://169.254.169.254", true)]
    public void Who_comes_from_the_internet_reaches_no_private_network(string? origin, string host, bool isRefused)
    {
        using var server = new LoopbackServer(_ => "HTTP/1.1 200 OK\r\n\r\nsecret");
        string url = host.Length == 0 ? server.Address : host + server.Address[server.Address.LastIndexOf(':')..];
        WebRequest request = Finish(new WebRequest(url) { Origin = origin is null ? null : new Uri(origin) });
        Assert.Equal(isRefused ? (WebFailure.NeverSent, "", 0) : (WebFailure.None, "secret", 1), (request.Failure, request.Text, server.Requests.Count));
    }

    /// <summary>Most proxies have a private address themselves.</summary>
    [Theory]
    [InlineData("http://8.8.4.4/x", "GET http://8.8.4.4/x HTTP/1.1")]
    [InlineData("https://8.8.4.4/x", "CONNECT 8.8.4.4:443 HTTP/1.1")]
    public void Who_comes_from_the_internet_may_go_back_there_through_a_proxy(string url, string asked)
    {
        string? first = null;
        TestProxy.Answer = request =>
        {
            first ??= request.Split("\r\n")[0];
            return LoopbackServer.Answer([], 502);
        };
        Finish(new WebRequest(url) { Origin = new Uri("https://8.8.8.8") });
        Assert.Equal(asked, first);
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("10.0.0.1 ::1", true)]
    [InlineData("127.0.0.1 8.8.8.8", false)]
    public void A_server_is_private_only_if_all_its_addresses_are(string addresses, bool isPrivate) =>
        Assert.Equal(isPrivate, PrivateNetwork.HasAll([.. addresses.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(System.Net.IPAddress.Parse)]));

    [Fact]
    public void Connections_that_never_ask_keep_nobody_out()
    {
        using var server = new LoopbackServer(_ => "HTTP/1.1 200 OK\r\n\r\nhello");
        var address = new Uri(server.Address);
        TcpClient[] idle = [.. Enumerable.Range(0, 260).Select(_ => new TcpClient(address.Host, address.Port))];
        Assert.Equal("hello", Finish(new WebRequest(server.Address)).Text);
        Array.ForEach(idle, static one => one.Dispose());
    }

    [Fact]
    public void Without_a_network_or_a_server_nobody_answers()
    {
        string address;
        using (var server = new LoopbackServer(_ => "")) address = server.Address;
        Assert.Equal("Cannot connect to destination host", Finish(new WebRequest(address)).ErrorText);
        Application.IsReachable = false;
        Assert.Equal("No Internet Connection", Finish(new WebRequest(address)).ErrorText);
    }

    [Fact]
    public void Headers_and_body_are_sent_as_they_are()
    {
        using var server = new LoopbackServer(_ => "HTTP/1.1 200 OK\r\n\r\n");
        var request = new WebRequest(server.Address + "/a?b=%20c", "PUT") { Body = "{}"u8.ToArray() };
        request.SetHeader("content-type", "application/json");
        request.SetHeader("cv-name", "é");
        Assert.Equal("application/json", request.GetHeader("Content-Type"));
        Finish(request);
        string sent = Assert.Single(server.Requests);
        Assert.StartsWith("PUT /a?b=%20c HTTP/1.1\r\n", sent);
        Assert.Contains("Accept-Encoding: identity\r\n", sent);
        Assert.Contains("Content-Type: application/json\r\n", sent);
        Assert.Contains("cv-name: é\r\n", sent);
    }

    [Fact]
    public void An_aborted_download_keeps_what_has_come_and_is_resumed_by_range()
    {
        using var server = new LoopbackServer(request => request.Contains("Range: bytes=3-")
            ? "HTTP/1.1 206 Partial Content\r\nContent-Length: 2\r\n\r\nlo"
            : "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhel|lo");
        WebRequest first = new WebRequest(server.Address).Send();
        RunUntil(() => first.ReceivedBytes == 3);
        Assert.Equal((false, 200, "hel", 0.6f), (first.IsDone, first.StatusCode, first.Text, first.Progress));
        first.Abort();
        RunUntil(() => first.IsDone);
        Assert.Equal((WebFailure.Aborted, "hel"), (first.Failure, first.Text));

        var second = new WebRequest(server.Address);
        second.SetHeader("Range", "bytes=3-");
        Assert.Equal("lo", Finish(second).Text);
        Assert.Equal(206, second.StatusCode);
    }

    /// <summary>It was pausing after an attempt in vain.</summary>
    [Fact]
    public async Task A_stopped_download_asks_for_nothing_more()
    {
        using var server = new LoopbackServer(_ => "HTTP/1.1 503 \r\nContent-Length: 0\r\n\r\n");
        int attempts = 0;
        ResumableDownload download = null!;
        download = new ResumableDownload(Ask, new MemoryStream());
        Task<WebRequestException?> run = download.Run();
        RunUntil(() => run.IsCompleted);
        Assert.Equal((WebFailure.Aborted, 1), ((await run)?.Failure, server.Requests.Count));

        WebRequest Ask()
        {
            if (++attempts == 2) download.Stop();
            return new WebRequest(server.Address);
        }
    }

    [Fact]
    public void Secret_headers_stay_with_their_host()
    {
        using var other = new LoopbackServer(_ => "HTTP/1.1 200 OK\r\n\r\nother");
        using var server = new LoopbackServer(request => request.StartsWith("POST")
            ? "HTTP/1.1 302 Found\r\nLocation: /next\r\n\r\n"
            : $"HTTP/1.1 307 Temporary Redirect\r\nLocation: {other.Address}/\r\n\r\n");
        var request = new WebRequest(server.Address, "POST") { Body = [1] };
        request.SetHeader("Authorization", "Bearer 1");
        request.SetHeader("Range", "bytes=3-");
        request.SetHeader("If-Range", "\"1\"");
        Assert.Equal("other", Finish(request).Text);
        Assert.Equal(2, server.Requests.Count(sent => sent.Contains("Authorization: Bearer 1")));
        string last = Assert.Single(other.Requests);
        Assert.StartsWith("GET / ", last);
        Assert.Contains("Range: bytes=3-", last);
        Assert.Contains("If-Range: \"1\"", last);
        Assert.DoesNotContain("Authorization", last);
    }

    [Theory]
    [InlineData("file:///etc/hosts", "Encountered invalid redirect (missing Location header?)")]
    [InlineData("/again", "Redirect limit exceeded")]
    public void A_redirect_that_leads_nowhere_is_refused(string location, string errorText)
    {
        using var server = new LoopbackServer(_ => $"HTTP/1.1 302 Found\r\nLocation: {location}\r\n\r\n");
        WebRequest request = Finish(new WebRequest(server.Address));
        Assert.Equal((WebFailure.Refused, errorText, 302), (request.Failure, request.ErrorText, request.StatusCode));
        Assert.NotEmpty(request.AnswerHeaders);
    }

    [Fact]
    public void Files_and_entries_of_zip_files_answer_like_a_server()
    {
        string file = Path.Combine(Folder, "a b.txt"), zip = Path.Combine(Folder, "c.zip");
        File.WriteAllText(file, "text", new UTF8Encoding(encoderShouldEmitUTF8Identifier: true));
        using (ZipArchive archive = ZipFile.Open(zip, ZipArchiveMode.Create)) archive.CreateEntryFromFile(file, "d/e f");
        (string Url, string? ErrorText)[] rows =
        [
            (new Uri(file).AbsoluteUri, null),
            (new Uri(file + "x").AbsoluteUri, "404 Not Found"),
            (new Uri(Folder).AbsoluteUri, "403 Forbidden"),
            ($"jar:{new Uri(zip)}!/d/e%20f", null),
            ($"jar:{new Uri(zip)}!/d", "404 Not Found"),
            ($"jar:{new Uri(file)}!/d", "403 Forbidden"),
        ];
        foreach ((string url, string? errorText) in rows)
        {
            WebRequest request = Finish(new WebRequest(url));
            Assert.Equal((url, errorText, errorText is null ? "text" : ""), (url, request.ErrorText, request.Text));
            Assert.NotEmpty(request.AnswerHeaders);
        }
    }

    private static WebRequest Finish(WebRequest request)
    {
        int calls = 0;
        request.Completed += _ => calls++;
        request.Send();
        Assert.Equal(0, calls);
        RunUntil(() => request.IsDone);
        Assert.Equal(1, calls);
        return request;
    }
}
