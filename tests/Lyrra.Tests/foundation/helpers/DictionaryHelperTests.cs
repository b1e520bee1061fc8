/*
 * Exercises the dictionary helpers: merging, lookups with defaults, conversion on reading,
 * creation on demand, removal by a test, and changing between typed and untyped forms. Many
 * helpers accept a null dictionary or key, and the tests fix what comes back then. Some tests also
 * depend on the order of entries, which shows how removal walks through the dictionary. The two
 * fields are made anew for each test, so a merge in one does not reach another.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class DictionaryHelperTests
{
    /// <summary>
    /// Both dictionaries hold "y" with different values, which shows whose value wins.
    /// </summary>
    private readonly Dictionary<string, int> _a = new() { ["x"] = 1, ["y"] = 2 };
    private readonly Dictionary<string, int> _b = new() { ["y"] = 20, ["z"] = 30 };

    [Fact]
    public void Merging_adds_to_the_first_and_keeps_its_values()
    {
        Assert.Same(_a, _a.Merge(_b));
        Assert.Equal(new Dictionary<string, int> { ["x"] = 1, ["y"] = 2, ["z"] = 30 }, _a);
        // If one side is null, the other one itself is returned, not a copy.
        Assert.Same(_b, HelperExtensions.Merge(null, _b));
        Assert.Same(_b, _b.Merge(null));
        Assert.Equal(2, ((IDictionary)_a).Merge((IDictionary)_b)!["y"]);
        Assert.Equal(7, _a.Merge("w", 7)["w"]);
    }

    [Fact]
    public void A_merged_copy_leaves_both_as_they_are()
    {
        Dictionary<string, int> merged = _a.Merged(_b);
        Assert.Equal(new Dictionary<string, int> { ["x"] = 1, ["y"] = 2, ["z"] = 30 }, merged);
        Assert.Equal((2, 2), (_a.Count, _b.Count));
        Assert.Equal(2, _a.Merged("y", 9)["y"]);
        // Without a source, the copy consists of the new entry alone.
        Assert.Equal(9, HelperExtensions.Merged(null, "y", 9)["y"]);

        Dictionary<object, object?> untyped = ((IDictionary)_a).Merged((IDictionary)_b);
        Assert.Equal((2, 30), (untyped["y"], untyped["z"]));
        Assert.Equal(2, ((IDictionary)_a).Merged(new DictionaryEntry("y", 9))["y"]);
    }

    [Fact]
    public void Lookups_take_a_default_where_anything_is_missing()
    {
        Dictionary<string, int>? none = null;
        // A null key or a null dictionary gives the default here, where Dictionary itself would
        // throw.
        Assert.Equal((1, 0, 5, 5, 5), (_a.GetOrDefault("x"), _a.GetOrDefault("q"), _a.GetOrDefault("q", 5), _a.GetOrDefault(null, 5),
            none.GetOrDefault("x", 5)));
        // Only the last call finds its key; it removes "x" and returns the stored 1, not the
        // default.
        Assert.Equal((5, 5, 1), (none.RemoveOrDefault("x", 5), _a.RemoveOrDefault("q", 5), _a.RemoveOrDefault("x", 5)));
        Assert.Equal(["y"], _a.Keys);
        // None of the three calls changes anything: the dictionary is null, the key is null, or
        // the key is taken and keeps its value 2.
        none.SafeAdd("x", 1);
        _a.SafeAdd(null, 1);
        _a.SafeAdd("y", 9);
        Assert.Equal(2, _a["y"]);
    }

    [Fact]
    public void Values_convert_when_they_are_read()
    {
        var values = new Dictionary<string, object?> { ["text"] = "a", ["null"] = null, ["number"] = 3 };
        Assert.Equal(("a", "b", "b"),
            (values.GetOrDefaultAs("text", "b"), values.GetOrDefaultAs("q", "b"), ((IDictionary)values).GetOrDefaultAs("q", "b")));
        Assert.True(values.TryGetAs("text", out string? text) && text == "a");
        // The first call fails because the value is a string and no date, the second because the
        // key is absent.
        Assert.False(values.TryGetAs("text", out DateTime _) || values.TryGetAs("q", out text));
        Assert.Equal("a", values.GetAs<string>("text"));

        // The stored int 3 is converted to a long. A missing key and a stored null both lead to
        // the given default.
        Assert.Equal((3L, 4, 0), (values.GetAndConvert<long>("number"), values.GetAndConvert("q", 4), values.GetAndConvert("null", 0)));
        Assert.Equal("dict_ does not contain key: q",
            Assert.Throws<InvalidOperationException>(() => values.GetAndConvert<int>("q")).Message);
        // Without a default, a stored null raises a different error from a missing key, because
        // the key is there but null cannot become an int.
        Assert.Throws<InvalidCastException>(() => values.GetAndConvert<int>("null"));

        Assert.Equal("a", values.RemoveOrDefaultAs("text", "b"));
        Assert.Equal(2, values.Count);
    }

    [Fact]
    public void A_missing_value_is_made_once()
    {
        var lists = new Dictionary<string, List<int>>();
        // The second factory throws, so the test passes only if it is not called for a key that
        // exists.
        Assert.Same(lists.GetOrCreate("a"), lists.GetOrCreate("a", () => throw new InvalidOperationException()));
        Assert.Equal([3], lists.GetOrCreate("abc", key => [key.Length]));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(25)]
    [InlineData(100)]
    public void Removing_by_a_test_sees_every_entry_once(int matching)
    {
        Dictionary<int, int> typed = Enumerable.Range(0, 100).ToDictionary(i => i, _ => 0);
        IDictionary untyped = new Dictionary<int, int>(typed);
        int tested = 0;
        // `++tested > 0` is true on every call and serves to count the entries tested.
        Assert.Equal(matching, typed.RemoveAll((key, _) => ++tested > 0 && key < matching));
        Assert.Equal(100, tested);
        Assert.Equal(Enumerable.Range(matching, 100 - matching), typed.Keys);
        Assert.Equal(matching, untyped.RemoveAll(entry => (int)entry.Key < matching));
        Assert.Equal(100 - matching, untyped.Count);
    }

    [Fact]
    public void Entries_added_after_a_removal_come_in_the_order_of_the_removed_ones()
    {
        Dictionary<int, int> values = Enumerable.Range(0, 5).ToDictionary(i => i, _ => 0);
        // Dictionary fills the slot freed last first. For 11 to land in place of 1 and 13 in place
        // of 3, entry 3 must be removed before entry 1, so RemoveAll has to work from back to
        // front.
        values.RemoveAll((key, _) => key is 1 or 3);
        values.Add(11, 0);
        values.Add(13, 0);
        Assert.Equal([0, 11, 2, 13, 4], values.Keys);
    }

    [Fact]
    public void Names_and_values_can_take_turns_in_an_array()
    {
        object?[] start = [7];
        var values = new Dictionary<string, object?> { ["c"] = start };
        // The array alternates keys and values, and the pair with the null key is skipped. A
        // repeated key gathers its values in an array, so "a" grows from 1 to [1, 3] to [1, 3, 4],
        // while "b" keeps its plain 2.
        values.AddFromObjectArray(["a", 1, "b", 2, null, 0, "a", 3, "a", 4, "c", 8]);
        Assert.Equal([1, 3, 4], (IEnumerable<object?>)values["a"]!);
        Assert.Equal([7, 8], (IEnumerable<object?>)values["c"]!);
        // The length of `start` is still 1: adding 8 made a new array and left the caller's alone.
        Assert.Equal((2, 3, 1), (values["b"], values.Count, start.Length));
        Assert.Same(values, values.AddFromObjectArray(null));
        Assert.Equal("entries_.Length % 2 != 0", Assert.Throws<ArgumentException>(() => values.AddFromObjectArray(["a"])).Message);
    }

    [Fact]
    public void Lists_become_dictionaries_and_entries_become_texts()
    {
        List<string> words = ["a", "bb", "cc"];
        // "bb" and "cc" share the key 2 and the later one wins, whereas LINQ's ToDictionary would
        // throw.
        Assert.Equal(new Dictionary<int, string> { [1] = "a", [2] = "cc" }, words.ToDictionary(word => word.Length));
        Assert.Equal(["x=1", "y=2"], _a.ToStrings(entry => $"{entry.Key}={entry.Value}"));
        Assert.Equal(["x", "y"], ((IDictionary)_a).DictionaryEntries().Select(entry => entry.Key));

        // A dictionary that already has the wanted types is returned as it is.
        Assert.Same(_a, _a.GetView<string, int>());
        // The entry with the int key 1 does not fit string keys and is left out. Sorting is needed
        // because a Hashtable has no defined order.
        Assert.Equal(_a, new Hashtable(_a) { [1] = 1 }.GetView<string, int>()!.OrderBy(pair => pair.Key));

        var copy = new Dictionary<object, object?>();
        _a.CopyTo(copy);
        _b.CopyTo(_a);
        // CopyTo overwrites, unlike Merge: "y" in `_a` is now 20, and `copy` has the 2 from
        // before.
        Assert.Equal((2, 20), (copy["y"], _a["y"]));
    }
}
