/*
 * Tests web requests against a loopback server, from queueing to the Response handed back. The
 * constructor creates the interconnect component, initialises RequestManager and gives it the
 * plain web provider, which the profiler test replaces with its own. Ask queues requests and runs
 * the engine until their answers are in _answers, the list that most checks read. Outcome parsing,
 * assembly overrides and the small HTTP client are tested without that queue.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using CV.Praxel;
using CV.Server;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class WebProviderTests : EngineTest
{
    private readonly List<Response> _answers = [];

    public WebProviderTests()
    {
        Engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        RequestManager.Initialize();
        RequestManager.ResponseProvider = new WWWServerResponseProvider();
    }

    [Fact]
    public void A_request_is_sent_as_its_parts_say()
    {
        using var server = new LoopbackServer(_ => LoopbackServer.Answer("""{"n": 1}"""u8, headers: "X-Mark: yes\r\n"));
        var fields = new Request(server.Address, "/f");
        // Fields end up percent-encoded in the query string although the request is a POST, and
        // the body stays empty. The field with the empty name is left out.
        fields.AddField("a", "1");
        fields.AddField("b", "x y");
        fields.AddField("", "lost");
        var body = new Request(server.Address, "/b");
        // A JSON body turns the request into a PUT, and the ü is sent as an ASCII escape.
        body.SetJsonBody(new Dictionary<string, object?> { ["k"] = "ü" });
        Assert.Equal(["yes", "yes"], Ask(fields, body).Select(answer => answer.GetResponseHeader("X-MARK", null)));
        Assert.Equal(1L, _answers[0].JSONObject!["n"]);

        string[] sent = [.. server.Requests];
        Assert.StartsWith("POST /f?a=1&b=x%20y HTTP/1.1\r\n", sent[0]);
        Assert.EndsWith("\r\n\r\n", sent[0]);
        Assert.StartsWith("PUT /b HTTP/1.1\r\n", sent[1]);
        Assert.Contains("Content-Type: application/json\r\n", sent[1]);
        Assert.Contains("Accept-Encoding: identity\r\n", sent[1]);
        Assert.EndsWith("""{"k":"\u00fc"}""", sent[1]);
    }

    [Fact]
    public void Every_request_gets_one_answer()
    {
        // The answer to /silent breaks off before its headers end, so that request stays open
        // until it is cancelled.
        using var server = new LoopbackServer(request => request.Contains("/silent") ? "HTTP/1.1 200 OK\r\n|"
            : request.Contains("/text") ? "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nno" : "HTTP/1.1 404 \r\nContent-Length: 0\r\n\r\n");
        var header = new Request(server.Address, "/h");
        header.AddHeader("X", "a\nb");
        var running = new Request(server.Address, "/r");
        running.NotifyStart();
        var silent = new Request(server.Address, "/silent");
        // The line break in a header, the unknown host and the request already started fail
        // without an HTTP status, so their code is 0, while the 404 keeps its own. The text "no"
        // arrives without an error but isn't JSON, so its Data is null.
        Ask(header, new Request("nowhere", "/"), running, new Request(server.Address, "/missing"), new Request(server.Address, "/text"));
        Assert.Equal(
            ["Transport 0", "Transport 0", "Transport 0", "Transport 404", "None 0"], _answers.Select(a => $"{a.Error} {a.ErrorCode}"));
        Assert.Contains("already running", _answers[2].ErrorMessage);
        Assert.Null(_answers[4].Data);

        RequestManager.QueueRequest(silent, _answers.Add);
        Engine.Run(frames: 3);
        // While the window is minimised, the answer can't be taken.
        Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        Engine.Run(frames: 2);
        // Time skipped while the app is paused doesn't count against the request: after the return
        // there are still five answers. The same skip while the app runs cancels it.
        Platform.Skip(71);
        Engine.Run(frames: 2);
        Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
        Engine.Run(frames: 3);
        Assert.Equal(5, _answers.Count);
        Platform.Skip(71);
        Engine.Run(frames: 3);
        Assert.Equal(Response.ErrorType.Cancelled, _answers[^1].Error);
    }

    [Fact]
    public void The_profiler_hears_of_each_request()
    {
        using var server = new LoopbackServer(request => request.Contains("/text") ? "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nno" : "HTTP/1.1 404 \r\nContent-Length: 0\r\n\r\n");
        RequestManager.ResponseProvider = new ProfiledServerResponseProvider();
        Profiler heard = Engine.Scenes.Create("Profile").Add<Profiler>();
        Ask(new Request(server.Address, "/text"), new Request(server.Address, "/missing") { IsLongPoll = true });
        // A 404 also counts as Completed; the failure shows in the error type alone.
        Assert.Equal(["False Completed 2 None", "True Completed 0 Transport"], heard.Reports);
        Assert.Equal([0, 404], _answers.Select(answer => answer.ErrorCode));
    }

    [Fact]
    public void Outcomes_are_told_apart()
    {
        var headers = new Dictionary<string, string> { ["Content-Type"] = "x" };
        var request = new Request("h", "/game/x");
        var cancelled = new Request("h", "game/x");
        cancelled.Cancel();
        // An error key in the body makes a Server error, a missing answer or an error text a
        // Connection error, and a cancelled request stays Cancelled even with a good body. The
        // code is read from the start of the error text, so "503 Busy" gives 503 but "HTTP/1.1
        // 503" gives 0.
        Rows.AreEqual(
            ("[Response]: [1]", new Response(request, "[1]", headers, null).ToString()),
            ("[Response]: 'h/game/x'  Server Error: bad", new Response(request, """{"error": "bad"}""", headers, null).ToString()),
            ("[Response]:  Connection Error: ", new Response(null, null, null, null).ToString()),
            ("[Response]: 'h/game/x'  Connection Error: Could not Resolve Host",
                new Response(request, null, headers, "Could not Resolve Host").ToString()),
            ("[Response]: 'hgame/x'  Cancelled Error: ", new Response(cancelled, "{}", headers, null).ToString()),
            (503, new Response(request, null, headers, "503 Busy").ErrorCode),
            (0, new Response(request, null, headers, "HTTP/1.1 503").ErrorCode),
            ("x", new Response(request, "", headers, null).GetResponseHeader("content-TYPE", null)));
        request.AddField("a", "1");
        Rows.Fail(("ArgumentException", () => request.AddField("a", "2")));
    }

    [Fact]
    public void Overrides_answer_in_place_of_the_server()
    {
        var provider = new OverridableServerResponseProvider();
        ResponseOverrideRepository found = ResponseOverrideRepository.FromAssemblyAttributes(typeof(WebProviderTests).Assembly);
        Assert.Equal(["/game/x", "/game/y"], found.Endpoints.Order());
        // Just /game/x is given its override, so /game/z fails as if there were no host. The
        // answers come within the call, as no frame runs before they are read. The Content-Length
        // of 7 is the length of {"a":1}.
        provider.SetOverride("/game/x", found.GetOverrides("/game/x").Single());
        foreach (string endpoint in new[] { "/game/x", "/game/z" }) provider.PostRequest(new Request("h", endpoint), _answers.Add);
        Assert.Equal(("""{"a":1}""", "7"), (_answers[0].Text, _answers[0].GetResponseHeader("Content-Length", null)));
        Assert.Equal((Response.ErrorType.Connection, "Cannot connect to host."), (_answers[1].Error, _answers[1].ErrorMessage));
    }

    [Fact]
    public void The_small_client_reports_each_task_once_and_aborted_ones_never()
    {
        using var server = new LoopbackServer(_ => "HTTP/1.1 500 \r\nX: y\r\nContent-Length: 2\r\n\r\nno");
        var heard = new List<string>();
        ICVHttpClient client = CVNetworking.CreateHttpClient();
        void Start(ICVHttpClient client, string method, string content = "") => client.StartRequest(
            new CVHttpRequest { Url = $"{server.Address}/{heard.Count}", Method = method, Content = content },
            (request, response) => heard.Add($"{request.Method} {response.Content} {response.Error?.Message} {response.Headers["x"]}"));

        // This request is aborted at once and may or may not have reached the server, so only the
        // last three requests are looked at below. Its callback must add nothing to heard.
        Start(client, "POST");
        client.CancelAllTasks();
        ICVHttpClient putting = CVNetworking.CreateHttpClient(sendPut: true);
        (ICVHttpClient Client, string Method)[] rows = [(client, "POST"), (client, "PUT"), (putting, "PUT")];
        // Waiting for each answer keeps the requests in the order of the rows.
        foreach ((ICVHttpClient sender, string method) in rows)
        {
            int count = heard.Count;
            Start(sender, method, method == "PUT" ? "text" : "");
            RunUntil(() => heard.Count > count);
        }
        Assert.Equal(rows.Select(row => $"{row.Method} no 500 Internal Server Error y"), heard);
        string[] sent = [.. server.Requests.TakeLast(3)];
        // The client without sendPut sends a PUT as a GET without a body, yet reports the method
        // as PUT. The empty POST goes out with a single space as its body.
        Assert.Equal(["POST ", "GET /", "PUT /"], sent.Select(request => request[..5]));
        Assert.Equal(["\n\r\n ", "\r\n\r\n", "text"], sent.Select(request => request[^4..]));
    }

    /// <summary>
    /// Works once per test: it waits until _answers holds exactly as many entries as there are
    /// requests, so the list must start empty. It returns that same list, not a copy.
    /// </summary>
    private List<Response> Ask(params Request[] requests)
    {
        foreach (Request request in requests) RequestManager.QueueRequest(request, _answers.Add);
        RunUntil(() => _answers.Count == requests.Length);
        return _answers;
    }

    [ResponseOverride("/game/x", "/game/y")]
    private sealed class Canned() : JsonResponseOverride(new Dictionary<string, object?> { ["a"] = 1 });

    private sealed class Profiler : ProfilingDataManager
    {
        public List<string> Reports { get; } = [];

        /// <summary>
        /// The latency is left out of the line, as it differs from run to run.
        /// </summary>
        public override void ReportRequestCompletion(long latency, bool isLongPoll, Request.State state, ulong bytesDownloaded, Response.ErrorType error) =>
            Reports.Add($"{isLongPoll} {state} {bytesDownloaded} {error}");
    }
}
