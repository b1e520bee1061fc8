/*
 * Checks the C# notation for script expressions. Each term is converted to an expression, written
 * to text and read back; the copy must print in the expected notation and give the same result as
 * the term it came from. Further rows check that mistakes in a lambda are reported while the term
 * is written, before anything is evaluated.
 */
using System;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class TermTests
{
    private static readonly Term hp = Name("hp"), items = Name("items");

    [Fact]
    public void Terms_are_shown_in_a_plain_notation_and_stored_without_a_loss()
    {
        // hp is 3 and items is [1, 2, 3] in all rows, so the first one is (3 + 1) * 2 = 8, which
        // is greater than 7.
        Context scope = Context.Create(ScriptFunctions.Context).Set("hp", 3L).Set("items", new object[] { 1L, 2L, 3L });
        var settings = new SerializationSettings(SerializableTypes.Instance);
        (Term Term, string Notation, string Result)[] rows =
        [
            ((hp + 1) * 2 > 7 & !(hp == 0), "(((hp + 1) * 2) > 7) && (!(hp == 0))", "true"),
            (-hp - 0.1, "(-hp) - 0.1", "-3.1"), (hp.Factorial(), "hp!", "6"), (hp.Infix("in", items), "hp in items", "true"),
            (items[0], "items[0]", "1"), (List("a'b", true, Null), @"['a\'b', true, null]", "[\"a'b\", true, <null>]"),
            (Dict(("a", 1), (hp, 2))["a"], "{a: 1, [hp]: 2}.a", "1"), (Dict(), "[:]", "{}"), (Seq(1, hp), "1..hp", "[1..3]"),
            (Call("max", 1, hp), "max(1, hp)", "3"),
            (If(hp > 5, "fine", "weak"), "(hp > 5) ? 'fine' : 'weak'", "\"weak\""),
            (If([(hp > 5, 1), (hp > 2, 2)], 3), "(hp > 5) ? 1 : (hp > 2) ? 2 : 3", "2"),
            (hp.Switch((1, "one"), (List(2, 3), "few")), "hp switch {1: 'one', [2, 3]: 'few'}", "\"few\""),
            (items.Switch([(2, "two")], hp), "items switch {2: 'two', else: hp}", "[3, \"two\", 3]"),
            (items.Map(item => item * 2), "map(item in items: item * 2)", "[2, 4, 6]"),
            (items.Map((item, position) => Entry(item, position)),
                "map(item, position in items: [item]: position)", "{1: 0, 2: 1, 3: 2}"),
            (items.Filter(item => item > 1), "filter(item in items: item > 1)", "[2, 3]"),
            (Lambda((a, b) => Name("args"), Name("a") + 1).Call(5), "((a, b = a + 1) => args)(5)", "[5, 6]"),
            (Text($"{hp:D2} of {4.5}"), "'{hp} of {4.5}'", "\"03 of 4.5\""), (Optional(Name("mana")), "mana?", "<null>"),
            (Localized("greeting", hp)["id"], "@greeting(hp).id", "\"greeting\""),
            (Localized("greeting", ("name", hp))["id"], "@greeting(name: hp).id", "\"greeting\""),
        ];
        // In the notation, text keys stand bare and evaluated keys in brackets, as in {a: 1, [hp]:
        // 2}, and an empty dictionary is [:] to differ from an empty list. In items switch {2:
        // 'two', else: hp}, 1 and 3 match no case and take hp, which gives [3, "two", 3].
        foreach ((Term term, string notation, string result) in rows)
        {
            // The cast picks the expression that the term stands for, as it is expressions that
            // are serialized and not terms.
            var stored = CVDeserializer.Base64DecodeAndDeserialize<Expression>(
                CVSerializer.SerializeAndBase64Encode((Expression)term, settings), settings)!;
            // The notation is taken from the copy, so a part lost in storage shows up here even
            // where it wouldn't change the result.
            Assert.Equal((notation, result, result), (stored.ToString(), Scripts.Outcome(term, scope), Scripts.Outcome(stored, scope)));
        }
    }

    /// <summary>
    /// The name context is refused for parameters, and there can't be more defaults than
    /// parameters. An exception that the C# lambda throws itself comes out with its own message.
    /// </summary>
    [Fact]
    public void A_function_that_no_script_could_run_is_an_error_where_it_is_written()
    {
        (Func<Term> Write, string Message)[] rows =
        [
            (() => Lambda(context => context), "context is reserved: no parameter can have that name"),
            (() => items.Map((item, context) => item), "context is reserved: no parameter can have that name"),
            (() => Lambda(a => a, 1, 2), "2 defaults for 1 parameters: 1, 2"),
            (() => items.Filter(item => throw new ArgumentException("its own")), "its own"),
        ];
        // Each term is built inside the checked delegate, because the exception comes from
        // building it and would otherwise escape while the rows are set up.
        foreach ((Func<Term> write, string message) in rows)
            Assert.Equal(message, Assert.Throws<ArgumentException>(() => (object)write()).Message);
    }
}
