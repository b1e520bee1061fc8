/*
 * Tests the helpers that evaluate an expression in a scope and bring the result to a wanted type.
 * Some of them throw, some fall back to a default, and some return false and add messages to a
 * list. Further tests evaluate tables of named expressions, merge them into given values, and turn
 * expressions into delegates. They share one set of static expressions, whose names get their
 * values from _scope.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class ExpressionExtensionsTests
{
    private static readonly Expression
        _x = Name("x"), _word = Name("word"), _missing = Name("missing"), _broken = Name("broken"), _late = Name("late");

    private static readonly Expression? _none = null;

    /// <summary>
    /// xUnit creates a new instance for each test, so names that one test sets don't reach another.
    /// broken sits in an imported scope, so looking it up already calls the getter and throws. late
    /// holds the getter as its value, so it fails later, when the value is converted.
    /// </summary>
    private readonly Context _scope = Context.Create(
            ScriptFunctions.Context, Context.Create().SetGetter("broken", static () => throw new TimeoutException("late")))
        .Set("x", 3).Set("word", "w").Set("late", new Getter<int>(static () => throw new TimeoutException("later")));

    [Fact]
    public void Values_are_converted_or_the_default_is_taken()
    {
        // The scope doesn't set this name; it gets its meaning from the enumeration that is asked
        // for.
        Expression friday = Name("friday");
        Rows.AreEqual(
            (3L, _x.Evaluate<long>(_scope)), ("3", _x.EvaluateAs<string>(_scope)), (7, _none.EvaluateAs(_scope, 7)),
            (7, _missing.EvaluateAs(_scope, 7)), (7, _word.EvaluateAs(_scope, 7)), (7, _broken.EvaluateAs(_scope, 7)),
            (DayOfWeek.Friday, friday.EvaluateAs<DayOfWeek>(_scope)), (3, _none.EvaluateOrGet<int>(_scope, "x")),
            (5, _none.EvaluateOrGet(_scope, "word", 5)), (5, _none.EvaluateOrGet(_scope, null, 5)),
            ("w", _word.EvaluateAsArray<string>(_scope)));
        // Without a default to fall back on, a failed conversion throws.
        Assert.Equal("Conversion Error string -> int", Record.Exception(() => _word.Evaluate<int>(_scope))?.Message);
        Assert.True(friday.TryEvaluateAsType(_scope, typeof(DayOfWeek), out object? day));
        Assert.Equal(DayOfWeek.Friday, day);
        Assert.False(_word.TryEvaluateAsArray(_scope, out int[]? _));
    }

    [Fact]
    public void Messages_tell_why_a_value_could_not_be_had()
    {
        var errors = new List<string>();
        // The four calls fill one list in their order. This first one adds two messages, since a
        // plain word that can't be converted may be a text without its quotes.
        Assert.False(_word.TryEvaluateAs(_scope, out bool _, errors));
        Assert.False(_broken.TryEvaluateAs(_scope, out int _, errors));
        Assert.False(_late.TryEvaluateAs(_scope, out int _, errors));
        Assert.False(_missing.TryEvaluateAs(_scope, out string? _, errors));
        string[] messages =
        [
            "Did you forget single-quotes?", "word: Unable to cast (string)w to bool", "late\nIn expression: broken\n",
            "late: Unable to cast (Getter<int>)later to int", "CV.Core.Context does not contain property missing (missing)",
        ];
        Assert.Equal(messages, errors);

        // What is in the list stays in front. The failures follow in reverse, b before a, and
        // values is null although x could be evaluated.
        errors = ["before"];
        Expression[] some = [Name("a"), _x, Name("b")];
        Assert.False(some.TryEvaluate(_scope, out object?[]? values, errors));
        Assert.Null(values);
        Assert.Equal(["before", "Failed to Evaluate Expression: b", "Failed to Evaluate Expression: a"], errors[..3]);
    }

    [Fact]
    public void An_error_out_of_a_member_shows_the_smallest_part_of_the_script_that_it_came_from()
    {
        _scope.Set("guests", Array.Empty<object>());
        // The maximum of an empty list fails before love is reached. The message shows
        // guests.max.love and not the sum around it, just as the list further down is blamed on
        // its element broken alone.
        Term love = Name("guests")["max"]["love"];
        (Expression Script, string Part, string Message)[] rows =
        [
            (love + 1, "guests.max.love", "list_ is null or empty"),
            (Call("v2")["normalized"], "v2().normalized", "vector is the zero vector"),
            (List(1, Name("broken")), "broken", "late"), (Dict((1, 1), (1, 2)), "{1: 1, 1: 2}", "An item with the same key"),
        ];
        foreach ((Expression script, string part, string message) in rows)
        {
            var errors = new List<string>();
            Assert.False(script.TryEvaluateAs(_scope, out object? _, errors));
            Assert.StartsWith(message, Assert.Single(errors), StringComparison.Ordinal);
            Assert.EndsWith($"\nIn expression: {part}\n", errors[0], StringComparison.Ordinal);
        }
        // The error itself stays what it was.
        Assert.Equal("late", Assert.Throws<TimeoutException>(() => _broken.Evaluate(_scope)).Message);
    }

    [Fact]
    public void Named_expressions_see_those_before_them()
    {
        // y must see the x of the table and give 1 + 1 = 2; with the scope's x it would be 4.
        var table = new Dictionary<string, Expression> { ["x"] = Value(1), ["y"] = Name("x") + 1 };
        Assert.Equal(new Dictionary<string, object?> { ["x"] = 1L, ["y"] = 2L }, table.Evaluate(_scope));
        Assert.True(table.TryEvaluate(_scope, out Dictionary<string, object?>? values));
        Assert.Equal(2L, values!["y"]);

        // Names that are there already keep their values; here the scope's names come first.
        var given = new Dictionary<string, object?> { ["x"] = 5 };
        // The scope's x is 3, so y is 3 + 1 = 4 and not 5 + 1. Merged leaves given as it was,
        // which the next line checks.
        Assert.Equal(4L, given.Merged(table, _scope)!["y"]);
        Assert.Single(given);
        var own = new Dictionary<string, Expression> { ["z"] = Name("params")["x"] };
        // The values so far can be read under the name params, so z becomes 5. Merge adds to given
        // itself: z is still there in the next call, where x exists already and a is the one new
        // key.
        Assert.Equal(5, given.Merge(own, _scope, "params")!["z"]);
        Assert.Equal(["x", "z", "a"], given.Merge(Dict(("a", 1), ("x", 2)).AsExpression(), _scope)!.Keys);
    }

    [Fact]
    public void Expressions_become_native_functions()
    {
        // The argument is set under the name n for each call, so one delegate can be used again
        // with another value.
        Func<int, long> twice = (Name("n") * 2).AsExpression().ToFunc<int, long>("n", _scope)!;
        Assert.Equal((6, 8), (twice(3), twice(4)));
        Assert.Equal(3, _x.ToFunc<int>(_scope)!());

        // An expression that names a function calls it.
        Assert.Equal(5, Name("infix +").AsExpression().ToFunc<int, int, int>("a", "b", _scope)!(2, 3));

        // A call within a call keeps the arguments apart.
        Func<int, long>? factorial = null;
        // The inner call runs the same delegate before the outer one reads its n as the right
        // factor, so the inner n must not overwrite the outer. The calls go down to next(0), which
        // gives 1, and 1 * 1 * 2 * 3 * 4 * 5 is 120.
        _scope.SetFunction("next", (int n) => n < 1 ? 1 : factorial!(n));
        factorial = (Call("next", Name("n") - 1) * Name("n")).AsExpression().ToFunc<int, long>("n", _scope);
        Assert.Equal(120, factorial!(5));
    }
}
