using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;
using static Lyrra.Tests.Script.Nodes;

namespace Lyrra.Tests.Script;

public class ExpressionTests
{
    private const string StoredX =
        "BAIAgUylkfOjBiYAAAQAAAAEX2tleQZfdmFsdWUBeAZTb3VyY2UCAAAAGAAAAAAAAgAAAAAA//8BAAAAAwAAAPH/AgAAAA4AAAABAAEAAQAAAPH/AgAAAP//AAAAAA==";

    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("x", 3).Set("five", 5).Set("name", "Ann").Set("items", new object[] { 10, 20 })
        .SetFunction("fail", (Action)(static () => throw new InvalidOperationException("no")))
        .SetFunction("raw", static (IScriptInspectable scope, params Expression[] _) => scope is Context, evaluateArgs_: false);

    [Fact]
    public void A_stored_expression_is_read_evaluated_and_written_again()
    {
        var settings = new SerializationSettings(SerializableTypes.Instance);
        var expression = CVDeserializer.Base64DecodeAndDeserialize<Expression>(StoredX, settings)!;
        Assert.Equal(3, expression.Evaluate(_scope));
        Assert.Equal(StoredX, CVSerializer.SerializeAndBase64Encode(expression, settings));

        var error = Assert.Throws<InvalidOperationException>(() => expression.Evaluate(Context.Create()));
        Assert.Equal("Unable to evaluate expression: \"x\"\nCV.Core.Context does not contain property x (x)", error.Message);
    }

    [Fact]
    public void Nodes_give_values_or_messages()
    {
        (Expression Expression, string Result)[] rows =
        [
            (Member(Name("items"), 1), "20"),
            (Member("name", "size"), "name does not contain property size (size)"),
            (List(1, Name("name"), List()), "[1, \"Ann\", []]"),
            (List(Name("a"), Name("b")), "CV.Core.Context does not contain property a (a)"),
            (Call("five", 1), "Error invoking expression: five(1) | five(5) is not ScriptInvokable"),
            (Call("fail"), "Error invoking expression: fail() | no\n"),
            (Call("raw"), "true"),
            (Infix(Infix(Name("x"), "+", 1), "*", 2), "8"),
            (Infix(1, "+", Name("y")), "Error invoking expression: 1 + y | CV.Core.Context does not contain property y (y)"),
            (Node<StringExpression>(null, ("_format", Of("{1} has {0:D2}")), ("_args", new[] { Name("x"), Name("name") })),
                "\"Ann has 03\""),
            (Node<OptionalExpression>(null, ("_expression", Name("nothing"))), "<null>"),
            (Node<FunctionExpression>("f()"), "Error invoking expression: f() | f() has no _func"),
            (Node<PropertyExpression>(null), "CV.Core.PropertyExpression has no _key"),
            (Node<StringExpression>("''"), "'' has no _format"),
        ];
        foreach ((Expression expression, string result) in rows) Assert.Equal(result, Outcome(expression));
    }

    [Fact]
    public void Dictionaries_are_written_out_with_keys_of_any_kind()
    {
        Expression dictionary = Dictionary((1, "one"), (Name("name"), Name("x")));
        Assert.Equal(new Dictionary<object, object?> { [1L] = "one", ["Ann"] = 3 }, dictionary.Evaluate(_scope));
        Assert.Throws<ArgumentException>(() => Dictionary((1, 2), (1, 3)).TryEvaluate(_scope, out _));
        Assert.False(Dictionary((Name("nothing"), Name("fail"))).TryEvaluate(_scope, out _));
    }

    [Fact]
    public void Numbers_of_literals_become_64_bits_wide_when_they_are_read()
    {
        Rows.AreEqual(
            (2L, ((LiteralExpression)Of(2.5)).Value),
            (4L, ((LiteralExpression)Of(3.5f)).Value),
            (7L, ((LiteralExpression)Of((byte)7)).Value),
            (5L, ((LiteralExpression)Of(DayOfWeek.Friday)).Value),
            (FixedPointNumber.OneHalf, ((LiteralExpression)Of(FixedPointNumber.OneHalf)).Value),
            (true, ((LiteralExpression)Of(true)).Value));
    }

    [Fact]
    public void Expressions_nested_beyond_the_stack_fail()
    {
        Expression calls = Name("x"), members = Name("x");
        for (int i = 0; i < 100_000; i++)
        {
            calls = Node<FunctionExpression>(null, ("_func", Name("infix +")), ("_args", new[] { calls, calls }));
            members = Node<PropertyExpression>(null, ("_root", members), ("_key", Of("a")));
        }
        var errors = new List<string>();
        Assert.False(calls.TryEvaluate(_scope, out _, errors));
        Assert.Contains("Expressions are nested too deeply", errors);
        Assert.False(members.TryEvaluate(_scope, out _));

        var self = Context.Create(_scope);
        self.Set("self", Lambda(Call("self", Name("n")), ("n", null)).Evaluate(self));
        Assert.False(Call("self", 1).TryEvaluate(self, out _));
    }

    private string Outcome(Expression expression)
    {
        var errors = new List<string>();
        return expression.TryEvaluate(_scope, out object? result, errors) ? ScriptFunctions.Print(result) : errors.Join(" | ");
    }
}
