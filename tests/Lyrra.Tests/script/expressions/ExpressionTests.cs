/*
 * Checks how script expressions evaluate, fail and survive storage. The tests build nodes with the
 * Terms helpers, or fill a bare node through Deserialize, and evaluate them against a Context
 * whose parent supplies the built-in operators. Evaluate throws on failure, while TryEvaluate
 * returns false and adds messages to a list that the caller owns. xUnit makes a new instance of
 * the class for each test, so names that a test adds to _scope don't reach the next one.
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

public class ExpressionTests
{
    /// <summary>
    /// Must equal, character for character, what the serializer writes for the name x. A change to
    /// the stored form breaks the comparison here before it breaks expressions that are already
    /// stored.
    /// </summary>
    private const string StoredX =
        "BAIAgUylkfOjBiYAAAQAAAAEX2tleQZfdmFsdWUBeAZTb3VyY2UCAAAAGAAAAAAAAgAAAAAA//8BAAAAAwAAAPH/AgAAAA4AAAABAAEAAQAAAPH/AgAAAP//AAAAAA==";

    private static readonly Term x = Name("x"), missing = Name("missing");

    /// <summary>
    /// The names cover different ways to answer a call: five is a plain value that can't be called,
    /// fail throws, and raw gets its arguments as unevaluated expressions. The numbers are stored
    /// as int and come back as int, unlike literals within expressions, which give long.
    /// </summary>
    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("x", 3).Set("five", 5).Set("name", "Ann")
        .SetFunction("fail", (Action)(static () => throw new InvalidOperationException("no")))
        .SetFunction("raw", static (IScriptInspectable scope, params Expression[] args) => $"{scope} {args.Length}", evaluateArgs: false);

    [Fact]
    public void A_stored_expression_is_read_evaluated_and_written_again()
    {
        var settings = new SerializationSettings(SerializableTypes.Instance);
        var expression = CVDeserializer.Base64DecodeAndDeserialize<Expression>(StoredX, settings)!;
        Assert.Equal(3, expression.Evaluate(_scope));
        Assert.Equal(StoredX, CVSerializer.SerializeAndBase64Encode(expression, settings));
        Assert.Equal(StoredX, CVSerializer.SerializeAndBase64Encode((Expression)x, settings));

        // An empty context without a parent knows no x, so Evaluate throws, with the text of the
        // expression first and the cause on the next line.
        var error = Assert.Throws<InvalidOperationException>(() => expression.Evaluate(Context.Create()));
        Assert.Equal("Unable to evaluate expression: \"x\"\nCV.Core.Context does not contain property x (x)", error.Message);
    }

    [Fact]
    public void Messages_stand_in_the_order_from_the_outer_node_to_the_inner()
    {
        // Declared as null first because the lambda captures the variable itself. When the getter
        // is read later it returns itself, so unwrapping it can never reach a plain value and has
        // to stop with a message.
        Getter<object>? self = null;
        _scope.Set("self", self = new Getter<object>(() => self!));
        const string NoMissing = "CV.Core.Context does not contain property missing (missing)";
        (Expression Expression, string Messages)[] rows =
        [
            (Name("name")["size"], "Ann does not contain property size (size)"), (List(missing, Name("fail").Call()), NoMissing),
            (Name("five").Call(1), "Error invoking expression: five(1) | five(5) is not ScriptInvokable"),
            (Name("self").Call(),
                "Error invoking expression: self() | self(Getter<object> never gives a plain value) is not ScriptInvokable"),
            (Name("fail").Call(), "Error invoking expression: fail() | no\n"),
            (1 + missing, "Error invoking expression: 1 + missing | " + NoMissing),
            (new FunctionExpression(),
                "Error invoking expression: CV.Core.FunctionExpression | CV.Core.FunctionExpression has no _func"),
            (new PropertyExpression(), "CV.Core.PropertyExpression has no _key"),
            (Text($"{x:Q}"), "Format specifier was invalid."), (new StringExpression(), "CV.Core.StringExpression has no _format"),
        ];
        foreach ((Expression expression, string messages) in rows)
        {
            // The entry that is already there must remain in front: evaluation appends to the list
            // and doesn't clear it. For fail() the list then reads "before", "Error invoking
            // expression: fail()", "no\n", and the result is null.
            var errors = new List<string> { "before" };
            Assert.False(expression.TryEvaluate(_scope, out object? result, errors));
            Assert.Equal(("before | " + messages, null), (errors.Join(" | "), result));
            Assert.False(expression.TryEvaluate(_scope, out _));
        }
        // Both arguments name something undefined, yet the call succeeds with a count of 2,
        // because a function registered with evaluateArgs: false receives the expressions
        // themselves.
        Scripts.Give(_scope, (Name("raw").Call(missing, missing), "\"CV.Core.Context 2\""));
    }

    [Fact]
    public void Dictionaries_are_written_out_with_keys_of_any_kind()
    {
        // The literal key 1 arrives as 1L and the key Name("name") is evaluated to "Ann", while
        // the value x stays the int 3 that the scope holds.
        Expression dictionary = Dict((1, "one"), (Name("name"), x));
        Assert.Equal(new Dictionary<object, object?> { [1L] = "one", ["Ann"] = 3 }, dictionary.Evaluate(_scope));
        // Equal keys throw even through TryEvaluate, which turns a missing name into false but
        // lets this ArgumentException out.
        Assert.Throws<ArgumentException>(() => Dict((1, 2), (1, 3)).AsExpression().TryEvaluate(_scope, out _));
        // Replaces the entries of the same node under the stored member name. An element may be an
        // expression that evaluates to a DictionaryEntry; one that gives null can't be cast to an
        // entry, so evaluation throws.
        dictionary.Deserialize(0, "_expressions", new[] { Value(new DictionaryEntry("a", 1)).AsExpression() });
        Assert.Equal(new Dictionary<object, object?> { ["a"] = 1 }, dictionary.Evaluate(_scope));
        dictionary.Deserialize(0, "_expressions", new[] { Null.AsExpression() });
        Assert.Throws<InvalidCastException>(() => dictionary.Evaluate(_scope));
        // The value of a key that fails isn't evaluated: its error would go through.
        Assert.False(Dict((missing, Dict((1, 2), (1, 3)))).AsExpression().TryEvaluate(_scope, out _));
    }

    [Fact]
    public void Numbers_of_literals_become_64_bits_wide_when_they_are_read()
    {
        (object Value, object Read)[] rows =
        [
            (2.5, 2L), (3.5f, 4L), ((byte)7, 7L), (DayOfWeek.Friday, 5L), (true, true),
            (FixedPointNumber.OneHalf, FixedPointNumber.OneHalf),
        ];
        // Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4. Enums turn into
        // their number, while bool and FixedPointNumber keep their type.
        foreach ((object value, object read) in rows)
        {
            var literal = new LiteralExpression(value);
            // Called by hand, as no deserializer runs here. The constructor alone leaves the value
            // as it was given.
            literal.PostObjectDeserialize();
            Assert.Equal(read, literal.Value);
        }
    }

    [Fact]
    public void A_scope_may_have_operators_of_its_own()
    {
        // This one node is evaluated in all the scopes below, so its operator has to be looked up
        // for the scope of each call and not be tied to the first one found.
        Expression sum = (Value(2L) + Value(3L)).AsExpression();
        // Two contexts lie between the evaluation and the operator, which is therefore found by
        // walking up the parents.
        Context root = Context.Create().SetFunction("infix +", ScriptFunctions.Add), inner = Context.Create(Context.Create(root));
        Assert.Equal(5L, sum.Evaluate(inner));
        Assert.Equal(5L, sum.Evaluate(inner));

        // The nearest definition wins: below own, 2 + 3 runs Mul and gives 6, while inner, which
        // is a parent of own, still gives 5.
        Context own = Context.Create(inner).SetFunction("infix +", ScriptFunctions.Mul);
        Assert.Equal(6L, sum.Evaluate(Context.Create(own)));
        Assert.Equal(5L, sum.Evaluate(inner));
        Assert.False(sum.TryEvaluate(Context.Create(), out _));
        // Undefine in a child hides the operator that root still defines, so the search ends there
        // and doesn't go on to the parents.
        Assert.False(sum.TryEvaluate(Context.Create(inner).Undefine("infix +"), out _));

        // A change in root must show in inner although inner has used the old operator already: 2
        // - 3 gives -1, and after Clear there is no operator left to find.
        root.SetFunction("infix +", ScriptFunctions.Sub);
        Assert.Equal(-1L, sum.Evaluate(inner));
        root.Clear("infix +");
        Assert.False(sum.TryEvaluate(inner, out _));
        // Adding past the largest long wraps round to the smallest and raises no error.
        Assert.Equal(long.MinValue, (Value(long.MaxValue) + Value(1L)).AsExpression().Evaluate(ScriptFunctions.Context));
    }

    [Fact]
    public void Scripts_that_go_too_deep_fail_with_a_short_message()
    {
        Expression calls = x, members = x;
        // Both arguments of each call are the node from the round before, so 100,000 objects stand
        // for a tree whose paths double with each level. Evaluation can only finish if it gives up
        // after the first argument that fails and doesn't try the second.
        for (int i = 0; i < 100_000; i++)
        {
            calls = Filled(new FunctionExpression(), ("_func", Name("infix +").AsExpression()), ("_args", new[] { calls, calls }));
            members = Filled(new PropertyExpression(), ("_root", members), ("_key", Value("a").AsExpression()));
        }
        var errors = new List<string>();
        Assert.False(calls.TryEvaluate(_scope, out _, errors));
        Assert.Contains("Expressions are nested too deeply", errors);
        Assert.False(members.TryEvaluate(_scope, out _));

        // A value shows the members of what it gives, and this one gives itself.
        _scope.Set("own", new CVScriptValue(Name("own"), _scope));
        // The value evaluates the name own, which gives the same value again, so looking for a
        // member on what it gives would go round forever without a limit.
        Assert.False(Name("own")["size"].AsExpression().TryEvaluate(_scope, out _, errors));
        Assert.Equal("CVScriptValue never gives a plain value does not contain property size (size)", errors[^1]);

        // Each && turns the messages within it into an error of its own.
        _scope.Set("count", Lambda(n => n > 0 & Call("count", n + 1)).AsExpression().Evaluate(_scope));
        errors.Clear();
        Assert.False(Call("count", 1).AsExpression().TryEvaluate(_scope, out _, errors));
        string text = errors.Join("\n");
        Assert.StartsWith("Error invoking expression: count(1)\n", text, StringComparison.Ordinal);
        // Either limit may be hit first, depending on the stack that the test thread has left.
        Assert.Matches("nested too deeply|Insufficient stack", text);
        // The upper bound keeps nested errors from piling up with the depth, where each level
        // would otherwise repeat the messages of the levels within it.
        Assert.InRange(text.Length, 1000, 10_000);
    }

    private static Expression Filled(Expression node, params (string Member, object Value)[] members)
    {
        // Members are set by their stored names, as reading data would do. The node is changed in
        // place and returned, so the caller gets the same object that it passed in.
        foreach ((string member, object value) in members) node.Deserialize(0, member, value);
        return node;
    }
}
