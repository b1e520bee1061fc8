/*
 * Checks dictionaries that lay one set of entries over another without copying them. A key is
 * answered by the base first and by an import only when the base lacks it. The same cases run on
 * the typed and the untyped classes, and changes are made to the underlying dictionaries to see
 * whether the view follows. Show turns a view into text and, on the way, checks that its count,
 * entries and lookups agree.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class LayeredDictionaryTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_base_hides_what_was_imported_and_both_stay_live(bool typed)
    {
        var below = new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 };
        var import = new Dictionary<string, int> { ["b"] = 20, ["c"] = 30 };
        IScriptDictionary view = typed
            ? new DictionaryImport<string, int>(new ScriptDictionary<string, int>(below), new ScriptDictionary<string, int>(import))
            : new DictionaryImport(new ScriptDictionary(below), new ScriptDictionary(import));

        Assert.Equal("a=1 b=2 c=30", Show(view));
        Assert.Equal(["a", "b", "c"], view.GetScriptKeys());
        // The view also answers to script names: "count" is a property here and not a key, and b
        // counts once although both layers hold it.
        Assert.True(view.ScriptTryGet("count", out object? count));
        Assert.Equal(3, count);

        // Taking b from the base uncovers the imported 20, and d appears through the import, both
        // without building a new view.
        below.Remove("b");
        import["d"] = 40;
        Assert.Equal("a=1 b=20 c=30 d=40", Show(view));
        Assert.False(view.TryGetValue("e", out _));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_more_pair_shows_while_the_base_lacks_its_key(bool typed)
    {
        var below = new Dictionary<int, object?> { [1] = "one", [2] = "two" };
        IScriptDictionary view = typed
            ? new DictionaryImportEntry<int, object?>(new ScriptDictionary<int, object?>(below), 2, null)
            : new DictionaryImportEntry(new ScriptDictionary(below), 2, null);

        Assert.Equal("1=one 2=two", Show(view));
        below.Remove(2);
        // The extra pair holds null, so key 2 now shows with an empty text.
        Assert.Equal("1=one 2=", Show(view));
        // The key is given as a long but stored as an int, so lookup has to match them by value. A
        // stored null still counts as found.
        Assert.True(view.TryGetValue(2L, out object? value) && value is null);
        // A key of a type that doesn't fit gives false and doesn't throw.
        Assert.False(view.ContainsKey("x"));
    }

    [Fact]
    public void Of_several_imports_the_first_to_hold_a_key_answers()
    {
        IScriptDictionary view = new ScriptDictionary(new Dictionary<string, int> { ["a"] = 1 });
        Assert.True(view.ScriptTryGet("import", out object? import));
        Dictionary<string, int> first = new() { ["a"] = 2, ["b"] = 2 }, second = new() { ["b"] = 3, ["c"] = 3 };
        Assert.True(((IScriptInvokable)import!).TryInvoke(out object? result, null, [first, second]));

        // The base keeps a=1, first beats second for b, and c comes from second, the only layer
        // that has it.
        Assert.Equal("a=1 b=2 c=3", Show((IScriptDictionary)result!));
        // Importing null succeeds and hands back the very same view, whereas a value that is no
        // dictionary is refused with false.
        Assert.True(view.TryImport(null, out IScriptDictionary? same));
        Assert.Same(view, same);
        Assert.False(view.TryImport(5, out _));
    }

    [Fact]
    public void Missing_layers_and_keys_are_refused_by_name()
    {
        var empty = new ScriptDictionary(new Dictionary<string, int>());
        string?[] names =
        [
            Assert.Throws<ArgumentNullException>(() => new DictionaryImport(null!, empty)).ParamName,
            Assert.Throws<ArgumentNullException>(() => new DictionaryImport(empty, null!)).ParamName,
            Assert.Throws<ArgumentNullException>(() => new DictionaryImportEntry(empty, null!, 1)).ParamName,
        ];
        Assert.Equal(["base_", "import_", "key_"], names);
    }

    private static string Show(IScriptDictionary dictionary)
    {
        ScriptDictionaryEntry[] entries = dictionary.GetScriptEntries();
        Assert.Equal(entries.Length, dictionary.GetCount());
        // Looks up each listed key again, so a view whose enumeration and lookup disagree fails
        // here even when its text looks right.
        Assert.All(entries, entry => Assert.True(dictionary.TryGetValue(entry.Key, out object? value) && Equals(value, entry.Value)));
        return string.Join(' ', entries.Select(entry => $"{entry.Key}={entry.Value}"));
    }
}
