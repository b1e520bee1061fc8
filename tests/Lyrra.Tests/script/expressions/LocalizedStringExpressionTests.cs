using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Tests.Script.Nodes;

namespace Lyrra.Tests.Script;

[Collection("Texts")]
public sealed class LocalizedStringExpressionTests : IDisposable
{
    private readonly Context _scope = Context.Create().Set("x", 3);

    public LocalizedStringExpressionTests()
    {
        StringTableManager.Instance.Tables = new TextTables
        {
            ["texts"] = new()
            {
                ["plain"] = "Hello",
                ["order"] = "{0}, {1}",
                ["named"] = "{name}: {count, plural, one {# gem} other {# gems}}",
            },
        };
        StringTableManager.Instance.LoadStringTable("texts", null);
        GameProtoData.LoadedData = new GameProtoData { SharedICUVariables = new() { ["count"] = Name("x"), ["name"] = Of("shared") } };
    }

    public void Dispose()
    {
        GameProtoData.LoadedData = null;
        StringTableManager.Instance.UnloadStringTable("texts");
        StringTableManager.Instance.Tables = null;
    }

    [Fact]
    public void Arguments_come_in_order_or_by_the_names_that_the_text_uses()
    {
        Rows.AreEqual(
            ("Hello", Show("plain")), ("3, a", Show("order", ("_args", new[] { Name("x"), Of("a") }))),
            ("shared: 3 gems", Show("named")), ("Ann: 3 gems", Show("named", ("_namedArgs", Named("name", "Ann")))),
            ("Hello: 3 gems", Show("named", ("_namedArgs", Named("name", Of(Text("plain")))))));

        var errors = new List<string>();
        Assert.True(Text("named", ("_args", new[] { Name("missing"), Of(1) })).TryEvaluate(_scope, out object? text, errors));
        Assert.Equal(("shared: 3 gems", 2), (text?.ToString(), errors.Count));

        GameProtoData.LoadedData = null;
        Assert.Null(((LocalizedString)Text("named").Evaluate(_scope)!).NamedParams);
    }

    [Fact]
    public void Scripts_read_the_id_and_tables_of_texts()
    {
        Assert.Equal("plain", Text("plain").ScriptGet("id"));
        var texts = new LocalizedStringExpression.Evaluator(Named("a", Text("plain")), _scope);
        Assert.Equal("Hello", texts.ScriptGet("a")?.ToString());
        Assert.Equal("Hello", texts["a"]?.ToString());
        Assert.Null(texts["b"]);
        Assert.False(texts.ScriptTryGet("b", out _));
    }

    private string? Show(string id, params (string, object?)[] members) => Text(id, members).Evaluate(_scope)?.ToString();

    private static LocalizedStringExpression Text(string id, params (string, object?)[] members) =>
        Node<LocalizedStringExpression>(id, [("_id", id), .. members]);

    private static Dictionary<string, Expression> Named(string name, object value) => new() { [name] = Of(value) };
}
