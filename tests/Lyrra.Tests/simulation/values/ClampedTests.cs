/*
 * Tests values held between two optional bounds, which are values themselves and may change at any
 * time. Clamped owns a number that can be written, while ClampedGettable shows another value
 * within bounds and has the cached and strict modes of a computed value. Writes, moved bounds and
 * loaded payloads lead to a new clamped result, and an Ear records the previous value when that
 * result differs.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class ClampedTests
{
    private static VarValue<long> Number(long value) => new(value, null);

    [Fact]
    public void A_value_stays_between_its_bounds_and_only_tells_of_real_changes()
    {
        VarValue<long> min = Number(0), max = Number(10);
        var value = new Clamped<long>(3, min, max);
        var heard = new Ear(value);
        // 15 is cut to 10 and announced with the previous 3; 12 is cut to 10 again and stays
        // silent. Lowering max to 4 announces 10.
        value.Set(15);
        value.Set(12);
        max.Set(4);
        // The bounds now cross, with min 6 above max 4. The upper one wins, so the value stays at
        // 4 and nothing is announced.
        min.Set(6);
        Assert.Equal(4L, value.Get());
        // Without the upper bound the lower one takes effect and lifts the value from 4 to 6. Once
        // min is detached as well, moving it to 50 has no effect.
        value.Max = null;
        value.Set(100);
        value.Min = null;
        value.Set(-1);
        min.Set(50);
        Assert.Equal([3L, 10L, 4L, 6L, 100L], heard);
        Assert.Equal(-1L, value.Get());
    }

    [Fact]
    public void The_percentage_is_read_and_set_between_the_bounds()
    {
        var value = new Clamped<long>(5, Number(0), Number(10)) { Scope = "UX" };
        Assert.Equal("UX", ((IScoped)value.Max!).Scope);
        // Equal bounds count as full, which avoids a division by zero, and without an upper bound
        // there is no percentage.
        Rows.AreEqual(
            ((FixedPointNumber)0.5, value.ScriptGet("percent").UnwrapGettable()),
            (FixedPointNumber.One, new Clamped<long>(4, Number(4), Number(4)).Percent),
            (null, new Clamped<long>(4, Number(4), null).Percent),
            ((FixedPointNumber)0.5, new ClampedGettable<long>(Number(5), Number(0), Number(10), false, false, null).Percent));
        // A quarter of the way from 0 to 10 is 2.5, which the integer type turns into 2. Setting
        // null afterwards changes nothing.
        value.ScriptSet("percent", 0.25);
        Assert.Equal(2L, value.Get());
        value.ScriptSet("percent", null);
        Assert.Equal(2L, value.Get());
    }

    [Fact]
    public void Vectors_have_no_order()
    {
        Exception error = Assert.ThrowsAny<InvalidOperationException>(() => new Clamped<FVector2>(new VarValue<FVector2>(), null));
        Assert.Contains("<=>", error.Message);
    }

    /// <summary>
    /// The payload is a dictionary when a bound can be saved and the bare number when none can.
    /// SkipIf takes out the value and the upper bound separately, which leaves "min=0" in the
    /// second row. The getter in the third row cannot be saved, hence "3".
    /// </summary>
    [Fact]
    public void Bounds_that_can_be_saved_are_saved_with_the_value()
    {
        static Clamped<long> Make(long value, bool skip) =>
            new(value, Number(0), new VarValue<long>(20, null) { SkipIf = () => skip }) { SkipIf = () => skip };
        (Clamped<long> Value, string? Payload)[] rows =
        [
            (Make(3, false), "value=3 min=0 max=20"),
            (Make(3, true), "min=0"),
            (new Clamped<long>(3, new Getter<long>(() => 0), null), "3"),
            (new Clamped<long>(3, null, null) { SkipIf = () => true }, null),
        ];
        foreach ((Clamped<long> value, string? expected) in rows)
        {
            bool saved = value.GetPayload(out object? payload, false);
            string? text = payload is Dictionary<string, object?> parts
                ? string.Join(' ', parts.Select(part => $"{part.Key}={part.Value}"))
                : payload?.ToString();
            Assert.Equal((expected is not null, expected ?? ""), (saved, text));
        }

        Clamped<long> read = Make(10, false);
        var heard = new Ear(read);
        // 25 lies above the old maximum of 20 but within the loaded 30, so the bounds must count
        // before the number does. Listeners hear one step from 10, with no stop at 20.
        read.SetPayload(new Dictionary<string, object?> { ["value"] = 25L, ["max"] = 30L });
        // An unusable payload is ignored. The next one has just a minimum, which lifts 25 to 27
        // and leaves the maximum at 30.
        read.SetPayload("many");
        read.SetPayload(new Dictionary<string, object?> { ["min"] = 27L });
        Assert.Equal((27L, 30L), (read.Get(), read.Max!.Get()));
        Assert.Equal([10L, 25L], heard);
    }

    [Fact]
    public void Another_value_is_shown_between_bounds()
    {
        VarValue<long> source = Number(5), max = Number(10);
        ClampedGettable<long> strict = new(source, null, max, true, true, "UX"), cached = new(source, null, max, true, false, null),
            uncached = new(source, null, max, false, false, null);
        // Gives the cached value a result to keep before the changes begin.
        cached.Get();
        Ear heardStrict = new(strict), heardCached = new(cached), heardUncached = new(uncached);
        source.Set(12);
        source.Set(15);
        Assert.Equal((10L, 10L, 10L), (strict.Get(), cached.Get(), uncached.Get()));
        max.Set(11);
        Assert.Equal((11L, 11L, 11L), (strict.Get(), cached.Get(), uncached.Get()));
        // Strict compares results: 5 to 10, silence for 15, then 10 to 11. Cached gives two
        // announcements without a previous value for three changes, and uncached gives none
        // although its reads are current.
        Assert.Equal([5L, 10L], heardStrict);
        Assert.Equal([null, null], heardCached);
        Assert.Empty(heardUncached);
        Rows.AreEqual(("UX", strict.ScriptGet("scope")), (max, strict.ScriptGet("max")), (null, strict.ScriptGet("min")));
    }
}
