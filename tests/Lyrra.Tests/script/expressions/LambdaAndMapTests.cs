/*
 * Checks functions written in scripts and the expressions that choose, map and filter. Each test
 * builds terms in C#, where the parameter names of a C# lambda become those of the script
 * function, and evaluates them in _scope. Scripts.Give compares printed results, with a leading "!
 * " for an error message. Where identity, type or an exception matters, the tests evaluate
 * directly.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class LambdaAndMapTests
{
    private static readonly Term x = Name("x"), numbers = Name("numbers"), table = Name("table"), missing = Name("missing");

    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("x", 1L).Set("numbers", new object[] { 1L, 2L, 3L }).Set("table", new Hashtable { ["a"] = 1L });

    [Fact]
    public void Parameters_take_arguments_defaults_or_null()
    {
        // The name args holds the complete list: Call(5) fills b from its default a + 1 and gives
        // [5, 6], and arguments beyond the parameters stay in it. An explicit null counts as
        // given, so the default isn't used.
        Term function = Lambda((a, b) => Name("args"), Name("a") + 1);
        Scripts.Give(_scope,
            (function.Call(5), "[5, 6]"), (function.Call(5, 7, 9), "[5, 7, 9]"), (function.Call(5, Null), "[5, <null>]"),
            (Lambda(a => a).Call(), "<null>"), (Lambda(a => a, 7).Call(), "7"),
            (Lambda(a => 1, missing).Call(), "! Error evaluating arg (a) in invokable expression (1)"));
    }

    [Fact]
    public void A_function_sees_the_scope_in_which_it_was_made()
    {
        var function = (IScriptInvokable)Lambda(a => x).AsExpression().Evaluate(_scope)!;
        // The caller has its own x of 2, yet the function answers 1, because names in its body are
        // looked up where it was made and not where it is called.
        Context caller = Context.Create(_scope).Set("x", 2).Set("f", function);
        Assert.Equal(1L, Call("f", 0).AsExpression().Evaluate(caller));
        // The parameter a has no default, so the function can't be read like a value. The next
        // test shows the functions that can.
        Assert.IsNotType<IGettable>(function, exactMatch: false);
    }

    [Fact]
    public void A_function_without_required_parameters_is_read_as_what_it_gives()
    {
        Assert.Equal(5L, Lambda(a => a, 5).AsExpression().Evaluate(_scope).UnwrapGettable());
        // Evaluating the lambda succeeds although its body can't; the error comes only when the
        // value is read.
        var failing = (IGettable)Lambda(() => missing).AsExpression().Evaluate(_scope)!;
        Assert.Equal(
            "Error invoking expression missing:\nCV.Core.Context does not contain property missing (missing)",
            Record.Exception(() => failing.Get())?.Message);
    }

    [Fact]
    public void What_a_function_keeps_of_its_arguments_stays()
    {
        var kept = (object?[])Lambda(() => Name("args")).Call(1, 2).AsExpression().Evaluate(_scope)!;
        // A second call with other arguments must not write into the array that the first one
        // returned, so argument arrays can't be reused between calls.
        Lambda(() => 0).Call(8, 9).AsExpression().Evaluate(_scope);
        Assert.Equal([1L, 2L], kept);
    }

    [Fact]
    public void Maps_choose_map_and_filter()
    {
        (Term Case, Term Result)[] names = [(List(1, 2), "low"), (3, "three")];
        // Cases are tried in order and a failing condition ends the search with its error, even if
        // a later case is true. A value that no case matches is returned itself, so 4 stays 4.
        // Given a collection, Switch and Map work on each element; given a single value such as
        // "ab", Map works on that value.
        Scripts.Give(_scope,
            // the first case that is true
            (If([(false, "no"), (true, "yes")], Null), "\"yes\""), (If(false, "no", "else"), "\"else\""),
            (If([(missing, 1), (true, 2)], 3), "! CV.Core.Context does not contain property missing (missing)"),
            // the first case that equals the value
            (Value(2).Switch(names), "\"low\""), (Value(3).Switch(names), "\"three\""), (Value(4).Switch(names), "4"),
            (Value("ab").Map(text => text), "\"ab\""),
            // each element
            (numbers.Map(n => n * 2), "[2, 4, 6]"), (numbers.Map((n, i) => i), "[0, 1, 2]"),
            (numbers.Switch(names), "[\"low\", \"low\", \"three\"]"),
            (numbers.Filter(n => n > x), "[2, 3]"), (numbers.Filter(n => false), "[]"),
            // dictionaries stay dictionaries
            (table.Filter(entry => true), "{\"a\": 1}"), (table.Filter(entry => false), "{}"),
            (table.Map(entry => entry["key"]), "[\"a\"]"),
            (numbers.Map(n => Entry(n, x)), "{1: 1, 2: 1, 3: 1}"));
        // The key is x, which is 1 for each element, so the second entry repeats a key and throws.
        Assert.Throws<ArgumentException>(() => numbers.Map(n => Entry(x, n)).AsExpression().Evaluate(_scope));

        // The whole collection has a name too, where the data give it one.
        Expression first = numbers.Map(n => Name("all")[0]);
        // Set through the stored member name. The body can then reach the whole list as all, so
        // each of the three elements gives all[0], which is 1.
        first.Deserialize(0, "_collection", "all");
        Assert.Equal(new List<object?> { 1L, 1L, 1L }, first.Evaluate(_scope));
    }
}
