using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Stage.Text;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class DialogTextTests : EngineTest
{
    [Fact]
    public void Cached_texts_follow_the_content()
    {
        var text = new LocalizedStringCache("hello", "Hi");
        var seen = new List<string> { text.ToString() };
        Load("first", "other");
        seen.Add(text.ToString());
        Load("second", "hello");
        seen.Add(text.ToString());
        text.Release();
        GameProtoData.ClearLoadedData();
        seen.Add(text.ToString());
        text.Reenable();
        seen.Add(text.ToString());
        text.Release();
        Assert.Equal(["Hi", "Hi", "hello", "hello", "Hi"], seen);
        Assert.Equal(("Hi", false), (LocalizationHelper.GetLocalizedString("hello", "Hi"), LocalizationHelper.TryGetLocalizedString(null, out _)));
    }

    [Fact]
    public void Marked_fields_show_their_texts()
    {
        Load("texts", "one");
        var signs = new SceneObject("signs").Add<Signs>();
        MeshText first = Label(), second = Label(), third = Label();
        (signs.One, signs.Several, signs.Object) = (first, [second], third.SceneObject);
        LocalizationHelper.Localize(signs);
        Assert.Equal(("one", "[Missing loc]", "[Missing loc]", "[Missing loc]"), (first.Text, second.Text, third.Text, signs.Thing.Text));

        static MeshText Label() => new SceneObject("label", rectangle: true).Add<MeshTextUI>();
    }

    [Theory]
    [InlineData(-60, "*Just now*")]
    [InlineData(30, "*Just now*")]
    [InlineData(90, "*a minute ago*")]
    [InlineData(61 * 60, "*an hour ago*")]
    [InlineData(25 * 3600, "*a day ago*")]
    [InlineData(3 * 86400 + 60, "No translation found for string ID relative_time_days_ago in any loaded string tables")]
    public void Times_are_told_by_how_long_ago_they_were(int seconds, string expected)
    {
        GameProtoData.LoadData("texts", new GameProtoData { Strings = new() { ["relative_time_days_ago"] = new("relative_time_days_ago") } });
        Assert.Equal(expected, RelativeTimeHelper.GetRelativeTime(DateTime.UtcNow.AddSeconds(-seconds)));
    }

    public override void Dispose()
    {
        GameProtoData.ClearLoadedData();
        base.Dispose();
    }

    /// <summary>The text of the id is the id itself.</summary>
    private static void Load(string name, string id) =>
        GameProtoData.LoadData(name, new GameProtoData { Strings = new() { [id] = LocalizedString.Invalid(id) } });

    private sealed class Signs : ScriptBehaviour
    {
        [LocalizedText("one")] public MeshText? One;
        [LocalizedText("several")] public List<MeshText> Several = [];
        [LocalizedText("object")] public SceneObject? Object;
        [LocalizedText("thing")] public Thing Thing = new();
    }

    private sealed class Thing
    {
        public string? Text { get; set; }
    }
}
