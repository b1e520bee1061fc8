/*
 * Tests a map from a pair of types to a value. A row can name real types or the kinds Any, Null,
 * Number and Enum, so several rows may fit one pair, and the tests settle which of them answers.
 * They also cover null, rows that are added after a lookup, and the switch that puts the catch-all
 * last. The final test turns to ToScriptNumber and IsNumeric, which decide what scripts treat as a
 * number.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using Xunit;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;
using Number = CV.Core.TypeMap.Number;

namespace Lyrra.Tests.Script;

public class TypeMapTests
{
    /// <summary>The rows stand in the order in which they are asked. Each map lacks one more of the first.</summary>
    [Fact]
    public void Pairs_of_types_beat_kinds_and_kinds_of_the_first_type_come_before_those_of_the_second()
    {
        (Type, Type)[] order =
        [
            (typeof(DayOfWeek), typeof(ConsoleColor)), (typeof(DayOfWeek), typeof(TypeMap.Enum)), (typeof(DayOfWeek), typeof(Number)),
            (typeof(TypeMap.Enum), typeof(ConsoleColor)), (typeof(Number), typeof(ConsoleColor)),
            (typeof(DayOfWeek), typeof(Any)),
            (typeof(Any), typeof(ConsoleColor)),
            (typeof(TypeMap.Enum), typeof(TypeMap.Enum)), (typeof(Number), typeof(Number)),
            (typeof(TypeMap.Enum), typeof(Any)), (typeof(Number), typeof(Any)),
            (typeof(Any), typeof(TypeMap.Enum)), (typeof(Any), typeof(Number)),
            (typeof(Any), typeof(Any)),
            (typeof(IComparable), typeof(ConsoleColor)),
        ];
        // Each pass leaves out the rows before first, so the row at first must win. With first = 3
        // the exact pair and both kinds for ConsoleColor are gone, and the pair of Enum and
        // ConsoleColor answers with 3.
        for (int first = 0; first < order.Length; first++)
        {
            var map = new TypeMap<object>();
            map.Register<DayOfWeek, string>("a row of its own, without which that of an interface takes its place");
            // Rows go in from last to first, so a map that took the earliest fitting registration
            // would fail here.
            for (int i = order.Length - 1; i >= first; i--) map.Register(order[i].Item1, order[i].Item2, i);
            Assert.True(map.Lookup(typeof(DayOfWeek), typeof(ConsoleColor), out object? found));
            Assert.Equal(first, found);
        }
    }

    [Fact]
    public void Null_is_no_kind_of_any()
    {
        var map = new TypeMap<string>();
        map.Register<Any, Any>("any");
        map.Register<Null, string>("null");
        // Any fits values that are there, so null on either side passes that row by. A first value
        // of null needs the row for Null, and the second type must fit as well: with 1 instead of
        // a string nothing is found.
        Assert.True(map.Lookup(1, "", out string? found) && found == "any");
        Assert.False(map.Lookup("", null, out _));
        Assert.False(map.Lookup(null, 1, out _));
        Assert.True(map.Lookup(null, "", out found) && found == "null");
    }

    [Fact]
    public void What_was_missing_is_found_once_it_is_there()
    {
        var map = new TypeMap<string>();
        // This miss must not stick. The same pair is asked for again once IList has a row, and
        // again once List<int> has its own, which beats that of the interface.
        Assert.False(map.Lookup(typeof(List<int>), typeof(string), out _));
        map.Register<IList, string>("list");
        Assert.True(map.Lookup(typeof(List<int>), typeof(string), out _));
        map.Register<List<int>, string>("numbers");
        Assert.True(map.Lookup(typeof(List<int>), typeof(string), out string? found) && found == "numbers");
        // The pair is taken already. The message names the second type of the pair, not the first.
        var error = Assert.Throws<InvalidOperationException>(() => map.Register<IList, string>("again"));
        Assert.Equal("TypeLookup already contains type: string", error.Message);
    }

    /// <summary>Operators rely on the one, conversions on the other.</summary>
    [Fact]
    public void A_types_own_row_hides_those_of_its_interfaces_unless_the_catch_all_comes_last()
    {
        // ArrayList has a row of its own, but for bool, so for int two rows are left: the
        // catch-all and that of its interface IEnumerable. With false the catch-all answers "any",
        // with true the interface comes first and answers "sequence".
        foreach (bool catchAllLast in (bool[])[false, true])
        {
            var map = new TypeMap<string>(catchAllLast);
            map.Register<Any, Any>("any");
            map.Register<IEnumerable, int>("sequence");
            map.Register<ArrayList, bool>("list");
            Assert.True(map.Lookup(typeof(ArrayList), typeof(int), out string? found));
            Assert.Equal(catchAllLast ? "sequence" : "any", found);
        }
    }

    [Fact]
    public void Numbers_have_two_kinds_in_scripts()
    {
        // Whole numbers become long and fractions FixedPointNumber, while an enumeration value
        // stays what it is. A getter is called first, so it counts as what it returns.
        // ulong.MaxValue is beyond the range of long and gives null, as text and characters do.
        // True converts to 1, yet IsNumeric accepts it just when orBool is set.
        Rows.AreEqual(
            (1L, true.ToScriptNumber()), (7L, ((byte)7).ToScriptNumber()), (FixedPointNumber.OneHalf, 0.5.ToScriptNumber()),
            (null, 'a'.ToScriptNumber()), (null, "1".ToScriptNumber()), (5L, new Getter<int>(() => 5).ToScriptNumber()),
            (null, ulong.MaxValue.ToScriptNumber()), (Wide.One, Wide.One.ToScriptNumber()),
            (false, true.IsNumeric()), (true, true.IsNumeric(orBool: true)), (true, ((object?)null).IsNumeric(orNull: true)),
            (true, new Getter<int>(() => 5).IsNumeric()), (false, new Getter<string>(() => "").IsNumeric()),
            (true, typeof(IGettable<int>).IsNumeric()), (false, typeof(char).IsNumeric()), (true, typeof(DayOfWeek).IsNumeric()));
    }

    private enum Wide : long { One = 1 }
}
