/*
 * Covers values that are computed from others, by a delegate in CalculatedValue and by a script
 * expression in CVScriptValue. Two flags, cached and strict, decide whether a result is kept and
 * whether a change recomputes it at once or at the next read. The tests count computations and
 * collect announcements to tell these modes apart, then turn to computations that read themselves,
 * change their own sources or nest too deeply. The expression tests swap names in a shared Context
 * between reads, so the order of Set, announcement and read matters there.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class CalculatedValueTests
{
    [Theory]
    [InlineData(false, true, "2 2 4", "? ?")]
    [InlineData(true, false, "1 1 2", "? ?")]
    [InlineData(true, true, "1 3 3", "7")]
    public void The_mode_decides_when_to_compute_and_what_to_announce(bool cached, bool strict, string computations, string announced)
    {
        int count = 0;
        var source = new VarValue<long>(7, null);
        var value = new CalculatedValue<long>(Calculate, cached, strict, "UX");
        value.AddDependency(source);
        var heard = new Ear(value);

        // The first reads come before the changes so that the cached modes have a result to keep
        // and, when strict, to compare with.
        List<int> counts = [ReadTwice()];
        source.Set(8);
        // The cap of 8 makes this change invisible in the result. The strict mode therefore
        // announces just the step from 7 to 8, with the previous value 7, while the other modes
        // announce without a previous value, shown as "?".
        source.Set(9);
        counts.Add(count);
        counts.Add(ReadTwice());
        value.RemoveDependency(source);
        // Comes after the removal and must add no announcement.
        source.Set(1);
        Assert.Equal((computations, announced), (string.Join(' ', counts), string.Join(' ', heard.Select(previous => previous ?? "?"))));

        long Calculate()
        {
            count++;
            return Math.Min(source.Get(), 8);
        }

        int ReadTwice()
        {
            Assert.Equal(value.Get(), value.Get());
            return count;
        }
    }

    /// <summary>
    /// The delegates read a plain local variable, so nothing announces the step from 1 to 2 and a
    /// kept result stays old until "dirty" is set.
    /// </summary>
    [Fact]
    public void Scripts_have_a_kept_value_computed_anew()
    {
        long number = 1;
        CalculatedValue<long> cached = new(() => number, true, false, null), strict = new(() => number, true, true, null),
            uncached = new(() => number, false, false, null);
        Ear heardCached = new(cached), heardStrict = new(strict), heardUncached = new(uncached);
        cached.Get();
        number = 2;
        foreach (CalculatedValue<long> value in new[] { cached, strict, uncached })
        {
            value.ScriptSet("dirty", true);
            // Repeating the request shows when it is silent. The cached value is already waiting
            // to be recomputed, and the strict one computes 2 again, which is no change from 2.
            value.ScriptSet("dirty", true);
            Assert.Equal(2L, value.ScriptGet("value"));
        }
        Assert.Equal([null], heardCached);
        Assert.Equal([1L], heardStrict);
        Assert.Empty(heardUncached);
        // An uncached value keeps no result, so it stays dirty even after it has been read.
        Assert.True(uncached.Dirty.Get());
    }

    /// <summary>
    /// Reading a needs b, which needs a again. The name in the message comes from the definition
    /// given to Init.
    /// </summary>
    [Fact]
    public void A_value_that_needs_itself_is_an_error_that_names_it()
    {
        Context scope = Context.Create(ScriptFunctions.Context);
        CVScriptValue<long> a = new(Name("b") + 1, scope), b = new(Name("a") + 1, scope);
        a.Init(new ProtoValue { Name = "alpha" }, scope);
        scope.Set("a", a).Set("b", b);
        Assert.Contains("'alpha'", Assert.Throws<InvalidOperationException>(() => a.Get()).Message);

        // The failed read must not leave a marked as being computed: once b is a plain 4, the same
        // object gives 4 + 1 = 5.
        scope.Set("b", 4L);
        Assert.Equal(5L, a.Get());
        // A strict one has a value while it computes the next.
        var highest = new VarValue<long>(3, null);
        CalculatedValue<long>? record = null;
        // The null check covers a computation that runs before the constructor has returned and
        // the variable is assigned. Later ones read the previous record: max(5, 3) = 5, then
        // max(4, 5) = 5.
        record = new CalculatedValue<long>(() => Math.Max(highest.Get(), record?.Get() ?? 0), true, true, null);
        record.AddDependency(highest);
        highest.Set(5);
        highest.Set(4);
        Assert.Equal(5L, record.Get());
    }

    /// <summary>
    /// The computation writes to made, which is itself a dependency, so a change arrives while the
    /// value is being computed. With source at 2, made becomes 2 * 1 = 2 and the result is 4.
    /// Listeners hear of one step from 1, not of a second one for made.
    /// </summary>
    [Fact]
    public void What_a_computation_brings_about_is_in_its_result()
    {
        VarValue<long> source = new(1, null), made = new(0, null);
        var value = new CalculatedValue<long>(Calculate, true, true, null);
        value.AddDependency(source);
        value.AddDependency(made);
        var heard = new Ear(value);
        source.Set(2);
        Assert.Equal((4L, 1L), (value.Get(), Assert.Single(heard)));

        long Calculate()
        {
            made.Set(source.Get() * (source.Get() - 1));
            return source.Get() + made.Get();
        }
    }

    [Fact]
    public void A_chain_that_is_too_long_is_an_error()
    {
        var last = new CalculatedValue<long>(() => 1, true, false, null);
        // Building the chain computes nothing, since the links are cached but not strict. The read
        // at the end then recurses through them and must stop with an exception that can be
        // caught, because a real stack overflow would end the process.
        for (int i = 0; i < 200_000; i++)
        {
            // A new variable per turn lets the lambda capture its own predecessor; capturing last
            // would make the links read the end of the chain.
            CalculatedValue<long> previous = last;
            last = new CalculatedValue<long>(() => previous.Get(), true, false, null);
        }
        Assert.Throws<InsufficientExecutionStackException>(() => last.Get());
    }

    [Fact]
    public void Dependencies_follow_what_their_expression_names()
    {
        VarValue<long> first = new(1, null), second = new(10, null);
        Context scope = Context.Create(ScriptFunctions.Context).Set("n", first).Set("value_scope", "SIM");
        // The constructors first see a list containing null, which must be tolerated; the loop
        // puts a single bindable in its place before reading.
        scope.Set("sources", new object?[] { first, null });
        var typed = new CVScriptValue<long>(Name("n"), scope, dependenciesExp: Name("sources"));
        var untyped = new CVScriptValue(Name("n"), scope, dependenciesExp: Name("sources"));
        foreach (IBindable value in new IBindable[] { typed, untyped })
        {
            scope.Set("n", first).Set("sources", first);
            var heard = new Ear(value);
            ((IGettable)value).UnwrapGettable();
            first.OnChange.Invoke();
            // Both names move to second after an announcement and before a read. That read gives
            // 10 and also evaluates the dependencies anew, so first is no longer followed and
            // second is.
            scope.Set("n", second).Set("sources", second);
            Assert.Equal(10L, ((IGettable)value).UnwrapGettable());
            first.OnChange.Invoke();
            Assert.Single(heard);
            second.OnChange.Invoke();
            Assert.Equal(2, heard.Count);
        }
        // The scope was not passed to the constructor; it comes from "value_scope" in the context.
        Assert.Equal("SIM", typed.Scope);
    }

    [Fact]
    public void What_an_expression_gives_is_converted_only_where_a_type_is_asked_for()
    {
        Context scope = Context.Create(ScriptFunctions.Context).Set("n", 3L);
        List<object?> list = [1L, 2L];
        var untyped = new CVScriptValue(Value(list), scope);
        // A missing expression and Null both become the default of the requested type, and 3
        // becomes a fixed point number. The untyped value leaves its list as it is, so scripts
        // reach "count" through it.
        Rows.AreEqual(
            (0L, new CVScriptValue<long>(null, scope).Get()),
            (TimeSpan.Zero, new CVScriptValue<TimeSpan>(Null, scope).Get()),
            ((FixedPointNumber)3, new CVScriptValue<FixedPointNumber>(Name("n"), scope).Get()),
            (4L, new CVScriptValue<long>(Name("n"), scope).Evaluate(Context.Create().Set("n", 4L))),
            ("<null>", new CVScriptValue(Null, scope).ToString()),
            (2, untyped.ScriptGetAs<int>("count")),
            (2, ((IGettable<IScriptInspectable?>)untyped).Get().ScriptGetAs<int>("count")));

        // A name that cannot be resolved yet fails the read without spoiling the value: once the
        // name is set, the same object gives 5.
        var shaky = new CVScriptValue<long>(Name("shaky"), scope);
        Assert.Throws<InvalidOperationException>(() => shaky.Get());
        scope.Set("shaky", 5L);
        Assert.Equal(5L, shaky.Get());
    }
}
