using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class LinkTests : DialogTest
{
    [Theory]
    [InlineData("cvml:open_shop?tab=gems&new", "cvml|open_shop|new|tab=gems")]
    [InlineData("cvml:x?a='&b", "cvml|x||a=&b")]
    [InlineData("cvml:x?a=&b", "cvml|x|b|a=")]
    [InlineData("cvml:x?a=1&b=2&a=3&&c&c", "cvml|x|,c|a=3,b=2")]
    [InlineData("cvml:x?&", "cvml|x||")]
    [InlineData("Shop", "|Shop||")]
    [InlineData("https://a.b/c?d=1=2?", "https|//a.b/c||")]
    [InlineData("cvml:", null)]
    [InlineData("dialog:?a=1", null)]
    [InlineData("cvml:x?a=1=2", null)]
    [InlineData("cvml:x?a=b?", null)]
    [InlineData("cvml:x?a=b'", null)]
    [InlineData("cvml:x?bad-name", null)]
    [InlineData(null, null)]
    public void Links_are_read(string? text, string? expected)
    {
        var link = new LinkURI(text);
        string read = $"{link.Scheme}|{link.Link}|{string.Join(',', link.Options)}|{string.Join(',', link.Params.Select(param => $"{param.Key}={param.Value.Value}"))}";
        Assert.Equal(expected, link.Valid ? read : null);
    }

    [Theory]
    [InlineData(typeof(List<int>), "1,,3,", "1 0 3")]
    [InlineData(typeof(string[]), "a',b,c", "a,b c")]
    [InlineData(typeof(IEnumerable<KeyValuePair<string, int>>), "a:1,b:2", "[a, 1] [b, 2]")]
    [InlineData(typeof(Dictionary<string, int>), "a:1,b:2,a:3", "[a, 3] [b, 2]")]
    [InlineData(typeof(Dictionary<string, object>), "a:1,b", "[a, 1]")]
    [InlineData(typeof(Vector2), "1,2", "<1, 2>")]
    [InlineData(typeof(Vector2), "x,2", "<0, 0>")]
    [InlineData(typeof(Vector3), "1", "<1, 0, 0>")]
    [InlineData(typeof(DialogMode), "Popup", "Popup")]
    [InlineData(typeof(int), "many", "0")]
    [InlineData(typeof(int?), "", null)]
    [InlineData(typeof(bool), "true", "True")]
    [InlineData(typeof(Type), "Card", "Card")]
    [InlineData(typeof(Type), "System.IO.File", null)]
    [InlineData(typeof(Uri), "file:x", null)]
    public void Values_are_read_as_their_types(Type type, string text, string? expected)
    {
        new LinkURI($"x?a={text}").TryGetParam("a", out LinkURI.LinkParam param);
        object? value = LinkHandler.EvaluateParam(type, param);
        Assert.Equal(expected, value switch
        {
            Type named => named.Name,
            string or not System.Collections.IEnumerable => value?.ToString(),
            System.Collections.IEnumerable several => string.Join(' ', several.Cast<object?>()),
        });
    }

    /// <summary>A member that is in no table stays as it is, however public it may be.</summary>
    [Fact]
    public void Links_set_up_dialogs_as_far_as_these_let_them()
    {
        LinkTargets.Register(new LinkTargets<State>()
            .Value<string>("Text", (state, text) => state.Text = text)
            .Value<bool>("IsBig", (state, isBig) => state.IsBig = isBig)
            .Operation("Add", state => (int count) => state.Count += count)
            .Operation("Reset", state => () => state.Count = 100));
        var made = (State)LinkHandler.CreateSetupState(typeof(Derived), new LinkURI("Card?Reset&IsBig&Text=hello&Add=5&Secret=1&Secret"))!;
        Assert.Equal(("hello", true, 105, 0), (made.Text, made.IsBig, made.Count, made.Secret));
        Assert.Equal("made", ((State)LinkHandler.CreateSetupState(typeof(State), new LinkURI("Card"))!).Text);
        Assert.Null(LinkHandler.CreateSetupState(typeof(string), new LinkURI("Card")));

        UI.PushDialog<Page>();
        LinkHandler.FollowLink("dialog:Card");
        LinkHandler.FollowLink("other:Card");
        Engine.Run(frames: 5);
        Assert.Equal("P:Unfocused C:Focused", Stack);
    }

    [Fact]
    public void Links_lead_to_effects_and_web_pages()
    {
        var calls = new List<string>();
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        try
        {
            GameManager.UX.Context.MergeNamedEffects(new Dictionary<string, ProtoEffect>
            {
                ["shop"] = CallEffect.Block(scope => calls.Add($"{scope.ScriptGet("tab")} {scope.ScriptGet("isNew")}")),
            });
            foreach (string link in new[] { "cvml:shop?tab=gems&isNew", "cvml:nothing", "cvml:shop?a-b", "https://a.b/c?d=1=2" }) LinkHandler.FollowLink(link);
            Assert.Equal(["gems True"], calls);
            Assert.Equal(["https://a.b/c?d=1=2"], Platform.OpenedLinks.Select(link => link.AbsoluteUri));
        }
        finally
        {
            GameManager.UX = null;
        }
    }

    private class State : SetupStateBase
    {
        public string? Text;
        public bool IsBig;
        public int Count, Secret;

        public static State CreateDefault() => new() { Text = "made" };
    }

    private sealed class Derived : State;
}
