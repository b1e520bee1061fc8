using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class ScriptConvertTests
{
    private static readonly FixedPointNumber _half = FixedPointNumber.OneHalf;

    [Fact]
    public void Values_convert_by_the_best_rule_for_both_types()
    {
        var list = new List<object> { 1L, "2" };
        var words = new object[] { "a", 1 };
        (object? Value, Type Type, object? Result)[] rows =
        [
            // what fits already stays the same object
            (list, typeof(object), list), (list, typeof(IEnumerable), list), (5, typeof(int?), 5),
            // numbers
            (5L, typeof(int), 5), (5L, typeof(FixedPointNumber), (FixedPointNumber)5), (_half, typeof(double), 0.5),
            (FixedPointNumber.Create(2.7), typeof(int), 2), (FixedPointNumber.Create(-2.5), typeof(int), -3),
            ((FixedPointNumber)300, typeof(byte), (byte)44), (2.5, typeof(float), 2.5f), (ulong.MaxValue - 1, typeof(int), null),
            (7UL, typeof(long), 7L), (DayOfWeek.Friday, typeof(int), 5), (0, typeof(bool), false), (_half, typeof(bool), true),
            (3, typeof(TimeSpan), TimeSpan.FromSeconds(3)), (_half, typeof(TimeSpan), TimeSpan.FromSeconds(0.5)),
            (2, typeof(FVector2), new FVector2(2, 2)), (2, typeof(FVector3), new FVector3(2, 2, 2)),
            // texts
            ("12", typeof(int), 12), (" -3 ", typeof(long), -3L), ("1.5", typeof(FixedPointNumber), FixedPointNumber.Create(1.5)),
            ("1.5", typeof(int), 1), ("abc", typeof(int), null), ("true", typeof(bool), true), ("yes", typeof(bool), null),
            ("x", typeof(char), 'x'), ("2020-02-03", typeof(DateTime), new DateTime(2020, 2, 3)), (-1.5, typeof(string), "-1.5"),
            ("start_time", typeof(Phase), Phase.StartTime), ("starttime", typeof(Phase), Phase.StartTime),
            ("any", typeof(Phase), Phase.Any), ("count", typeof(Phase), null),
            // nothing
            (null, typeof(int), 0), (null, typeof(string), null), (null, typeof(int?), null),
            // the platform's own
            (true, typeof(int), 1), ('a', typeof(int), 97), (true, typeof(DateTime), null), (TimeSpan.Zero, typeof(int), null),
            // collections
            (list, typeof(int[]), new[] { 1, 2 }), (list, typeof(List<int>), new List<int> { 1, 2 }),
            (list, typeof(IList<long>), new List<long> { 1, 2 }), (words, typeof(List<int>), null),
            (words, typeof(IEnumerable<string>), new List<string> { "a", "1" }), (7, typeof(int[]), new[] { 7 }),
            ("ab", typeof(IEnumerable<string>), new List<string> { "ab" }),
            (list.Select(item => item), typeof(Words), null),
            (new Hashtable { ["a"] = 1L }, typeof(Dictionary<string, int>), new Dictionary<string, int> { ["a"] = 1 }),
            (KeyValuePair.Create("a", 1L), typeof(KeyValuePair<string, int>), KeyValuePair.Create("a", 1)),
            // a rule that gives something else
            ((Func<int>)(() => 5), typeof(LocalizedString), null),
            // values behind values
            (new Getter<object>(() => new Getter<string>(() => "5")), typeof(int), 5),
        ];
        foreach ((object? value, Type type, object? result) in rows)
        {
            bool converts = ScriptConvert.TryConvert(value, type, out object? actual);
            Assert.Equal((value, type, result is not null || value is null), (value, type, converts));
            Assert.Equal(result?.GetType(), actual?.GetType());
            Assert.Equal(result, actual);
        }
        Assert.Same(list, ScriptConvert.Convert<IEnumerable>(list));
    }

    [Fact]
    public void Texts_become_tags_and_texts_for_the_player()
    {
        Assert.Equal(["one", "two"], ScriptConvert.Convert<TagCollection>("One, Two").Tags);
        var text = ScriptConvert.Convert<LocalizedString>("raw");
        Assert.Equal(("raw", false), (text.ToString(), text.Valid));
        var function = ScriptConvert.Convert<IScriptInvokable>((Func<int, int>)Math.Abs);
        Assert.Equal(3, function.Invoke("-3"));
    }

    [Fact]
    public void Answers_never_raise_where_conversions_raise_what_went_wrong()
    {
        Getter<object>? self = null;
        self = new Getter<object>(() => self!);
        (object? Value, Type Type, Type Error, string? Message)[] rows =
        [
            ("abc", typeof(int), typeof(InvalidOperationException), "Conversion Error string -> int"),
            (new object[] { "x" }, typeof(List<int>), typeof(InvalidOperationException), "Conversion Error object[] -> List<int>"),
            (300L, typeof(byte), typeof(OverflowException), null),
            (new object[] { 300L }, typeof(byte[]), typeof(OverflowException), null),
            (1L, typeof(DayOfWeek), typeof(InvalidCastException), null),
            (new Getter<int>(() => throw new TimeoutException()), typeof(int), typeof(TimeoutException), null),
            (self, typeof(int), typeof(InsufficientExecutionStackException), null),
        ];
        foreach ((object? value, Type type, Type errorType, string? message) in rows)
        {
            Assert.False(ScriptConvert.TryConvert(value, type, out object? result));
            Assert.Null(result);
            Exception error = Assert.Throws(errorType, () => ScriptConvert.Convert(value, type));
            if (message is not null) Assert.Equal(message, error.Message);
        }
        Assert.Equal(7, ScriptConvert.ConvertOrDefault("abc", 7));
        Assert.Equal((12, null), (ScriptConvert.ConvertOrDefault("12", typeof(int)), ScriptConvert.ConvertOrDefault("abc", typeof(int))));
    }

    [Fact]
    public void Arrays_take_a_sequence_apart_and_anything_else_as_one_element()
    {
        long[] numbers = [1, 2];
        Assert.Same(numbers, ScriptConvert.ConvertToArray<long>(numbers));
        Assert.Equal([1, 2], ScriptConvert.ConvertToArray<long>(new ArrayList { 1, "2" }));
        Assert.Equal(["ab"], ScriptConvert.ConvertToArray<string>("ab"));
        Assert.Equal([0], ScriptConvert.ConvertToArray<long>(null));
        Assert.Equal([1, 2], ScriptConvert.ConvertToArray<int>(new Getter<object>(() => numbers)));
        Assert.Equal([[1], [2]], ScriptConvert.ConvertToArray<int[]>(new object[] { numbers[..1], 2 }));
        Assert.Equal("Conversion Error string -> int[]", Record.Exception(() => ScriptConvert.ConvertToArray<int>("abc"))?.Message);
    }

    [Fact]
    public void A_converter_of_elements_makes_one_of_lists()
    {
        Func<object?, List<int>?> convert = CommonConverters.List(ScriptConvert.Convert<int>);
        Assert.Equal([1, 2], convert(new Getter<object>(() => new object[] { 1L, "2" })));
        Assert.Null(convert("12"));
    }

    [Fact]
    public void A_wrapped_gettable_converts_as_itself_and_as_its_value()
    {
        var number = new GetterSetter<int>(() => 5, _ => { }, null, true);
        var wrapper = new PreventGettableUnwrap(number);
        Assert.Same(wrapper, wrapper.UnwrapGettable());
        Assert.Same(number, ScriptConvert.Convert<IBindable>(wrapper));
        Assert.Equal(5L, ScriptConvert.Convert<long>(wrapper));
        Assert.Equal(5.0, Convert.ToDouble(wrapper));
        Assert.Equal("", new PreventGettableUnwrap(null).ToString());
    }

    private enum Phase
    {
        Any,
        StartTime,
    }

    private class Words : List<string>;
}
