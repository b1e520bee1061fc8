/*
 * Tests the request queue against a server played by the test class itself. The constructor adds
 * the engine component to a scene, initializes the manager and names this class as its response
 * provider. Queue hands requests over, Run lets frames pass, and the manager calls PostRequest,
 * which notes endpoint and time in _sent and asks _server for an answer. Queue's callback writes
 * endpoint, error and code to _answers; a null from _server leaves the request open, with its
 * callback kept in _open.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using CV.Server;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class RequestManagerTests : EngineTest, IServerResponseProvider
{
    private static readonly Dictionary<string, string> _headers = new() { ["a"] = "b" };

    private readonly List<string> _sent = [];
    private readonly List<string> _answers = [];
    private readonly List<Action<Response>?> _open = [];
    private Func<Request, Response?> _server = Good;

    public RequestManagerTests()
    {
        Engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        RequestManager.Initialize();
        RequestManager.ResponseProvider = this;
    }

    void IServerResponseProvider.PostRequest(Request request, Action<Response>? callback)
    {
        request.NotifyStart();
        // Noted before _server runs, so an attempt that throws is still counted and its exception
        // goes on to the manager.
        _sent.Add($"{request.Endpoint} {Time.ExactRealNow:0.0}");
        if (_server(request) is not { } response)
        {
            // No NotifyComplete here: the request goes on running until a test calls the stored
            // callback.
            _open.Add(callback);
            return;
        }
        request.NotifyComplete();
        callback?.Invoke(response);
    }

    [Fact]
    public void A_busy_server_is_asked_again_and_a_refusal_is_final()
    {
        _server = request =>
            new Response(request, null, _headers, request.Endpoint == "busy" ? "503 Service Unavailable" : "404 Not Found");
        Queue("busy", "missing");
        Run(9);
        // Waits of 0.1, 2 and 5 seconds lie between the four attempts, hence 0.1, 2.1 and 7.1. The
        // 404 is final after one attempt, and missing goes out once busy is through.
        Assert.Equal(["busy 0.0", "busy 0.1", "busy 2.1", "busy 7.1", "missing 7.1"], _sent);
        Assert.Equal(["busy Transport 503", "missing Transport 404"], _answers);
    }

    [Fact]
    public void A_lost_server_is_told_of_after_four_attempts_and_asked_on()
    {
        // With neither headers nor a code the failure counts as no answer at all: where the 503
        // above ended in the callback, this request stays in the queue.
        _server = request => new Response(request, null, null, "Cannot connect to destination host");
        Queue("a");
        Run(7.05);
        // 7.05 seconds is just short of the fourth attempt, so the flag is still down; the loop
        // then stops on the very frame that raises it.
        Assert.False(RequestManager.IsWaitingForActiveConnection);
        while (!RequestManager.IsWaitingForActiveConnection) Engine.Run(frames: 1);
        Assert.Equal(["a 0.0", "a 0.1", "a 2.1", "a 7.1"], _sent);
        Assert.Equal(["a doesn't answer: Cannot connect to destination host"], TakeLog());
        // The fifth attempt goes out one frame after the flag rose, and a frame later the flag
        // falls although the server is still lost.
        Engine.Run(frames: 1);
        Assert.Equal((5, true), (_sent.Count, RequestManager.IsWaitingForActiveConnection));
        Engine.Run(frames: 1);
        Assert.False(RequestManager.IsWaitingForActiveConnection);
        _server = Good;
        Run(0.2);
        Assert.Equal(["a None 0"], _answers);
    }

    [Fact]
    public void Without_a_network_only_errors_without_an_answer_are_sent_again()
    {
        Application.IsReachable = false;
        // Being offline doesn't hold a request back: it is sent, and a good answer counts.
        Queue("good");
        Run(0.1);
        Assert.Equal(["good None 0"], _answers);
        _server = request => new Response(request, null, _headers, "Failed to receive data");
        Queue("broken");
        Run(8);
        // One send for good and four for broken make five; after that the queue rests, and five
        // more seconds add none.
        Assert.Equal((5, true), (_sent.Count, RequestManager.IsWaitingForActiveConnection));
        TakeLog();
        Run(5);
        Assert.Equal(5, _sent.Count);
        Application.IsReachable = true;
        // Once the network is back, the error is final and goes to the callback.
        Run(0.1);
        Assert.Equal("broken Transport 0", _answers[^1]);
    }

    [Fact]
    public void One_blocking_request_goes_at_a_time()
    {
        _server = request => request.Endpoint == "slow" ? null : Good(request);
        Queue("slow", "next");
        // StartRequest passes by the queue and sends at once, so beside leads in _sent although it
        // was asked for last.
        RequestManager.StartRequest(new Request("", "beside"), response => _answers.Add("beside"));
        Run(1);
        Assert.Equal(["beside 0.0", "slow 0.0"], _sent);
        Assert.Equal(["beside"], _answers);
        _open[0]!(Good(new Request("", "slow")));
        Run(0.1);
        Assert.Equal(["beside", "slow None 0", "next None 0"], _answers);
    }

    [Fact]
    public void Given_up_requests_leave_the_queue()
    {
        _server = _ => null;
        Request first = Queue("first")[0], second = Queue("second")[0];
        Run(0.1);
        // Aborting the running request frees the queue for second. Aborting second, which waits
        // for another attempt after its 503, frees it for third.
        first.Abort();
        _server = request => new Response(request, null, _headers, "503");
        Run(0.1);
        second.Abort();
        _server = Good;
        Queue("third");
        Run(3);
        // An answer that comes after the abort must not reach the callback.
        _open[0]!(Good(first));
        Assert.Equal(["third None 0"], _answers);

        _server = _ => null;
        Request running = Queue("running", "waiting")[0];
        Run(0.1);
        // Clearing aborts the running request too, not just the waiting one.
        RequestManager.ClearRequestQueue();
        Assert.Equal((true, 0), (running.Aborted, RequestManager.RequestCount));
    }

    [Fact]
    public void A_provider_or_callback_that_fails_does_not_hold_up_the_queue()
    {
        _server = request => request.Endpoint == "broken" ? throw new TimeoutException("no way") : Good(request);
        Queue("broken");
        RequestManager.QueueRequest(new Request("", "callback"), _ => throw new TimeoutException("mine"));
        Queue("next");
        // Set after queueing yet in time, since queued requests go out in a frame. It takes the
        // callback's exception; the provider's own becomes a transport error for its request.
        RequestManager.ResponseExceptionHandler = (response, error) => _answers.Add($"{response.Request!.Endpoint}: {error.Message}");
        Run(0.1);
        Assert.Equal(["broken Transport 0", "callback: mine", "next None 0"], _answers);
    }

    [Fact]
    public void Delayed_requests_that_fall_due_together_come_in_reverse()
    {
        foreach (string endpoint in new[] { "1", "2", "3" })
            RequestManager.QueueRequest(new Request("", endpoint) { Delay = TimeSpan.FromSeconds(2) }, null);
        RequestManager.PauseRequestQueue = true;
        Run(3);
        // Delayed requests count as queued, and the pause keeps them back even after their two
        // seconds are over.
        Assert.Equal((3, 0), (RequestManager.RequestCount, _sent.Count));
        RequestManager.PauseRequestQueue = false;
        Run(0.1);
        Assert.Equal(["3", "2", "1"], _sent.Select(line => line[..1]));
    }

    private static Response Good(Request request) => new(request, "{}", _headers, null);

    /// <summary>
    /// Returns the requests so that a test can abort them later.
    /// </summary>
    private Request[] Queue(params string[] endpoints) => [.. endpoints.Select(endpoint =>
    {
        var request = new Request("", endpoint);
        RequestManager.QueueRequest(request, response => _answers.Add($"{endpoint} {response.Error} {response.ErrorCode}"));
        return request;
    })];

    /// <summary>
    /// Rounds, so that a product such as 7.05 times 60 can't lose a frame to floating point: it
    /// gives 423.
    /// </summary>
    private void Run(double seconds) => Engine.Run((long)Math.Round(seconds * 60));
}
