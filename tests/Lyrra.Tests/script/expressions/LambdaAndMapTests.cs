using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using Xunit;
using static Lyrra.Tests.Script.Nodes;

namespace Lyrra.Tests.Script;

public class LambdaAndMapTests
{
    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("x", 1).Set("numbers", new object[] { 1L, 2L, 3L }).Set("table", new Hashtable { ["a"] = 1L });

    [Fact]
    public void Parameters_take_arguments_defaults_or_null()
    {
        Expression function = Lambda(Name("args"), ("a", null), ("b", Infix(Name("a"), "+", 1)));
        Rows.AreEqual(
            ("5 6", Call(function, 5).Evaluate(_scope)), ("5 7 9", Call(function, 5, 7, 9).Evaluate(_scope)),
            (null, Call(Lambda(Name("a"), ("a", null))).Evaluate(_scope)),
            (null, Call(Lambda(Name("a"), ("a", 1)), [null]).Evaluate(_scope)));

        var errors = new List<string>();
        Assert.False(Call(Lambda(1, ("a", Name("missing")))).TryEvaluate(_scope, out _, errors));
        Assert.Contains("Error evaluating arg (a) in invokable expression (1)", errors);
    }

    [Fact]
    public void A_function_sees_the_scope_in_which_it_was_made()
    {
        var function = (IScriptInvokable)Lambda(Name("x"), ("a", null)).Evaluate(_scope)!;
        Context caller = Context.Create(_scope).Set("x", 2).Set("f", function);
        Assert.Equal(1, Call("f", 0).Evaluate(caller));
        Assert.IsNotType<IGettable>(function, exactMatch: false);
    }

    [Fact]
    public void A_function_without_required_parameters_is_read_as_what_it_gives()
    {
        object? function = Lambda(Name("a"), ("a", 5)).Evaluate(_scope);
        Assert.Equal(5L, function.UnwrapGettable());
        var failing = (IGettable)Lambda(Name("missing")).Evaluate(_scope)!;
        Assert.Equal(
            "Error invoking expression missing:\nCV.Core.Context does not contain property missing (missing)",
            Record.Exception(() => failing.Get())?.Message);
    }

    [Fact]
    public void What_a_function_keeps_of_its_arguments_stays()
    {
        var kept = (object?[])Call(Lambda(Name("args")), 1, 2).Evaluate(_scope)!;
        Call(Lambda(0), 8, 9).Evaluate(_scope);
        Assert.Equal([1L, 2L], kept);
    }

    [Fact]
    public void Maps_choose_map_and_filter()
    {
        Expression x = Name("x"), numbers = Name("numbers"), entry = Name("e");
        Dictionary<Expression, Expression> names = Cases((List(1, 2), "low"), (3, "three"));
        (Expression Map, object? Result)[] rows =
        [
            // the first case that is true
            (Map(("_map", Cases((false, "no"), (true, "yes")))), "yes"), (Map(("_map", Cases((false, "no")))), null),
            (Map(("_map", Cases((false, "no"))), ("_default", Of("else"))), "else"),
            // the first case that equals the value
            (Map(("_root", Of(2)), ("_map", names)), "low"), (Map(("_root", Of(3)), ("_map", names)), "three"),
            (Map(("_root", Of(4)), ("_map", names)), 4L), (Map(("_root", Of("ab")), ("_element", "e"), ("_default", entry)), "ab"),
            // each element
            (Map(("_root", numbers), ("_element", "e"), ("_default", Infix(entry, "*", 2))), new List<object?> { 2L, 4L, 6L }),
            (Map(("_root", numbers), ("_index", "i"), ("_default", Name("i"))), new List<object?> { 0, 1, 2 }),
            (Map(("_root", numbers), ("_map", names)), new List<object?> { "low", "low", "three" }),
            (Map(("_root", numbers), ("_collection", "all"), ("_default", Member(Name("all"), 0))), new List<object?> { 1L, 1L, 1L }),
            (Map(("_root", numbers), ("_element", "e"), ("_filter", Infix(entry, ">", x))), new List<object?> { 2L, 3L }),
            // dictionaries stay dictionaries
            (Map(("_root", Name("table")), ("_filter", Of(true))), new Dictionary<object, object?> { ["a"] = 1L }),
            (Map(("_root", Name("table")), ("_filter", Of(false))), new Dictionary<object, object?>()),
            (Map(("_root", numbers), ("_filter", Of(false))), new List<object?>()),
            (Map(("_root", numbers), ("_element", "e"), ("_default", new KeyValueExpression(entry, x))),
                new Dictionary<object, object?> { [1L] = 1, [2L] = 1, [3L] = 1 }),
        ];
        foreach ((Expression map, object? result) in rows)
        {
            object? actual = map.Evaluate(_scope);
            Assert.Equal(result?.GetType(), actual?.GetType());
            Assert.Equal(result, actual);
        }
        Assert.False(Map(("_map", Cases((Name("missing"), 1), (true, 2)))).TryEvaluate(_scope, out _));
        Assert.Throws<ArgumentException>(() => Map(("_root", numbers), ("_default", new KeyValueExpression(x, x))).Evaluate(_scope));
    }
}
