using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Stage;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class RequestTests : EngineTest, IRequestFactory, IUserRequestProcessor, IServerResponseProvider, ITextModerator
{
    private readonly List<string> _log = [];
    private readonly UXManager _manager;
    private Request? _request;
    private Action<Response?>? _answer;

    public RequestTests()
    {
        _manager = new UXManager(Context.Create()
            .Set(RequestEffect.FactoryKey, this).Set(RequestEffect.ProcessorKey, this).Set(ModerateTextEffect.HandlerKey, this));
        RequestManager.Reset();
        RequestManager.ResponseProvider = this;
    }

    public override void Dispose()
    {
        RequestManager.ResponseProvider = null;
        base.Dispose();
    }

    private CallEffectLog Note(string name) => new(_log, name);

    Request IRequestFactory.CreateRequest(
        string? host, string endpoint, Dictionary<string, string>? headers, Dictionary<string, string>? fields, object? body, Request.Verb verb)
    {
        var request = new Request(host ?? "https://own.example", endpoint, verb);
        request.AddHeader("Authorization", "secret");
        foreach ((string name, string value) in fields ?? []) request.AddField(name, value);
        return request;
    }

    Uri? IRequestFactory.Origin => new("https://stories.example");

    bool IRequestFactory.Serves(Uri address) => address is { Scheme: "https", IdnHost: "own.example" or "cms.example", Port: 443 };

    void IUserRequestProcessor.ProcessUserRequest(UserRequestType type, Request request, Action<Response?>? callback) =>
        (_request, _answer) = (request, callback);

    void IServerResponseProvider.PostRequest(Request request, Action<Response>? callback) => (_request, _answer) = (request, callback!);

    void ITextModerator.ModerateText(string? text, Action<bool>? callback)
    {
    }

    [Theory]
    [InlineData(null, "/news", "https://own.example/news", true)]
    [InlineData("https://cms.example", "/news", "https://cms.example/news", true)]
    [InlineData("https://cms.example", "@evil.example/x", "https://cms.example@evil.example/x", false)]
    [InlineData(null, "@evil.example/x", "https://own.example@evil.example/x", false)]
    [InlineData("http://cms.example", "/news", "http://cms.example/news", false)]
    [InlineData("https://cms.example:8443", "/news", "https://cms.example:8443/news", false)]
    public void Only_the_sessions_own_servers_learn_who_the_player_is(string? host, string endpoint, string url, bool isKnown)
    {
        new UserRequestEffect
        {
            Host = host is null ? null : (Expression)Value(host), Endpoint = Value(endpoint), Fields = new() { ["n"] = Value(3) },
        }.Queue(_manager.Context);
        Assert.Equal((url, isKnown, "3"), (_request!.URL, _request.Headers?.ContainsKey("Authorization") == true, _request.FormFields!["n"]));
        Assert.Equal(new Uri(isKnown ? url : "https://stories.example"), _request.Origin);
    }

    [Theory]
    [InlineData("file://", "/etc/passwd")]
    [InlineData("", "/game/x")]
    public void What_is_not_on_the_net_is_not_asked(string host, string endpoint)
    {
        new UserRequestEffect { Host = Value(host), Endpoint = Value(endpoint), Effects = [Note("error")] }.Queue(_manager.Context);
        _manager.Update();
        Assert.Null(_request);
        Assert.Contains("Stories can't send", Assert.Single(_log));
    }

    [Fact]
    public void Numbers_of_scripts_reach_a_server_as_numbers()
    {
        new UserRequestEffect
        {
            Host = Value("https://other.example"), Endpoint = Value("/"), BodyExp = Dict(("half", FixedPointNumber.Create(2.5)), ("names", List("a", 1))),
        }.Queue(_manager.Context);
        Assert.Equal("{\"half\":2.5,\"names\":[\"a\",1]}", _request!.JsonBody);
    }

    [Fact]
    public void Values_of_a_story_reach_a_server_as_what_they_hold()
    {
        Context scope = _manager.Context.With(
            ("coins", new VarValue<int>(3, "UX")), ("friends", new ListValue(new List<object?> { "a" }, "UX")), ("nobody", new VarValue<string?>(null, "UX")),
            ("tags", new TagsValue("brave")), ("paint", new VarValue<CVColor>(CVColor.red, "UX")),
            ("all", new Dictionary<string, object?> { ["old"] = 1 }.Import(new Dictionary<string, object?> { ["new"] = new VarValue<int>(2, "UX") })));
        string[] names = ["coins", "friends", "nobody", "tags", "paint", "all"];
        ExpressionMap all = new() { Evaluatables = names.ToDictionary(static name => name, static name => (IEvaluatable)(Expression)Name(name)) };
        const string Written = """{"coins":3,"friends":["a"],"nobody":null,"tags":["brave"],"paint":"ff0000ff","all":{"old":1,"new":2}}""";
        new UserRequestEffect { Endpoint = Value("/"), Host = Value("https://other.example"), Body = all }.Queue(scope);
        Assert.Equal(Written, _request!.JsonBody);
        new UserRequestEffect { Fields = new() { ["coins"] = Name("coins"), ["friends"] = Name("friends"), ["paint"] = Name("paint") } }.Execute(scope);
        Assert.Equal(("3", """["a"]""", "ff0000ff"), (_request.FormFields!["coins"], _request.FormFields["friends"], _request.FormFields["paint"]));
        new FetchDataEffect { Fetch = new() { ["news"] = all } }.Execute(scope);
        Assert.Equal($$"""{"news":{{Written}}}""", _request.FormFields!["fetch"]);
    }

    [Theory]
    [InlineData(null, "CONNECTING")]
    [InlineData("Asking", "Asking")]
    public void The_player_reads_why_he_waits(string? message, string shown)
    {
        var ui = new SceneObject("ui", rectangle: true).Add<UIManager>();
        new UserRequestEffect { Endpoint = Value("/"), Message = message is null ? Optional(Name("unknown")) : Value(message) }.Queue(_manager.Context);
        Assert.Equal(shown, ui.ConnectingText);
        TakeLog();
    }

    [Fact]
    public void The_caller_waits_for_the_answer()
    {
        new List<Effect> { new UserRequestEffect { Endpoint = Value("/news"), Effects = [Note("response")] }, Note("value_scope") }.QueueAll(_manager.Context);
        _manager.Update();
        Assert.Empty(_log);
        _answer!(new Response(_request, "{\"n\": 1}", new Dictionary<string, string> { ["a"] = "b" }, null));
        _manager.Update();
        Assert.Equal(["\"UX\"", "{\"n\":1}"], _log.Select(line => line.Replace(" ", "")));
    }

    [Fact]
    public void A_server_that_says_nothing_is_given_up()
    {
        new UserRequestEffect { Endpoint = Value("/news"), Effects = [Note("error")] }.Queue(_manager.Context);
        Pass(74);
        Assert.Empty(_log);
        Pass(3);
        Assert.Equal("No answer", Assert.Single(_log).Trim('"'));
        Assert.True(_request!.Aborted);
        _answer!(null);
        new ModerateTextEffect { Text = Value("hello"), Effects = [Note("accepted")] }.Queue(_manager.Context);
        Pass(78);
        Assert.Equal(("false", 0), (_log[^1], _manager.Count));
    }

    private void Pass(int seconds)
    {
        for (int i = 0; i < seconds; i++)
        {
            Engine.Run(frames: 60);
            _manager.Update();
        }
    }

    private sealed class CallEffectLog(List<string> log, string name) : Effect
    {
        public override void Execute(IScriptInspectable? context) => log.Add(ScriptFunctions.Print(context.ScriptGet(name)));
    }
}
