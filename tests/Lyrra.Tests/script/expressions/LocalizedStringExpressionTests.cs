/*
 * Checks localized texts in scripts: how arguments reach the placeholders and how ids and tables
 * of texts are read. The constructor loads a string table and game data into static instances, and
 * Dispose takes them out again, so each test starts from the same texts. Show evaluates a term in
 * _scope and formats the result.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

/// <summary>
/// xUnit doesn't run tests of one collection in parallel. That matters because the tables and the
/// game data are shared by the whole process.
/// </summary>
[Collection("Loaded data")]
public sealed class LocalizedStringExpressionTests : IDisposable
{
    private readonly Context _scope = Context.Create().Set("x", 3);

    public LocalizedStringExpressionTests()
    {
        // The tables have to be assigned before LoadStringTable asks for "texts" by name.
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
        // Shared variables are expressions, evaluated in the scope of the text: count names x and
        // so becomes 3.
        GameProtoData.LoadData("test", new GameProtoData { SharedICUVariables = new() { ["count"] = Name("x"), ["name"] = Value("shared") } });
    }

    public void Dispose()
    {
        GameProtoData.ClearLoadedData();
        StringTableManager.Instance.UnloadStringTable("texts");
        StringTableManager.Instance.Tables = null;
    }

    [Fact]
    public void Arguments_come_in_order_or_by_the_names_that_the_text_uses()
    {
        // An argument given by name wins over the shared variable, so "Ann" replaces "shared"
        // while count still comes from the shared ones. An argument may itself be an expression
        // that gives a text, as in "Hello: 3 gems".
        Rows.AreEqual(
            ("Hello", Show(Localized("plain"))), ("3, a", Show(Localized("order", Name("x"), "a"))),
            ("shared: 3 gems", Show(Localized("named"))), ("Ann: 3 gems", Show(Localized("named", ("name", "Ann")))),
            ("Hello: 3 gems", Show(Localized("named", ("name", Value(Localized("plain").AsExpression()))))));

        var errors = new List<string>();
        // A failing argument doesn't fail the text. Evaluation returns true, the named
        // placeholders fall back to the shared variables, and the list holds two messages.
        Assert.True(Localized("named", Name("missing"), 1).AsExpression().TryEvaluate(_scope, out object? text, errors));
        Assert.Equal(("shared: 3 gems", 2), (text?.ToString(), errors.Count));

        // Without loaded data there are no shared variables, and a text without arguments then has
        // null for its named parameters, not an empty set.
        GameProtoData.ClearLoadedData();
        Assert.Null(((LocalizedString)Localized("named").AsExpression().Evaluate(_scope)!).NamedParams);
    }

    [Fact]
    public void Scripts_read_the_id_and_tables_of_texts()
    {
        Assert.Equal("plain", Localized("plain").AsExpression().ScriptGet("id"));
        var texts = new LocalizedStringExpression.Evaluator(new() { ["a"] = Localized("plain") }, _scope);
        Assert.Equal("Hello", texts.ScriptGet("a")?.ToString());
        Assert.Equal("Hello", texts["a"]?.ToString());
        // The indexer answers an unknown key with null, while ScriptTryGet reports it as false.
        Assert.Null(texts["b"]);
        Assert.False(texts.ScriptTryGet("b", out _));
    }

    private string? Show(Term text) => text.AsExpression().Evaluate(_scope)?.ToString();
}
