using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class VarValueTests
{
    private static readonly FixedPointNumber Two = (FixedPointNumber)2;

    [Fact]
    public void Each_kind_of_value_gets_the_type_that_fits()
    {
        (object? Value, Type Type, object? Content)[] rows =
        [
            (5, typeof(VarValue<long>), 5L),
            (2.5, typeof(VarValue<FixedPointNumber>), (FixedPointNumber)2.5),
            (true, typeof(VarValue<bool>), true),
            (DayOfWeek.Friday, typeof(VarValue<long>), 5L),
            (new Getter<int>(() => 3), typeof(VarValue<long>), 3L),
            (new FVector3(1, 2, 3), typeof(VarValue<FVector3>), new FVector3(1, 2, 3)),
            (new FVector2(1, 2), typeof(VarValue), new FVector2(1, 2)),
            (new FRectangle(Two, Two, Two, Two), typeof(VarValue<FRectangle>), new FRectangle(Two, Two, Two, Two)),
            (TimeSpan.FromDays(1), typeof(VarValue<TimeSpan>), TimeSpan.FromDays(1)),
            (DateTime.UnixEpoch, typeof(VarValue<DateTime>), DateTime.UnixEpoch),
            (ulong.MaxValue, typeof(VarValue), null),
            ("text", typeof(VarValue), "text"),
            (null, typeof(VarValue), null),
        ];
        foreach ((object? value, Type type, object? content) in rows)
        {
            IValue made = VarValue.Create(value, "UX");
            Assert.Equal((value, type, content, "UX"), (value, made.GetType(), made.Get(), ((IScoped)made).Scope));
        }
    }

    [Fact]
    public void Only_real_changes_are_announced_with_the_previous_content()
    {
        var any = new VarValue();
        var number = new VarValue<long>();
        Ear heardAny = new(any), heardNumber = new(number);
        foreach (object? content in new object?[] { null, 1L, (FixedPointNumber)1, new List<object?> { 1, 2 }, new[] { 1L, 2L }, "a" })
            any.Set(content);
        foreach (object? content in new object?[] { 0, 3, 3.0, null }) ((ISettable)number).Set(content);

        Assert.Equal([null, 1L, new List<object?> { 1, 2 }], heardAny);
        Assert.Equal([0L, 3L], heardNumber);
        Assert.Throws<InvalidOperationException>(() => ((ISettable)number).Set("many"));
    }

    /// <summary>As the camera's, which moves all the time.</summary>
    [Fact]
    public void A_change_of_which_only_the_news_is_heard_costs_no_memory()
    {
        var number = new VarValue<FixedPointNumber>();
        var vector = new ScriptVector3(number, null, null);
        int changes = 0;
        Action count = () => changes++;
        vector.OnChange.Add(count);
        Move();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Move();
        Assert.Equal((0, 20), (GC.GetAllocatedBytesForCurrentThread() - before, changes));

        void Move()
        {
            for (int i = 1; i <= 10; i++) number.Set((FixedPointNumber)(i * 0.3));
        }
    }

    [Fact]
    public void Scripts_read_the_value_and_the_members_of_its_content()
    {
        var value = new VarValue(new List<object?> { "a", "b" });
        var vector = new VarValue<FVector3>(new FVector3(1, 2, 3), null);
        Rows.AreEqual(
            (2, value.ScriptGetAs<int>("count")),
            ("a b", value.ScriptGet("value")),
            (true, value.ScriptTryGet("proto_value", out _)),
            (2, vector.ScriptGetAs<int>("y")),
            (false, vector.ScriptTryGet("w", out _)),
            ("<null>", new VarValue().ToString()));
    }

    [Fact]
    public void A_view_of_a_list_is_kept_as_a_list_of_its_own()
    {
        List<object?> source = [1L];
        var value = new VarValue();
        value.Set(ScriptFunctions.Add(source, 2L));
        source[0] = 9L;
        Assert.Equal(new object?[] { 1L, 2L }, value.Get());
    }

    [Fact]
    public void Payloads_that_fit_are_taken_and_others_change_nothing()
    {
        var number = new VarValue<FixedPointNumber>(Two, null);
        (object? Payload, int Expected)[] rows =
        [
            (new Dictionary<string, object?> { ["value"] = 5L, ["min"] = 0L }, 5),
            (new Dictionary<string, object?> { ["min"] = 2L }, 5),
            ("many", 5),
            (7, 7),
            (null, 0),
        ];
        foreach ((object? payload, int expected) in rows)
        {
            number.SetPayload(payload);
            Assert.Equal((payload, expected), (payload, (int)number.Get()));
        }
    }

    [Fact]
    public void A_value_that_is_skipped_is_still_shown()
    {
        var number = new VarValue<long>(4, null) { SkipIf = () => true };
        Assert.False(number.GetPayload(out object? saved, false));
        Assert.True(number.GetPayload(out object? shown, true));
        Assert.Equal((4L, 4L), (saved, shown));
    }
}
