/*
 * Checks what scripts can read and call on lists: elements, ranges, totals, best elements,
 * cutting, joining and grouping. Read, Call and Outcome from Members evaluate a term about the
 * list and return the printed result or the last error message, so that both fit the same rows.
 * Arguments that are terms reach the member as expressions and are evaluated for each element,
 * under the name _ unless the call gives another.
 */
using System;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Tests.Script.Members;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class ListInspectorTests
{
    private static readonly object[] _tens = [10, 20, 30], _letters = ["a", "b", "c"];
    /// <summary>
    /// The lengths are 3, 5, 4 and 4, which the expected counts, sums and groups below rest on:
    /// they add up to 16 and average 4.
    /// </summary>
    private static readonly object[] _words = ["fig", "apple", "plum", "pear"];
    private static readonly Term _item = Name("_"), _length = _item["length"];

    [Fact]
    public void Elements_are_read_by_position_and_range()
    {
        object[] one = ["word"];
        // The array is its own only element. A list with one element passes unknown members on to
        // that element, so without a stop the search for length would never end.
        var self = new object[1];
        self[0] = self;
        // Negative positions count from the end: -1 is 30, and -4 lies outside. A range may run
        // backwards, so 2 to 0 gives [30, 20, 10]. The length of ["word"] is 4, that of its
        // element, while count belongs to the list and is 1.
        Rows.AreEqual(
            ("10", Read(_tens, 0)), ("30", Read(_tens, -1)), ("20", Read(_tens, new Getter<int>(static () => 1))),
            (false, _tens.ScriptTryGet(-4, out _)), (false, _tens.ScriptTryGet(3, out _)),
            ("[30, 20, 10]", Read(_tens, new ScriptMath.Range(2, 0))),
            ("4", Read(one, "length")), ("1", Read(one, "count")), (false, _tens.ScriptTryGet("length", out _)),
            (false, self.ScriptTryGet("length", out _)));
    }

    [Fact]
    public void Members_read_as_values_and_take_expressions()
    {
        // The second condition uses the name w, which the call has to announce with an extra
        // argument. Apple, plum and pear are longer than 3, so both conditions count 3.
        Term isLong = _length > 3, isNamedLong = Name("w")["length"] > 3;
        // Reading count gives the size, but calling it without a condition gives 0, as does a
        // condition that can't be evaluated. On an empty list, first gives null and no error.
        Rows.AreEqual(
            ("4", Read(_words, "count")), ("3", Call(_words, "count", isLong)), ("3", Call(_words, "count", isNamedLong, "w")),
            ("0", Call(_words, "count")), ("0", Call(_words, "count", Name("nothing"))),
            ("\"fig\"", Read(_words, "first")), ("\"apple\"", Call(_words, "first", isLong)),
            ("<null>", Read(Array.Empty<int>(), "first")),
            ("\"pear\"", Read(_words, "last")), ("\"pear\"", Call(_words, "last", isLong)),
            ("true", Read(_words, "any")), ("false", Call(_words, "any", _length > 9)),
            ("false", Read(_words, "none")), ("true", Call(_words, "none", _length > 9)),
            ("false", Call(_words, "all", isLong)), ("true", Call(_words, "all", _length > 2)),
            ("60", Read(_tens, "sum")), ("16", Call(_words, "sum", _length)),
            ("20", Read(_tens, "avg")), ("1.5", Read(new[] { 1L, 2L }, "avg")), ("4", Call(_words, "avg", _length)));
    }

    [Fact]
    public void The_best_element_is_the_first_with_the_best_keys()
    {
        // Read without a key, min passes over the null and finds the 0 behind the getter. With _
        // as the key, null takes part and is the lowest.
        object?[] mixed = [3L, FixedPointNumber.OneHalf, null, 2, new Getter<int>(static () => 0)];
        // Later keys decide between equal earlier ones. With the keys _length == 3 and _, false
        // comes before true, which leaves apple, plum and pear, and the second key then picks
        // "apple".
        Rows.AreEqual(
            ("10", Read(_tens, "min")), ("30", Read(_tens, "max")),
            ("\"fig\"", Call(_words, "min", _length)), ("\"apple\"", Call(_words, "max", _length)),
            ("\"apple\"", Call(_words, "min", _length == 3, _item)),
            ("0", Read(mixed, "min")), ("<null>", Call(mixed, "min", _item)), ("3", Call(mixed, "max", _item)),
            ("list_ is null or empty", Call(Array.Empty<int>(), "min", _item)));
    }

    [Fact]
    public void Functions_find_cut_and_join()
    {
        int[] empty = [];
        // The separator is added between elements, so a number takes part in the sum: 1, 10 joined
        // by 10 gives 21. A null element adds nothing but keeps its separators, as in "a-2--0.5".
        // Counts out of range are limited in skip and take, while slice with 1 and 0 runs
        // backwards to [20, 10].
        Rows.AreEqual(
            ("10", Call(_tens, "clamp", -5)), ("30", Call(_tens, "clamp", 99)),
            ("Calling Clamp on an empty list.", Call(empty, "clamp", 0)),
            ("1", Call(_letters, "index_of", "b")), ("-1", Call(_letters, "index_of", "z")),
            ("\"a, b, c\"", Call(_letters, "join", ", ")), ("\"12\"", Call(new[] { 1, 2 }, "join")),
            ("\"a-2--0.5\"", Call(new object?[] { "a", 2, null, 0.5 }, "join", "-")),
            ("21", Call(new[] { 1, 10 }, "join", 10)), ("7", Call(new[] { 7 }, "join", ", ")), ("[]", Call(empty, "join")),
            ("[30, 20, 10]", Call(_tens, "reverse")),
            ("[20, 30]", Call(_tens, "skip", 1)), ("[10, 20, 30]", Call(_tens, "skip", -1)),
            ("[10, 20, 30]", Call(_tens, "slice")), ("[20, 30]", Call(_tens, "slice", 1)), ("[20, 10]", Call(_tens, "slice", 1, 0)),
            ("[10, 20]", Call(_tens, "take", 2)), ("[10, 20, 30]", Call(_tens, "take", 5)), ("[]", Call(_tens, "take", -2)));
    }

    [Fact]
    public void Lists_are_folded_and_grouped()
    {
        // With one expression, aggregate folds the list: a is the result so far and b the next
        // element, so 10 + 20 + 30 gives 60, and a single element is returned without evaluating
        // the expression.
        Term a = Name("a"), b = Name("b"), aggregate = Name("it")["aggregate"];
        // With two or three expressions it groups: the first gives the key, the second the value,
        // and the third, or else +, folds the values of a group. Under key 4, plum and pear become
        // "plumpear", or "pearplum" with b + a. An element whose key is null joins no group, so
        // "x", null, "x" leaves one.
        Rows.AreEqual(
            ("60", Call(_tens, "aggregate", a + b)), ("7", Call(new[] { 7 }, "aggregate", Name("nothing"))),
            ("2", Outcome(aggregate.Call(_length, 1)[4], _words)),
            ("\"plumpear\"", Outcome(aggregate.Call(_length, _item)[4], _words)),
            ("\"pearplum\"", Outcome(aggregate.Call(_length, _item, b + a)[4], _words)),
            ("1", Outcome(aggregate.Call(_item, 1)["count"], new object?[] { "x", null, "x" })),
            ("_list.Count == 0", Call(Array.Empty<int>(), "aggregate", a)),
            ("You must provide between 1 and 3 additional expressions.", Call(_tens, "aggregate")));
    }
}
