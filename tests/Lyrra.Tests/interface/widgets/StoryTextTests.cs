using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

/// <summary>Texts of a story that write themselves, and those that are read page by page.</summary>
public sealed class StoryTextTests : WidgetTest
{
    private readonly List<string> _log = [];
    private readonly EventAction _listener;

    public StoryTextTests()
    {
        GameManager.UX = new GameUX();
        GameManager.UX.BindToSession(new GameSession());
        _listener = new EventAction(Events, (_, happened) =>
            _log.Add(string.Concat(happened.Names) + ((happened as NamedEvent)!.Params is { } values ? $" {values["skipped"]}" : "")));
        foreach (string name in new[] { "conversation_text_shown", "content_seen" }) _listener.Subscribe(name);
    }

    private static UXManager Events => GameManager.UX!.Manager;

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    [Theory]
    // Two letters a frame, a rest after the full stop, a short one after the comma, and none at the end.
    [InlineData("ab.defgh.", "2 3 3 3 3 3 3 5 7 9")]
    [InlineData("ab, de", "2 3 3 3 5 6")]
    [InlineData("<b>ab</b>.<i>c</i>d", "2 3 3 3 3 3 3 5")]
    public void A_text_appears_letter_by_letter_and_rests_at_its_stops(string text, string expected)
    {
        (CVTypewriter typewriter, MeshText label) = MakeTypewriter();
        typewriter.StartTyping(text);
        var seen = new List<int>();
        while (!typewriter.Done && seen.Count < 50)
        {
            Engine.Run(frames: 1);
            seen.Add(label.MaxVisibleCharacters);
        }
        Engine.Run(frames: 3);

        Assert.Equal(expected, string.Join(' ', seen.Select(count => count > label.PlainText.Length ? label.PlainText.Length : count)));
        Assert.Equal(["conversation_text_shown False"], _log);
    }

    [Fact]
    public void A_tap_shows_all_of_the_text_and_the_next_one_asks_for_more()
    {
        (CVTypewriter typewriter, MeshText label) = MakeTypewriter();
        var text = (GetterSetter<string?>)typewriter.ScriptGet("text")!;
        text.Set("A long story.");
        Engine.Run(frames: 1);
        Assert.Equal((false, 2), (typewriter.ScriptGet("done"), label.MaxVisibleCharacters));
        text.Set("A long story.");
        Assert.Equal(2, label.MaxVisibleCharacters);

        Events.Publish(new NamedEvent("any_tapped"));
        Assert.Equal((true, 13), (typewriter.ScriptGet("done"), label.MaxVisibleCharacters));
        Events.Publish(new NamedEvent("any_tapped"));
        Assert.Equal(["conversation_text_shown True", "conversation_text_shown True"], _log);

        // The story goes on at once where a button skips the text.
        var goOn = new EventAction(Events, (_, _) => typewriter.StartTyping("Another one."));
        goOn.Subscribe("conversation_text_shown");
        typewriter.SkipTypewriter();
        Assert.Equal(("Another one.", 0), (label.Text, label.MaxVisibleCharacters));

        typewriter.SceneObject.SetActive(false);
        Events.Publish(new NamedEvent("any_tapped"));
        Assert.Equal(3, _log.Count);
    }

    [Fact]
    public void A_story_goes_on_where_there_is_nothing_to_read()
    {
        var typewriter = new SceneObject("mute", rectangle: true).Add<CVTypewriter>();
        Assert.Equal("mute has no text component, and cannot perform text.", Assert.Single(TakeLog()));
        typewriter.StartTyping("Hello");
        Make("""
            "rect": { "size": [100, 100] }, "components": { "CVScrollManager": {} }
            """);
        Engine.Run(frames: 2);
        Assert.Equal(["conversation_text_shown False", "content_seen"], _log);
    }

    [Fact]
    public void Taps_turn_the_pages_of_a_text_until_its_end()
    {
        SceneObject made = Make("""
            "rect": { "size": [500, 1000] }, "components": { "Canvas": {}, "CVScrollManager": { "scrollHint": "#hint", "enableGroupsAtEnd": ["#next:CanvasGroup"] } }, "children": [
                { "id": "hint", "rect": {} }, { "id": "next", "rect": {}, "components": { "CanvasGroup": {} } },
                { "rect": { "size": [500, 1000] }, "components": { "ScrollView": { "content": "#text" } }, "children": [
                    { "id": "text", "rect": { "anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1], "size": [500, 900] } } ] } ]
            """);
        var pages = made.Get<CVScrollManager>()!;
        var view = made.GetBelow<ScrollView>()!;
        SceneObject hint = made.Transform.Children[0].SceneObject;
        var next = made.GetBelow<CanvasGroup>()!;
        Engine.Run(frames: 2);
        Assert.Equal((false, false, false, true), (view.Vertical, ((GetterSetter<bool>)pages.ScriptGet("scrolling")!).Get(), hint.IsActive, next.Interactable));
        Assert.Equal(["content_seen"], _log);

        view.Content!.SizeDelta = new Vector2(500, 3000);
        Engine.Run(frames: 2);
        Assert.Equal((true, true, false, false), (view.Vertical, hint.IsActive, next.Interactable, pages.ReachedEnd));
        var places = new List<float>();
        for (int i = 0; i < 3; i++)
        {
            Events.Publish(new NamedEvent("any_tapped"));
            Engine.Run(frames: 1);
            places.Add(view.NormalizedPosition.Y);
        }

        Assert.Equal([0.625f, 0.25f, 0], places);
        Assert.Equal((false, true, true), (hint.IsActive, next.Interactable, pages.StartedScrolling));
        Assert.Equal(["content_seen", "content_seen"], _log);
    }

    private (CVTypewriter, MeshText) MakeTypewriter()
    {
        SceneObject made = Make("""
            "rect": {}, "components": { "MeshTextUI": {}, "CVTypewriter": { "glyphsPerSecond": 66, "fullStopDelay": 0.09, "halfStopDelay": 0.04 } }
            """);
        var label = made.Get<MeshText>()!;
        label.Font = Font;
        return (made.Get<CVTypewriter>()!, label);
    }
}
