/*
 * Checks where a scratch dictionary puts its entries as they are overwritten, removed and added,
 * and what remains after it is disposed. `Text` writes the entries in enumeration order, so a
 * wrong slot shows up as a changed string.
 */
using System.Collections.Generic;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class ScratchDictionaryTests
{
    [Fact]
    public void Entries_keep_their_place_and_new_ones_fill_the_gaps()
    {
        var scratch = ScratchDictionary.Create(new Dictionary<string, int> { ["a"] = 1, ["b"] = 3 });
        try
        {
            // Taken before the changes, these keys still count 2 when the dictionary holds 3.
            var keys = scratch.Keys;
            scratch["a"] = 2;
            Assert.Equal("a2 b3", Text(scratch));
            scratch.Remove("a");
            // "c" fills the slot that "a" left, and "d" goes to the end.
            scratch["c"] = 4;
            scratch.Add("d", 5);
            Assert.Equal("c4 b3 d5", Text(scratch));
            Rows.AreEqual((2, keys.Count), (3, scratch.Keys.Count), (true, scratch.Keys.Contains("d")), (false, scratch.ContainsKey("a")));
            Rows.Fail(("ArgumentException", () => scratch.Add("c", 1)), ("KeyNotFoundException", () => _ = scratch["a"]));

            foreach (string key in new[] { "b", "c", "d" }) scratch.Remove(key);
            // Filling the slot freed last first would give "y0 z0 x0" here, so emptying the
            // dictionary must make it start again from the front.
            foreach (string key in new[] { "x", "y", "z" }) scratch.Add(key, 0);
            Assert.Equal("x0 y0 z0", Text(scratch));
        }
        finally
        {
            scratch.Dispose();
        }
        Assert.Equal(0, scratch.Count);
    }

    private static string Text(ScratchDictionary<string, int> scratch)
    {
        var entries = new List<string>();
        foreach ((string key, int value) in scratch) entries.Add(key + value);
        return string.Join(' ', entries);
    }
}
