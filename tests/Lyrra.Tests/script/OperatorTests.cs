using System;
using System.Collections;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class OperatorTests
{
    private static readonly Term
        second = Name("second"), day = Name("day"), v = Name("v"), red = Name("red"), text = Name("text"), five = Name("five"),
        one = FixedPointNumber.One, biggest = long.MaxValue, smallest = long.MinValue;

    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("second", TimeSpan.FromSeconds(1)).Set("day", new DateTime(2024, 3, 5)).Set("v", new FVector3(1, 2, 3))
        .Set("v2", new FVector2(1, 2)).Set("red", new CVColor(1, 0, 0, 1)).Set("text", LocalizedString.Invalid("raw "))
        .Set("five", new Getter<int>(() => 5)).Set("friday", DayOfWeek.Friday).Set("big", ulong.MaxValue).Set("endless", double.PositiveInfinity).Set("nil", null)
        .Set("here", new FTransform(new FVector3(1, 2, 3))).Set("view", new ScriptDictionary(new Hashtable { ["a"] = 1L }));

    [Fact]
    public void Numbers_are_integers_until_a_fraction_comes_in() => Scripts.Give(
        _scope,
        (five + 3, "8"), (biggest + 1, "-9223372036854775808"), (biggest - -1, "-9223372036854775808"), (biggest * 2, "-2"),
        (biggest + one, "! Operator Error: long 9223372036854775807 + FixedPointNumber 1"),
        ((Term)7 / 2, "3.5"), ((Term)6 / 3, "2"), ((Term)1 / 3, "0.33333"), (smallest / -1, "-9223372036854775808"),
        (five / 0, "! Operator Error: int 5 / long 0"), (one / 0, "! Operator Error: FixedPointNumber 1 / long 0"),
        ((Term)(-7) % 2, "-1"), ((Term)7.5 % 2, "1.5"), (smallest % -1, "0"),
        (five % 0, "! Operator Error: int 5 % long 0"), (one % 0, "! Operator Error: FixedPointNumber 1 % long 0"),
        (Name("friday") + 1, "6"), (Name("big") + 1, "! Operator Error: ulong 18446744073709551615 + long 1"),
        (-five, "-5"), (-text, "! Operator Error: long -1 * LocalizedString raw"), (five % "a", "! Operator Error: int 5 % string a"),
        (Null + 1, "! Operator Error: <null>  + long 1"));

    [Fact]
    public void Powers_repeat_whatever_can_be_multiplied() => Scripts.Give(
        _scope,
        (Power(2, 10), "1024"), (Power(2, -1), "0.5"), (Power(1, -3), "1"), (Power(0, 0), "1"), (Power(1.5, 0), "1.0"),
        (Power(4, 0.5), "2.0"), (Power(1, 1_000_000_000_000_000), "1"), (Power(-1, 1_000_000_000_000_001), "-1"),
        (Power(3, 1001) == Power(3, 1000) * 3, "true"), (Power(v, 2), "(1, 4, 9)"), (Power("a", 1), "\"a\""),
        (Power("a", 0), "! Operator Error: string a ^ long 0"), (Power(0, -1), "! Operator Error: long 0 ^ long -1"));

    [Fact]
    public void Times_count_whole_milliseconds_and_numbers_beside_them_seconds() => Scripts.Give(
        _scope,
        (second * 1.5, "00:00:01.5000000"), (second / 3, "00:00:00.3330000"), (second + 0.0625, "00:00:01.0630000"),
        (1 - second * 2, "-00:00:01"), (second * 10 / (second * 4), "2.5"), (day + second, "03/05/2024 00:00:01"),
        (day + second - day, "00:00:01"), (second > 0.5, "true"), (0.5 > second, "false"),
        (second / 0, "! Operator Error: TimeSpan 00:00:01 / long 0"),
        (second / (second - 1), "! Operator Error: TimeSpan 00:00:01 / TimeSpan 00:00:00"),
        (second * biggest, "! Operator Error: TimeSpan 00:00:01 * long 9223372036854775807"));

    [Fact]
    public void Texts_places_and_colours_have_operators_too() => Scripts.Give(
        _scope,
        ("a" + five, "\"a5\""), (1.5 + (Term)"a", "\"1.5a\""), (Null + "a" + Null, "\"a\""), (text + 5, "raw 5"), (5 + text, "5raw "),
        (v + v - v * 0.5, "(1.5, 3, 4.5)"), (2 * v, "(2, 4, 6)"), (v * v, "(1, 4, 9)"), (v / 2, "(0.5, 1, 1.5)"),
        (Name("v2") * 2 + Name("v2") - Name("v2"), "(2, 4)"), (Name("v2") / 2, "! Operator Error: FVector2 (1, 2) / long 2"),
        (red * 0.5 + red - red, "{r:0.5, g:0, b:0, a:0.5}"),
        (Name("here") + Name("here") - Name("here"), "P: (1, 2, 3) R: (0, 0, 0) S: (1, 1, 1)"));

    [Fact]
    public void Lists_are_joined_and_lose_their_first_equal_element() => Scripts.Give(
        _scope,
        (List(1) + List(2) + 3 + Null, "[1, 2, 3, <null>]"), (0 + List(1), "[0, 1]"), (Null + List(1), "[<null>, 1]"),
        (List(1, 2, 1) - 1, "[2, 1]"), (List(1, 2, 3) - 2, "[1, 3]"), (List(1, 2) - 2, "[1]"), (List(1) - 1, "[]"), (List(1) - 4, "[1]"),
        (Seq(1, 3) + Seq(4, 6), "[1..6]"), (Seq(3, 1) + Seq(0, -1), "[3..-1]"), (Seq(1, 3) + Seq(5, 6), "[1, 2, 3, 5, 6]"),
        (Seq(3, 3) + Seq(3, 3), "[3, 3]"), (Seq(1, 3) + List(4), "[1, 2, 3, 4]"), (Seq(1, 2) + 5, "[1, 2, 5]"), (Seq(1, 3) - 3, "[1..2]"));

    [Fact]
    public void Of_two_dictionaries_the_first_wins()
    {
        Term ab = Dict(("a", 1), ("b", 2));
        Scripts.Give(
            _scope,
            (ab + Dict(("b", 3), ("c", 4)), "{\"b\": 2, \"c\": 4, \"a\": 1}"), (ab + Entry("a", 5), "{\"a\": 1, \"b\": 2}"),
            (ab + Name("view"), "{\"a\": 1, \"b\": 2}"), (Name("view") + ab, "{\"a\": 1, \"b\": 2}"),
            (Name("view") + Entry("c", 3), "{\"c\": 3, \"a\": 1}"),
            (ab - "a", "{\"b\": 2}"), (ab - List("a", "x"), "{\"b\": 2}"), (ab - Dict(("a", 2)), "{\"a\": 1, \"b\": 2}"),
            (ab - Dict(("a", one)), "{\"b\": 2}"), (ab - Entry("b", 2), "{\"a\": 1}"), (ab - Entry("b", 1), "{\"a\": 1, \"b\": 2}"));
    }

    [Fact]
    public void Values_are_equal_by_what_they_stand_for() => Scripts.Give(
        _scope,
        (five == 5.0, "true"), (Name("friday") == 5, "true"), ((Term)1 == 1.5, "false"), (biggest == 1.5, "false"),
        ((Term)true == "true", "true"), ((Term)"no" == true, "false"), ((Term)true == 1, "true"), ((Term)"a" == "b", "false"),
        ((Term)"1" == 1, "false"), (v == v * 1, "true"), (v == v * 2, "false"), (v == "v", "false"), (Null == 0, "false"),
        (Null == Name("nil"), "true"),
        // numbers that scripts can't compute with
        (Name("endless") == 1, "false"), (List(Name("endless")) == List(Name("endless")), "true"), (Name("big") == 1, "false"),
        (List(1, 2) == List(1.0, 2), "true"), (List(1, 2) == List(1, 2, 3), "false"), (List(1) == List(Null), "false"),
        (List(Null) == List(1), "false"), (List(Null) == List(Null), "true"), (Seq(1, 2) == List(1, 2), "true"),
        (Dict(("a", 1)) == Dict(("a", one)), "true"), (Dict(("a", 1)) == Dict(("b", 1)), "false"),
        (Dict(("a", 1)) == Dict(("a", Null)), "false"));

    [Fact]
    public void Only_values_of_one_kind_have_an_order() => Scripts.Give(
        _scope,
        ((Term)1 > 0.5, "true"), ((Term)(1L << 40) > one, "true"), (one < (Term)(1L << 40), "true"),
        (-(Term)(1L << 40) < one, "true"),
        (five > 4, "true"), ((Term)"a" < "b", "true"), (day < day + second, "true"),
        ((Term)"a" < 1, "! Operator Error: string a <=> long 1"),
        (v < v * 1, "! Operator Error: FVector3 (1, 2, 3) <=> FVector3 (1, 2, 3)"));

    [Fact]
    public void Tables_find_rules_for_swapped_operands_and_drop_errors()
    {
        var plain = new InFixOperator<string>("&");
        var inverting = new InFixOperator<int>("<>", static rule => (a, b) => -rule(b, a));
        Assert.False(plain.TryInvoke(1L, "a", out _));
        plain.Define<long, string>(static (number, text) => number + text, symmetric: true);
        plain.Define<long, long>(static (a, b) => (a / b).ToString(), symmetric: true);
        inverting.Define<long, string>(static (number, text) => (int)number - text.Length, symmetric: true);
        Rows.AreEqual(
            ("1a", plain.Invoke("a", 1L)), (4, inverting.Invoke(5L, "a")), (-4, inverting.Invoke("a", 5L)),
            (false, plain.TryInvoke(1L, 0L, out _)), (true, plain.TryGet(typeof(string), typeof(long), out _)),
            (1L, ScriptMath.Min(1L, FixedPointNumber.One)), (1L, ScriptMath.Max(1L, FixedPointNumber.One)),
            (10L, ScriptMath.Clamp(5L, 10L, 0L)));
        Assert.Throws<InvalidOperationException>(() => plain.Define<string, long>(static (_, _) => ""));
        Assert.Equal(
            "Operator Error: <null>  & long 1", Assert.Throws<InFixOperator<string>.InFixException>(() => plain.Invoke(null, 1L)).Message);
    }

    [Fact]
    public void A_list_in_itself_has_no_equal()
    {
        (object?[] a, object?[] b) = (new object?[1], new object?[1]);
        (a[0], b[0]) = (a, b);
        Assert.False(ScriptMath.EqualTo.TryInvoke(a, b, out _));
    }

    private static Term Power(Term value, Term power) => value.Infix("^", power);
}
