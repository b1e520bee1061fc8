using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class DictionaryTests
{
    [Fact]
    public void Keys_and_values_follow_their_dictionary()
    {
        var dictionary = new WrappedDictionary<string, int>(new Dictionary<string, int> { ["a"] = 1 });
        ICollection<string> keys = dictionary.Keys;
        dictionary["b"] = 2;

        Assert.Same(keys, dictionary.Keys);
        Assert.Equal(["a", "b"], keys);
        Assert.Contains(2, dictionary.Values);
        Assert.Equal("Collection is read-only.", Assert.Throws<NotSupportedException>(keys.Clear).Message);
        Assert.Throws<KeyNotFoundException>(() => dictionary["c"]);
    }

    [Fact]
    public void A_new_key_comes_last()
    {
        var dictionary = new WrappedDictionary<string, int> { ["a"] = 1, ["b"] = 2, ["c"] = 3 };
        dictionary.Remove("a");
        dictionary["b"] = 4;
        dictionary["d"] = 5;
        dictionary.Remove("c");
        dictionary.Add("a", 6);
        Assert.Equal([("b", 4), ("d", 5), ("a", 6)], dictionary.Select(entry => (entry.Key, entry.Value)));
    }

    [Fact]
    public void A_pair_counts_only_with_its_value()
    {
        var dictionary = new WrappedDictionary<string, int> { ["a"] = 1 };
        Assert.False(dictionary.Remove(KeyValuePair.Create("a", 2)));
        Assert.Single(dictionary);
        Assert.True(dictionary.Remove(KeyValuePair.Create("a", 1)));
        Assert.Empty(dictionary);
    }

    [Theory]
    [InlineData(0, 5, 5, null)]
    [InlineData(0, 5, 6, "arrayIndex")]
    [InlineData(0, 5, -1, "arrayIndex")]
    [InlineData(3, 5, 2, null)]
    [InlineData(3, 5, 3, "Destination array is not large enough. Check array.Length and arrayIndex.")]
    public void Copies_are_refused_before_anything_is_written(int count, int length, int index, string? error)
    {
        var dictionary = new WrappedDictionary<int, int>(Enumerable.Range(1, count).ToDictionary(i => i));
        var target = new int[length];
        Exception? raised = Record.Exception(() => dictionary.Keys.CopyTo(target, index));

        Assert.Equal(error, raised is ArgumentOutOfRangeException range ? range.ParamName : raised?.Message);
        Assert.Equal(error is null ? count : 0, target.Count(i => i > 0));
    }

    [Fact]
    public void The_untyped_interface_casts_and_walks_a_snapshot()
    {
        var dictionary = new WrappedDictionary<string, int> { ["a"] = 1, ["b"] = 2 };
        IDictionary untyped = dictionary;
        Assert.False(untyped.Contains(1));
        Assert.Throws<InvalidCastException>(() => untyped["c"] = "text");

        IDictionaryEnumerator entries = untyped.GetEnumerator();
        Assert.Throws<IndexOutOfRangeException>(() => entries.Entry);
        dictionary.Clear();
        Assert.True(entries.MoveNext() && entries.MoveNext() && !entries.MoveNext());
        Assert.Equal(("b", 2), (entries.Key, entries.Value));
    }

    [Fact]
    public void Projections_run_at_each_access_and_not_for_a_missing_key()
    {
        int calls = 0;
        var data = new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 };
        SelectDictionary<string, int, int> tens = SelectDictionary.Create(data, value => (++calls, value * 10).Item2);

        Assert.False(tens.TryGetValue("c", out _));
        Assert.Throws<KeyNotFoundException>(() => tens["c"]);
        Assert.Equal(0, calls);
        Assert.Equal(20, tens["b"]);
        Assert.Equal(20, tens["b"]);
        Assert.Equal(2, calls);
        data["a"] = 3;
        Assert.Equal([30, 20], tens.Values);
        Assert.Equal("select", Assert.Throws<ArgumentNullException>(() => new SelectDictionary<string, int, int>(data, null!)).ParamName);

        int asked = 0;
        var functions = new SelectList<int>([() => 7, () => ++asked]);
        Assert.Equal((1, 2), (functions[1], functions[1]));
        Assert.Equal([7, 3], functions);
    }

    [Fact]
    public void A_typed_view_shows_the_entries_of_its_types()
    {
        var source = new Hashtable { ["number"] = 1, [2] = "text", ["none"] = null };

        var objects = new DictionaryView<string, object>(source);
        Assert.Equal([KeyValuePair.Create<string, object>("number", 1)], objects);
        Assert.Equal((1, false, null), (objects.Count, objects.ContainsKey("none"), objects["none"]));
        Assert.False(objects.ContainsKey(null!));

        var optional = new DictionaryView<string, int?>(source);
        Assert.Equal(["none", "number"], optional.Keys.Order());
        Assert.True(optional.TryGetValue("none", out int? none) && none is null);

        DictionaryView<string, object>.Enumerator walk = objects.GetEnumerator();
        walk.Dispose();
        Assert.False(walk.MoveNext());
        walk.Reset();
        Assert.True(walk.MoveNext());
    }
}
