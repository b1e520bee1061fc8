/*
 * Checks the operators and built-in functions that scripts can use. The tests build script terms
 * in C#, and Scripts.Give evaluates them in _scope and compares the printed result with the
 * expected text, where a leading exclamation mark stands for an error message. _scope sits on top
 * of ScriptFunctions.Context and adds sample values, several of them behind getters, so the
 * functions have to unwrap what they are given. Where results must be compared as objects or a log
 * is involved, the tests evaluate or print directly.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class LibraryTests
{
    /// <summary>
    /// Inside a test term, _ names the element being tried. As it is a field of this class, it
    /// can't serve as a discard here.
    /// </summary>
    private static readonly Term _ = Name("_"), five = Name("five"), people = Name("people");

    /// <summary>
    /// xUnit makes a new instance for each test case, so a test may change this scope without
    /// disturbing others. Ann and Cid share an age to show how ties are ordered, and Dan's is null
    /// to show where missing values go.
    /// </summary>
    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("five", new Getter<int>(() => 5)).Set("scores", new Getter<object>(() => new object[] { 3L, 9L, 4L })).Set("nil", null)
        .Set("text", LocalizedString.Invalid("raw ")).Set("unreadable", new Unreadable())
        .Set("people", new object[] { Person("Ann", 40), Person("Bob", 30), Person("Cid", 40), Person("Dan", null), Person("Eve", 29.5) })
        .Set("days", Days.Saturday | Days.Sunday).Set("friday", DayOfWeek.Friday).Set("noon", new DateTime(2024, 3, 5, 12, 0, 0));

    [Flags]
    private enum Days { Saturday = 1, Sunday = 2, Monday = 4 }

    /// <summary>
    /// Fails when turned into text, which lets a test see how sum reports an error halfway through.
    /// </summary>
    private sealed class Unreadable
    {
        public override string ToString() => throw new InvalidOperationException("no text");
    }

    /// <summary>
    /// Null equals null for &lt;= and &gt;=, but comparing null with a number gives false. The ===
    /// operator doesn't unwrap, so the getter five isn't 5, and 5 and 5.0 differ by type. The names
    /// called missing aren't defined and would fail if read, so those rows show that ??, &amp; and
    /// | skip their right side. 20! still fits a long while 21! gives null, and 4294967301 is 2^32
    /// + 5, which cut down to 32 bits would wrongly pass for 5.
    /// </summary>
    [Fact]
    public void Operators_read_gettables_and_know_missing_values() => Scripts.Give(
        _scope,
        ((Null <= Name("nil")) & (Null >= Name("nil")), "true"), ((Null < Name("nil")) | (Null > 5) | (five < Null) | (Null <= 5), "false"),
        (five.Infix("===", 5), "false"), (((Term)5).Infix("===", 5), "true"), (((Term)5).Infix("!==", 5.0), "true"), (five != 5, "false"),
        (Null.Infix("??", five) + 1, "6"), (((Term)0).Infix("??", Name("missing")), "0"), ((Term)false & Name("missing"), "false"),
        ((Term)true | Name("missing"), "true"), (!five, "false"), (!(Term)"x", "! Conversion Error string -> bool"),
        (((Term)5).Factorial(), "120"), (((Term)20).Factorial(), "2432902008176640000"), (((Term)21).Factorial(), "<null>"),
        (((Term)(-1)).Factorial(), "<null>"), (((Term)2.5).Factorial(), "<null>"), (((Term)4_294_967_301.0).Factorial(), "<null>"),
        (((Term)5_000_000_000).Factorial(), "<null>"), (((Term)"a").Factorial(), "<null>"));

    /// <summary>
    /// A value wrapped by a simulation has to behave in scripts just like the bare one, whether
    /// used as a key, an argument, an operand or a list element.
    /// </summary>
    [Fact]
    public void A_value_of_a_simulation_counts_as_what_it_holds()
    {
        Term x = Name("x"), both = Dict(("a", 1))["import"].Call(Dict(("b", 2)));
        (object? Content, Term Script, string Result)[] rows =
        [
            ("pi", Name("script_functions")[x] > 3, "true"), ("yx", Call("v2", 1, 2)[x]["x"], "2.0"), ("yx", In(x, Call("v2", 1, 2)), "true"),
            (null, Optional(((Term)"abc")[x]), "<null>"), (null, List(1, 2)["join"].Call(x), "\"12\""),
            (new[] { 1L, 2L }, ((Term)2).Switch((x, "few")), "\"few\""),
            (new Dictionary<object, object?> { ["c"] = 3L }, both["import"].Call(x), "{\"a\": 1, \"b\": 2, \"c\": 3}"),
            (1L, Entry("a", x) == Entry("a", 1), "true"), (1L, List(x, 1)["index_of"].Call(1), "0"),
            (1L, Call("from_b64", Call("to_b64", Dict(("hp", List(x))))), "{\"hp\": [1]}"),
        ];
        foreach ((object? content, Term script, string result) in rows)
        {
            // Tries the bare content, the content in a VarValue, and the same as an element read
            // from a ListValue.
            foreach (object? given in new[] { content, VarValue.Create(content), new ListValue(new[] { new VarValue(content) }, "UX")[0] })
            {
                _scope.Set("x", given);
                // The script and the type of x stand on both sides only so that a failure names
                // the row and the wrapping.
                Assert.Equal((script.ToString(), given?.GetType(), result), (script.ToString(), given?.GetType(), Scripts.Outcome(script, _scope)));
            }
        }
    }

    /// <summary>
    /// Numbers match by value, so 2.0 is found in a list of 1 and 2. A search in null gives false
    /// instead of an error. The flags are found by name: sunday is set in days and monday isn't. A
    /// plain dictionary isn't searched by its keys, so "name" isn't in people[0], while "pi" is
    /// found in script_functions.
    /// </summary>
    [Fact]
    public void Things_are_in_lists_texts_flags_and_scopes() => Scripts.Give(
        _scope,
        (In(2.0, List(1, 2)), "true"), (In(9, Name("scores")), "true"), (In(Name("missing"), List()), "false"), (In("b", "abc"), "true"),
        (In(2, "abc"), "false"), (In(2, Null), "false"),
        (In("pi", Name("script_functions")), "true"), (((Term)2).Infix("not in", List(1)), "true"),
        (In(Name("sunday"), Name("days")), "true"), (In(Name("monday"), Name("days")), "false"), (In("name", people[0]), "false"));

    [Fact]
    public void Values_are_printed_as_scripts_would_write_them()
    {
        var nested = new List<object?> { 1L, "a\nb" };
        // The list now contains itself, so printing must stop with an ellipsis at the inner copy.
        nested.Add(nested);
        (object? Value, string Text)[] rows =
        [
            (null, "<null>"), (true, "true"), (7, "7"), (FixedPointNumber.One, "1.0"), (FixedPointNumber.One / 3, "0.33333"),
            (nested, "[1, \"a\\nb\", ...]"), (new Hashtable { ["a"] = nested }, "{\"a\": [1, \"a\\nb\", ...]}"),
            (new ScriptDictionaryEntry(1, "x"), "1: \"x\""), (new ScriptDictionary(new Hashtable { [1] = null }), "{1: <null>}"),
            (new FRectangle(FixedPointNumber.OneHalf, default, default, default), "(0.5, 0, 0, 0)"), (DayOfWeek.Friday, "Friday"),
            (ScriptFunction.Create(ScriptFunctions.Add), "<script_func> (ScriptFunctions.Add)"),
            (new Getter<int>(() => throw new InvalidOperationException("no value")), "no value"),
        ];
        // A getter that throws is printed as its error message, so printing itself doesn't fail.
        foreach ((object? value, string text) in rows) Assert.Contains(text, ScriptFunctions.Print(value));

        // A million arrays inside each other would exhaust the stack if printing followed them all
        // the way down.
        object?[] deep = [];
        for (int i = 0; i < 1_000_000; i++) deep = [deep];
        Assert.Contains("...", ScriptFunctions.Print(deep));
    }

    /// <summary>
    /// The frac of -1.25 is 0.75, its distance above the floor of -2. Halves round upwards, so 2.5
    /// gives 3 and -2.5 gives -2. The abs of the smallest long stays negative because its positive
    /// counterpart doesn't fit. The bucket function counts the bounds that are reached, so 30
    /// against 10, 20, 30 gives 3. The cumulative one takes the bounds as widths: 35 - 10 - 20
    /// leaves 5, less than 30, so the result is 2.
    /// </summary>
    [Fact]
    public void Functions_of_numbers() => Scripts.Give(
        _scope,
        (Call("int", "12"), "12"), (Call("int", "x"), "! Error invoking expression: int('x')"), (Call("fix", five), "5.0"),
        (Name("int")["max"], "9223372036854775807"), (Name("fix")["epsilon"] > 0, "true"), (Name("tau") / 2 == Name("pi"), "true"),
        (Call("abs", -3), "3"), (Call("abs", long.MinValue), "-9223372036854775808"), (Call("abs", "a"), "! \"a\" is not a number"),
        (Call("frac", -1.25), "0.75"), (Call("frac", 7), "0.0"),
        (Call("floor", -1.5), "-2.0"), (Call("floor", 7), "7"), (Call("floor", "a"), "<null>"),
        (Call("ceil", -1.5), "-1.0"), (Call("round", 2.5), "3.0"), (Call("round", -2.5), "-2.0"), (Call("round", 0.12, 1), "0.1"),
        (Call("round", 0.5, 6), "! Expected 0 to 5. Got 6. (Parameter 'precision')"), (Call("sqrt", 9), "3.0"),
        (Call("sqrt", -1), "! Sqrt called on negative number"), (Call("round", Call("radians_to_degrees", Name("pi"))), "180.0"),
        (Call("round", Call("cos", Name("pi")), 2), "-1.0"), (Call("lerp", 2, 4, 0.5), "3.0"), (Call("ilerp", 2, 4, 3), "0.5"),
        (Call("clamp", 15, 0, 10), "10"), (Call("clamp", -5, 0, 10), "0"), (Call("clamp", 10.0, 0, 10), "10.0"),
        (Call("bucket", 15, 10, 20, 30), "1"), (Call("bucket", 30, List(10, 20, 30)), "3"), (Call("bucket", 5, 10), "0"),
        (Call("cumulative_bucket", 35, 10, 20, 30), "2"), (Call("cumulative_bucket", 100, List(10, 20)), "2"));

    /// <summary>
    /// A single list argument stands for its elements. For min, the earlier value stays only if it
    /// is strictly less than the next, so a tie goes to the later 1.0, and null, which isn't less
    /// than anything, makes the order matter. The sum adds from left to right: 1 + 2 = 3, then
    /// "3a", "3a3", null adds nothing, then "3a30.5" and "3a30.55". While unique treats 1 and 1.0
    /// as equal, count_unique counts them under separate keys.
    /// </summary>
    [Fact]
    public void Functions_of_many_values_or_one_list() => Scripts.Give(
        _scope,
        (Call("min", 3, 1, 2), "1"), (Call("min", 1, 1.0), "1.0"), (Call("min", 3, Null), "<null>"), (Call("min", Null, 3), "3"),
        (Call("max"), "<null>"),
        (Call("max", Name("scores")), "9"), (Call("sum", 1, 2, 3), "6"), (Call("sum", List(List(1), List(2, 3))), "[1, 2, 3]"),
        (Call("sum", 1, List(2, 3)), "[1, 2, 3]"), (Call("sum"), "<null>"),
        (Call("sum", 1, 2, "a", 3, Null, 0.5, five), "\"3a30.55\""), (Call("sum", "a", Name("text"), 1), "\"araw 1\""),
        (Call("sum", Name("text"), "a", 1), "raw a1"), (Call("sum", "a", "b", Name("unreadable")), "! Operator Error: string ab + Unreadable no text"),
        (Call("avg", 1, 2), "1.5"), (Call("avg", "a"), "\"a\""),
        (Call("avg"), "! There is no average of no values"), (Call("rms", List(3, 3)), "3.0"), (Call("rms", List()), "0.0"),
        (Call("unique", 1, 2, 1.0, 3), "[1, 2, 3]"), (Call("count_unique", "a", "b", "a"), "{\"a\": 2, \"b\": 1}"),
        (Call("count_unique", 1, 1.0), "{1: 1, 1.0: 1}"));

    /// <summary>
    /// Null sorts below numbers. Equal ages keep their order in both directions, so Ann stays
    /// before Cid. With two keys, false comes before true and names decide the rest. A reversed
    /// sequence stays a range, here 3..1. A test that fails on an element counts as not met, which
    /// is why count_where with an undefined name gives 0.
    /// </summary>
    [Fact]
    public void Functions_of_lists()
    {
        // Reduces a sorted list of people to their names, so the expected order stays readable.
        Term age = _["age"], names = Lambda(list => list.Map(person => person["name"]));
        Scripts.Give(
            _scope,
            (Call("asort", List(3, 1.5, Null, 2)), "[<null>, 1.5, 2, 3]"), (Call("dsort", List(3, 1.5, Null, 2)), "[3, 2, 1.5, <null>]"),
            (names.Call(Call("asort", people, age)), "[\"Dan\", \"Eve\", \"Bob\", \"Ann\", \"Cid\"]"),
            (names.Call(Call("dsort", people, age)), "[\"Ann\", \"Cid\", \"Bob\", \"Eve\", \"Dan\"]"),
            (names.Call(Call("asort", people, age == 40, _["name"])), "[\"Bob\", \"Dan\", \"Eve\", \"Ann\", \"Cid\"]"),
            (Call("asort", List(1, "a")), "! Failed to compare two elements in the array. Operator Error: long 1 <=> string a"),
            (Call("reverse", Seq(1, 3)), "[3..1]"), (Call("reverse", List()), "[]"),
            (Call("first", people, age == 30)["name"], "\"Bob\""), (Call("first", List(4, 5), Name("it") > 4, "it"), "5"),
            (Call("first", List(), Null, Null, five), "5"), (Call("first"), "<null>"),
            (Call("last", List(4, 5, 6), _ < 6), "5"), (Call("last", List(4, 5)), "5"),
            (Call("index_of", List(4, 5), _ == 5), "1"), (Call("index_of", List(4)), "0"),
            (Call("index_of", List(4), _ > 4, Null, -1), "-1"),
            (Call("any", List(1, 2), _ > 1), "true"), (Call("any", List(1)), "false"), (Call("none", List(1)), "true"),
            (Call("all", List(1, 2), _ > 1), "false"), (Call("all", List(), false), "true"), (Call("all", List(1)), "true"),
            (Call("count_where", List(1, 2, 3), _ > 1), "2"), (Call("count_where", List(1, 2, 3)), "3"),
            (Call("count_where", List(1), Name("missing")), "0"));
    }

    /// <summary>
    /// Coordinates left out are zero and alpha left out is one. A plain number in v3_dot stands for
    /// all three coordinates: 1×2 + 2×2 + 3×2 = 12. The path is 5 long from the origin to (3, 4, 0)
    /// and 12 more to (3, 4, 12), so 17. A tick is 100 nanoseconds, so 10,000 ticks make one
    /// millisecond.
    /// </summary>
    [Fact]
    public void Places_colours_and_times() => Scripts.Give(
        _scope,
        (Call("v2", 1), "(1, 0)"), (Call("v3_cross", Call("v3", 1), Call("v3", 0, 1)), "(0, 0, 1)"),
        (Call("v3_norm", Call("v3")), "! vector is the zero vector"),
        (Call("v3_dot", Call("v3", 1, 2, 3), 2), "12.0"), (Call("tx", Call("v3", 1)), "P: (1, 0, 0) R: (0, 0, 0) S: (1, 1, 1)"),
        (Call("path_length", List(Call("v3"), Call("v3", 3, 4), Call("v3", 3, 4, 12))), "17.0"),
        (Call("path_length", List(Call("v3"))), "! points_.Length < 2"),
        (Call("vp", 1, 2), "(1, 2, 0, 0)"), (Call("rgba", 1), "{r:1, g:0, b:0, a:1}"),
        (Call("rgba", 1, 0, 0, 0.5), "{r:1, g:0, b:0, a:0.5}"),
        (Call("rgbai", 255), "{r:1, g:0, b:0, a:1}"), (Call("hsva", 0, 0, 1), "{r:1, g:1, b:1, a:1}"),
        (Call("from_unix_ms", Call("to_unix_ms", Name("noon"))) == Name("noon"), "true"),
        (Call("datetime_from_ticks", Name("noon")["ticks"]) == Name("noon"), "true"),
        (Call("timespan_from_ticks", 10_000), "00:00:00.0010000"));

    /// <summary>
    /// The exp function hands over its argument unevaluated, for eval to work out later. A
    /// dictionary given to eval takes the place of the scope, so five is no longer found, but
    /// functions still are: min reads as 7 while max(1, 2) is still called, giving 9. Names can
    /// also reach the dictionary's own properties, such as count. The hash of "ab" equals 97 × 31 +
    /// 98 = 3105. The long encoded text pins the stored form, so changing the format breaks this
    /// row.
    /// </summary>
    [Fact]
    public void Expressions_and_values() => Scripts.Give(
        _scope,
        (Call("eval", Call("exp", five + 1)), "6"), (Call("eval", Call("exp", Name("x") + 1), Dict(("x", 7))), "8"),
        (Call("eval", Call("exp", Name("min") + Call("max", 1, 2)), Dict(("min", 7))), "9"),
        (Call("eval", Call("exp", Call("any", List(1, 2), _ == Name("x"))), Dict(("x", 2))), "true"),
        (Call("eval", Call("exp", Name("count")), Dict(("x", 2))), "1"),
        (Call("eval", Call("exp", five), Dict(("x", 7))),
            "! Unable to evaluate expression: \"five\" CV.Core.Context does not contain property five (five)"),
        (Call("get", Lambda(() => five)), "5"), (Call("script_typeof", Call("no_unwrap", Lambda(() => five))), "\"PreventGettableUnwrap\""),
        (Call("print", "a"), "\"\"a\"\""), (Call("hash", ""), "0"), (Call("hash", "ab"), "3105"),
        (Call("script_typeof", 5), "\"long\""), (Call("script_typeof", Call("typeof", 5)), "\"long\""),
        (Call("script_typeof", Null), "\"<null>\""),
        (Call("to_b64", Seq(1, 5)), "\"BAEAOTvoDwAAAAAAAAEAAAAKAAAAAAABAAAABQAAAP//AAAAAA==\""),
        (Call("from_b64", Call("to_b64", List(1) + 2 + List(Dict(("a", List(3) + 4))))), "[1, 2, {\"a\": [3, 4]}]"));

    /// <summary>
    /// An element test that fails everywhere still gives false or 0, so the log is the one place
    /// where a misspelt name shows up.
    /// </summary>
    [Fact]
    public void A_test_that_fails_for_every_element_is_reported_once()
    {
        // The key agee exists on nobody, so each element fails, while age > 99 runs without error
        // and simply matches nobody.
        Expression misspelt = Call("any", people, _["agee"] > 3), right = Call("any", people, _["age"] > 99);
        Expression member = people["count"].Call(_["ages"] > 3), onlySome = people["count"].Call(_["age"] > 39);
        using var log = new LogLines();
        // The second pass would add more lines if failures were reported on each evaluation.
        for (int i = 0; i < 2; i++)
        {
            Rows.AreEqual(
                (false, misspelt.Evaluate(_scope)), (false, right.Evaluate(_scope)),
                (0, member.Evaluate(_scope)), (2, onlySome.Evaluate(_scope)));
        }
        // One line for each of the two misspelt expressions; the two that worked log nothing.
        Assert.Equal(2, log.Count);
        Assert.StartsWith("The test \"_.agee > 3\" failed for every element that it was tried on:\n", log[0], StringComparison.Ordinal);
        Assert.EndsWith("does not contain property agee (agee)", log[0], StringComparison.Ordinal);
        Assert.Contains("_.ages > 3", log[1], StringComparison.Ordinal);
    }

    /// <summary>
    /// The name self leads to an expression that is again the name self, so eval must stop with an
    /// error instead of going round endlessly.
    /// </summary>
    [Fact]
    public void An_expression_that_gives_itself_is_given_up()
    {
        _scope.Set("self", (Expression)Name("self"));
        Scripts.Give(_scope, (Call("eval", Name("self")), "! self never gives a plain value"));
    }

    /// <summary>
    /// A caller may fill the shared instance. From then on it is that caller's own, and the next
    /// call has to hand out a different, empty one.
    /// </summary>
    [Fact]
    public void The_empty_dictionary_is_shared_until_somebody_fills_it()
    {
        Dictionary<object, object?> first = ScriptFunctions.Dict();
        Assert.Same(first, ScriptFunctions.Dict());
        first.Add(1, 2);
        Assert.Empty(ScriptFunctions.Dict());
    }

    private static Term In(Term needle, Term haystack) => needle.Infix("in", haystack);

    /// <summary>
    /// Fractions become FixedPointNumber before they enter the scope; whole ages and null pass
    /// through unchanged.
    /// </summary>
    private static Dictionary<string, object?> Person(string name, object? age) =>
        new() { ["name"] = name, ["age"] = age is double number ? FixedPointNumber.Create(number) : age };
}
