/*
 * Checks a dictionary that takes null as a key, lists it ahead of the other keys, and answers for
 * absent keys with a computed value that it does not store.
 */
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class SafeDictionaryTests
{
    [Fact]
    public void The_null_key_is_a_key_like_any_other_and_comes_first()
    {
        // The function gives the length of an absent key, so 6 for "absent", and -1 for null.
        var first = new SafeDictionary<string, int>(key => key?.Length ?? -1) { { "a", 1 }, { null, 2 }, { "b", 3 } };
        first[null] = 4;
        var copy = new SafeDictionary<string, int>(first);
        // The result is false, yet the out value is the computed 6.
        bool found = first.TryGetValue("absent", out int computed);
        var pairs = new KeyValuePair<string, int>[4];
        first.CopyTo(pairs, 1);

        // The rows are evaluated from top to bottom: the first removal takes the null entry, the
        // second finds none, and reading null then falls back to -1. The copy keeps its own
        // entries.
        Rows.AreEqual(
            ("[, 4] [a, 1] [b, 3]", first),
            (" a b", first.Keys),
            ("4 1 3", first.Values),
            ("[, 0] [, 4] [a, 1] [b, 3]", pairs),
            (3, first.Keys.Count),
            (true, first.Keys.Contains(null!)),
            (6, computed),
            (false, found),
            (false, first.Contains(new("absent", 6))),
            (true, first.Remove(null)),
            (false, first.Remove(null)),
            (-1, first[null]),
            ("[, 4] [a, 1] [b, 3]", copy),
            (0, copy["absent"]));
        Rows.Fail(
            ("ArgumentException", () => copy.Add(null, 1)),
            ("ArgumentException", () => copy.Add("a", 1)),
            ("NotSupportedException", () => copy.Keys.Add("c")));
    }
}
