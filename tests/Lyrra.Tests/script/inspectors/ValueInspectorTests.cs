using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Tests.Script.Members;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Script;

public class ValueInspectorTests
{
    [Fact]
    public void Dates_and_spans_show_their_parts()
    {
        DateTime date = new(2024, 3, 5, 14, 7, 9, 250), second = new(1, 1, 2);
        TimeSpan span = new(1, 2, 3, 4), back = TimeSpan.FromMinutes(-90);
        Rows.AreEqual(
            ("2024", Read(date, "year")), ("250", Read(date, "millisecond")), ("65", Read(date, "day_of_year")),
            (DayOfWeek.Tuesday, date.ScriptGet("day_of_week")),
            (date.Date, date.ScriptGet("date")), (date.Date, date.ScriptGet("date_time")), (date.TimeOfDay, date.ScriptGet("time")),
            ("1", Read(second, "absolute_day")), ("86400", Read(second, "absolute_second")), ("864000000000", Read(second, "ticks")),
            (date.AddHours(12), date.ScriptInvoke("add_days", FixedPointNumber.OneHalf)),
            (date.AddDays(-1), date.ScriptInvoke("add_days", -1)),
            // A 24-bit fraction of a day is some 5 ms.
            (date.AddMilliseconds(5), date.ScriptInvoke("add_days", FixedPointNumber.Epsilon)),
            ("\"05.03.2024 14:07\"", Call(date, "format", "dd.MM.yyyy HH:mm")),
            (false, date.ScriptTryGet("week", out _)),
            ("1", Read(span, "days")), ("2", Read(span, "hours")), ("26.0511111111111", $"{span.ScriptGet("total_hours"):G15}"),
            ("\"02:03:04\"", Call(span, "format", "HH:mm:ss")),
            ("-1", Read(back, "hours")), ("-30", Read(back, "minutes")), (-90.0, back.ScriptGet("total_minutes")),
            (false, back.ScriptTryInvoke("format", out string? _, "HH")));
    }

    [Fact]
    public void Vectors_give_their_components_in_any_order()
    {
        FVector2 plane = new(3, 4);
        FVector3 space = new(1, 2, 3);
        Rows.AreEqual(
            ("3.0", Read(plane, "x")), ("5.0", Read(plane, "magnitude")), ("25.0", Read(plane, "sqr_magnitude")),
            (new FVector2(4, 3), plane.ScriptGet("yx")), (new FVector3(4, 4, 3), plane.ScriptGet("yyx")),
            (false, plane.ScriptTryGet("xz", out _)),
            (new FVector2(7, 4), plane.ScriptInvoke("with_x", 7)), (new FVector2(3, 7), plane.ScriptInvoke("with_y", 7)),
            (new FVector3(3, 2, 1), space.ScriptGet("zyx")), (new FVector2(1, 1), space.ScriptGet("xx")),
            (false, space.ScriptTryGet("w", out _)), (false, space.ScriptTryGet("xyzx", out _)),
            ("14.0", Read(space, "sqr_magnitude")), (FVector3.UnitZ, new FVector3(0, 0, 9).ScriptGet("normalized")),
            (new FVector3(1, 2, 7), space.ScriptInvoke("with_z", 7)),
            (new FVector3(-1, 2, -3), space.ScriptInvoke("rotate_around_y", FixedPointNumber.Pi)));
        Assert.Throws<ArgumentException>(() => FVector2.Zero.ScriptGet("normalized"));
    }

    [Fact]
    public void Rectangles_transforms_colours_and_numbers_show_their_parts()
    {
        FixedPointNumber one = FixedPointNumber.One, nine = one * 9;
        FRectangle area = new(one, one, one * 3, one);
        FTransform place = new(FVector3.One);
        CVColor magenta = new(1, 0, 1, 1), grey = new(0.5, 0.5, 0.5, 1);
        FixedPointNumber number = FixedPointNumber.Create(1.5);
        Rows.AreEqual(
            ("3.0", Read(area, "w")), (area with { h = nine }, area.ScriptInvoke("with_h", 9)), (false, area.ScriptTryGet("xy", out _)),
            (FVector3.One, place.ScriptGet("scale")),
            (new FVector3(2, 1, 1), place.ScriptInvoke("with_origin", FVector3.UnitX).ScriptGet("position")),
            (FVector3.UnitX, place.ScriptInvoke("with_position", FVector3.UnitX).ScriptGet("position")),
            ("300.0", Read(magenta, "h")), ("1.0", Read(magenta, "s")), ("\"ff00ffff\"", Read(magenta, "hex_string")),
            ("0.5", Read(grey, "v")), ("0.0", Read(grey, "h")), (false, grey.ScriptTryGet("hue", out _)),
            ("\"1.50\"", Call(number, "format", 2)), ("\"1.5\"", Call(number, "format", 2, true)),
            ("\"2\"", Call(FixedPointNumber.Create(2L), "format", 2, true)),
            ("\"1.5\"", Call(number, "to_string")), ("\"01.5\"", Call(number, "to_string", "00.#")));
    }

    [Fact]
    public void Dictionaries_answer_their_members_and_then_their_keys()
    {
        var letters = new Dictionary<string, int> { ["a"] = 1, ["b"] = 2, ["count"] = 7 };
        var numbers = new Dictionary<object, object?> { [0L] = "zero", [1] = "one" };
        Term isLarge = Name("_")["value"] > 1;
        Rows.AreEqual(
            ("1", Read(letters, "a")), ("3", Read(letters, "count")), ("[\"a\", \"b\", \"count\"]", Read(letters, "keys")),
            ("[1, 2, 7]", Read(letters, "values")), ("\"b\"", Outcome(Name("it")["entries"][1]["key"], letters)),
            ("\"zero\"", Read(numbers, 0)), ("\"one\"", Read(numbers, 1L)), (false, numbers.ScriptTryGet(2, out _)),
            ("2", Call(letters, "count", isLarge)), ("true", Call(letters, "any", isLarge)), ("false", Call(letters, "none", isLarge)),
            ("false", Call(letters, "all", isLarge)), ("true", Call(letters, "all", Name("v")["value"] > 0, "v")),
            ("9", Outcome(Name("it")["import"].Call(Dict(("a", 8), ("z", 9)))["z"], letters)),
            ("Unexpected type passed to import: long", Call(letters, "import", 5)));

        var standard = new IDictionaryInspector(letters, "b");
        Rows.AreEqual((2, standard.ScriptGet("z")), (1, standard.ScriptGet("a")));
        Assert.Throws<InvalidOperationException>(() => new IDictionaryInspector(new Dictionary<int, int>(), "b"));
    }

    [Fact]
    public void Each_value_gets_a_view_of_its_own_kind()
    {
        int[] list = [1];
        Assert.NotSame(ScriptInspectors.Get(list), ScriptInspectors.Get(list));
        (object? Value, Type? View)[] rows =
        [
            (list, typeof(IListInspector)), (new Hashtable(), typeof(IDictionaryInspector)), ("", typeof(StringInspector)),
            (new OrderedDictionary<int, int>(), typeof(IDictionaryInspector)),
            (new DictionaryEntry(1, 2), typeof(ScriptDictionaryEntry)), (FVector3.One, typeof(IVector3Inspector)),
            (5L, null), (true, null), (null, null), (KeyValuePair.Create("a", 1), null),
        ];
        foreach ((object? value, Type? view) in rows) Assert.Equal(view, ScriptInspectors.Get(value)?.GetType());
    }
}
