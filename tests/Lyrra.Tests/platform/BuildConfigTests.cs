using System;
using System.Collections.Generic;
using CV.Config;
using Xunit;

namespace Lyrra.Tests.Platform;

public class BuildConfigTests
{
    private static readonly Dictionary<string, string> _fast = new() { ["mode"] = "fast" };

    [Fact]
    public void A_text_becomes_a_tree() => Rows.AreEqual(
        ("""{"a":{"c":2,"b":1}}""", Load("""{"a": {"c": 2}, "a.b": 1}""")),
        ("""{"a":{"c":2}}""", Load("""{"a.b": 1, "a": {"c": 2}}""")),
        ("""{"a":1}""", Load("""{"a": 1, "a.b": 2}""")),
        ("""{"a":"// \"/*","l":[{"x.y":1}]}""", Load("""{"a": /* "why" */ "// \"/*", // because " """ + "\n" + """ "l": [{"x.y": 1}]}""")),
        ("{}", Load("[1]")));

    [Fact]
    public void References_take_other_settings() => Rows.AreEqual(
        ("""{"host":"h","port":80,"base":"http://h:80","list":["$(host)"]}""",
            Load("""{"host": "h", "port": 80, "base": "http://$(host):$(port)", "list": ["$(host)"]}""")),
        ("""{"mode":"slow","list":["fast",["$(no)"]]}""", Load("""{"mode": "slow", "list": ["$(mode)", ["$(no)"]]}""", _fast)),
        ("""{"u":"$(missing)/x y","x":"y"}""", Load("""{"u": "$(missing)/x $(x)", "x": "y"}""")),
        ("""{"f":{"on":true},"g":{"on":true},"h":true}""", Load("""{"f": {"on": true}, "g": "$(f)", "h": "$(f.on)"}""")));

    [Fact]
    public void References_that_lead_nowhere_name_their_setting()
    {
        (string Text, string Message)[] rows =
        [
            ("""{"f": {"on": true}, "g": "x$(f)"}""", "Failed to get value for f"),
            ("""{"a": "$(b)", "b": "$(a)"}""", "setting a never end"),
            ("""{"x": {"a": "$(x.a)"}}""", "setting x.a never end"),
            ("""{"f": {"g": "$(f)"}}""", "setting f.g would hold itself"),
            ("""{"a": {"x": "$(b)"}, "b": {"y": ["z"], "w": "$(a)"}}""", "setting b.w would hold itself"),
        ];
        foreach ((string text, string message) in rows)
            Assert.Contains(message, Assert.Throws<InvalidOperationException>(() => Load(text)).Message);
    }

    [Fact]
    public void Options_choose_variants() => Rows.AreEqual(
        ("""{"url":"p"}""", Load("""{"url": {"__mode__": {"fast": "p", "default": "d"}}}""", _fast)),
        ("""{"url":"d"}""", Load("""{"url": {"__mode__": {"fast": "p", "default": "d"}}}""", [])),
        ("""{"url":null}""", Load("""{"url": {"__mode__": {"slow": "x"}}}""", _fast)),
        ("""{"a":2,"b":3}""", Load("""{"a": 1, "__mode__": {"fast": {"a": 2, "b": 3}}}""", _fast)),
        ("""{"x":{"a":1,"b":2}}""", Load("""{"x": {"__mode__": {"fast": {"a": 1}, "__merge__": {"b": 2}}}}""", _fast)),
        ("""{"x":"p-q"}""", Load("""{"x": {"__mode__": {"fast": "p", "__merge__": "$(inherited)-q"}}}""", _fast)),
        ("""{"url":{"__mode__":{"fast":"p"}}}""", Load("""{"url": {"__mode__": {"fast": "p"}}}""")));

    [Fact]
    public void What_is_merged_in_wins()
    {
        BuildConfig config = BuildConfig.CreateFromJsonRaw("""
            {"list": ["m", "n"], "text": "-q", "kept": 5, "deep": {"a": 1}, "url": {"__mode__": {"fast": "p"}}}
            """);
        config.Merge(BuildConfig.CreateFromJsonRaw("""
            {"list": ["a", "$(inherited)", "z"], "text": "$(inherited) -v", "kept": null, "deep": {"b": 2}, "url": "r"}
            """));
        Assert.Equal(
            """{"list":["a","m","n","z"],"text":"-q -v","kept":5,"deep":{"a":1,"b":2},"url":{"__mode__":{"fast":"p","__merge__":"r"}}}""",
            config.ToString());
    }

    [Fact]
    public void Values_are_read_by_dotted_keys()
    {
        BuildConfig config = BuildConfig.CreateFromJson("""
            {"x": 3.9, "text": "5", "yes": "true", "n": 12, "none": null, "big": 4294967297,
             "a": {"b": "c", "l": [{"y": 1}, 2]}, "half": 0.5}
            """);
        Rows.AreEqual(
            (3L, config.GetValue("x", 7L)), (0L, config.GetValue("text", 7L)), (7L, config.GetValue("missing", 7L)),
            (0, config.GetValue("none", 7)), (1, config.GetValue("big", 7)), (9, config.GetValue("a.b.c", 9)),
            ("12", config.GetValue<string>("n", null)), ("0.5", config.GetValue<string>("half", null)),
            (null, config.GetValue("none", "x")), ("c", config.GetValue("a.b", null)), (1L, config.GetValueAsBuildConfigList("a.l")![0].GetValue("y", null)),
            (true, config.GetValueAsBuildConfigList("a.l")![1].IsEmpty), (null, config.GetValueAsList<long>("missing")),
            ("c", config.GetValueAsBuildConfig("a")!.GetValue("b", "")));
        foreach (Action read in new Action[]
        {
            () => config.GetValue("yes", false), () => config.GetValueAsDictionary<string>("yes"),
            () => config.GetValueAsArray<string>("yes"),
        }) Assert.Equal("Failed to get value for yes", Assert.Throws<InvalidOperationException>(read).Message);

        BuildConfig clone = config.Clone();
        clone.SetValue("a.new.deep", true);
        clone.SetValue("a.b.lost", 1);
        clone.RemoveValue("x");
        Assert.Equal((true, "c", 3.9), (config.GetValue("a.new.deep", false), config.GetValue("a.b", ""), config.GetValue("x", 0.0)));
        Assert.Throws<InvalidOperationException>(() => clone.RemoveValue("a.b.c"));
    }

    [Fact]
    public void Unreadable_text_gives_no_settings_and_a_line_that_names_the_place()
    {
        using var log = new LogLines();
        Assert.Equal("{}", Load("{\n/* two\nlines */ \"a\" 1}"));
        Assert.Contains("LineNumber: 2", Assert.Single(log));
        Assert.Contains("line 2", Assert.Throws<FormatException>(() => Load("{\n/* open")).Message);
        Assert.Contains("line 1", Assert.Throws<FormatException>(() => Load("{\"a: 1}\n")).Message);
    }

    private static string Load(string json, Dictionary<string, string>? options = null) =>
        BuildConfig.CreateFromJson(json, options).ToString();
}
