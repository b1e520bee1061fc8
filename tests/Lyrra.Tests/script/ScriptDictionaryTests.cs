using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class ScriptDictionaryTests
{
    [Fact]
    public void Keys_are_found_in_whatever_form_scripts_have_them()
    {
        IScriptDictionary
            texts = new Dictionary<string, int> { ["3"] = 1, ["count"] = 7 }.AsScriptDictionary(),
            untyped = new Hashtable { [1] = "int", [2L] = "long", ["3"] = "text" }.AsScriptDictionary()!,
            objects = new Dictionary<object, object?> { [1] = "int", [2L] = "long" }.AsScriptDictionary(),
            entry = new ScriptDictionaryEntry(1, "one");
        Rows.AreEqual(
            (1, texts.ScriptGet(3)), (2, texts.ScriptGet("count")), ("3 count", texts.ScriptGet("keys")),
            (true, texts.TryGetValue("count", out object? stored)), (7, stored),
            (false, texts.TryGetValue("none", out object? missing)), (null, missing), (false, texts.ScriptTryGet("none", out missing)), (null, missing),
            ("int", untyped.ScriptGet(1L)), ("long", untyped.ScriptGet(2)), (null, untyped.ScriptGet(3)),
            ("int", objects.ScriptGet(1L)), ("long", objects.ScriptGet(2)),
            (true, objects.ContainsKey(1L)), (false, objects.ContainsKey(1L << 32)), (false, texts.ContainsKey(null)),
            (true, entry.ContainsKey(1L)), ("one", entry.ScriptGet("value")), (null, entry.ScriptGet("count")),
            (true, new ScriptDictionaryEntry(null, 1).ContainsKey(null)), (false, new ScriptDictionaryEntry(null, 1).ContainsKey(0)));
    }

    [Fact]
    public void Walks_over_the_untyped_form_give_what_the_source_gives()
    {
        var dictionary = new ScriptDictionary(new Dictionary<string, int> { ["a"] = 1 });
        Assert.IsType<DictionaryEntry>(Assert.Single((IEnumerable)dictionary));
        Assert.Equal("a", Assert.Single<ScriptDictionaryEntry>(dictionary).Key);
        Assert.Throws<ArgumentNullException>("source", () => new ScriptDictionary(null!));
    }

    [Fact]
    public void In_a_merge_the_left_entries_win_whatever_the_two_are()
    {
        var left = new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 };
        var right = new Dictionary<string, int> { ["b"] = 3, ["c"] = 4 };
        IScriptDictionary typed = left.AsScriptDictionary(), untyped = new ScriptDictionary(left);
        var pair = KeyValuePair.Create("b", 5);
        Rows.AreEqual(
            ("b=2 c=4 a=1", Show(untyped.MergeWith(right))),
            ("a=1 b=3 c=4", Show(untyped.MergeTo(right))),
            ("b=2 c=4 a=1", Show(typed.MergeWith(right))),
            ("a=1 b=5", Show(typed.MergeTo(pair))),
            ("a=1 b=2", Show(typed.MergeWith(KeyValuePair.Create((string)null!, 5)))),
            ("a=1 b=2", Show(typed.MergeWith(null))),
            ("b=5", Show(new ScriptDictionaryEntry("b", 5).MergeWith(new DictionaryEntry("b", 6)))),
            ("a=1 b=5", Show(untyped.MergeTo(new DictionaryEntry("b", 5)))));
        Assert.Same(ScriptDictionary.Empty, ScriptDictionary.GetMerged(null, null));

        // A merge is a copy, and it keeps the types that its sides share.
        IScriptDictionary merged = typed.MergeWith(right);
        left["a"] = 9;
        Assert.Equal(1, merged.ScriptGet("a"));
        Assert.IsType<ScriptDictionary<string, int>>(merged);

        Assert.Equal("type long cannot be converted into a IScriptDictionary",
            Record.Exception(() => untyped.MergeWith(5L))?.Message);
        Assert.Throws<InvalidOperationException>(() => untyped.MergeWith(pair));
    }

    [Fact]
    public void Native_code_lays_dictionaries_over_each_other()
    {
        var below = new Dictionary<string, object?> { ["a"] = 1 };
        Dictionary<string, object?>? nothing = null;
        IScriptDictionary import = new ScriptDictionary(new Dictionary<object, object?> { ["a"] = 2, ["b"] = 3 });
        Rows.AreEqual(
            ("a=1 b=3", Show(below.Import(import))),
            ("a=1 b=4", Show(below.Import(new ScriptDictionaryEntry("b", 4)))),
            ("a=1", Show(below.Import(null))),
            ("a=1", Show(nothing.Import(below))),
            (null, nothing.Import(null)));
        Assert.Same(import, nothing.Import(import));
        Assert.Equal("unknown import type int", Record.Exception(() => below.Import(5))?.Message);
        Assert.Equal("unable to convert type int to a IScriptDictionary", Record.Exception(() => nothing.Import(5))?.Message);
    }

    [Fact]
    public void Only_so_many_dictionaries_lie_on_each_other()
    {
        var layer = new Dictionary<string, int> { ["a"] = 1 };
        IScriptDictionary typed = layer.AsScriptDictionary(), untyped = new ScriptDictionary(layer);
        for (int i = 0; i < 1000; i++)
        {
            typed = typed.TryImport(layer, out IScriptDictionary? next) ? next : typed;
            untyped = untyped.TryImport(layer, out next) ? next : untyped;
        }
        Assert.Equal(("a=1", "a=1"), (Show(typed), Show(untyped)));
        Assert.Throws<InvalidOperationException>(() => typed.TryImport(layer, out _));
        Assert.Throws<InvalidOperationException>(() => layer.Import(untyped));
    }

    private static string Show(IScriptDictionary dictionary) =>
        string.Join(' ', dictionary.GetScriptEntries().Select(entry => $"{entry.Key}={entry.Value}"));
}
