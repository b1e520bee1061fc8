/*
 * Exercises what the values of the engine have in common as bindables: following dependencies,
 * taking them from a definition, running an effect on change and evaluating parameters. The tests
 * share no state; they build their sources, change them and compare the results. Where
 * announcements matter, an Ear is attached first and collects the previous value that comes with a
 * change, so it must exist before the change it is to record. Definitions reach a value through
 * Init, together with the scope in which their expressions are evaluated.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class BaseValueTests
{
    /// <summary>
    /// Adding a twice subscribes b twice, so the step from 1 to 2 arrives as two announcements,
    /// both carrying the previous value of a, which is 1. A single RemoveDependency undoes both: a
    /// leftover subscription would have added a 2 to the list at a.Set(3).
    /// </summary>
    [Fact]
    public void A_dependency_passes_changes_on_until_it_is_removed()
    {
        VarValue<long> a = new(1, null), b = new();
        var heard = new Ear(b);
        b.AddDependency(a);
        b.AddDependency(a);
        a.Set(2);
        b.RemoveDependency(a);
        a.Set(3);
        Assert.Equal([1L, 1L], heard);

        // With its check false this value has no OnChange to subscribe to. Neither it nor null may
        // make the calls below throw, and b, which no longer follows a, stays at two
        // announcements.
        var gone = new CheckedValue<long>(() => false, a, 0);
        b.AddDependency(null);
        b.AddDependency(gone);
        b.RemoveDependency(gone);
        a.Set(4);
        Assert.Equal(2, heard.Count);
    }

    /// <summary>
    /// The failed check leaves gone without an OnChange while reading it still gives its default of
    /// 3. It is handed to definitions and constructors that would subscribe to a bindable, so a
    /// place that takes OnChange for granted fails with an exception, and the expected numbers show
    /// that the value is still read.
    /// </summary>
    [Fact]
    public void What_cannot_be_watched_is_no_dependency_of_anything()
    {
        var gone = new CheckedValue<long>(() => false, new VarValue<long>(), 3);
        Context scope = Context.Create(ScriptFunctions.Context).Set("gone", gone).Set("bag", new ListValue(new[] { gone }, null));
        ProtoValue[] protos =
        [
            new ProtoIntValue { DependsOn = Name("gone"), DynamicDependencies = Name("gone"), Exp = Name("gone") },
            new ProtoVarValue { DependsOn = Name("gone"), DynamicDependencies = Name("gone"), Exp = Name("gone") },
            new ProtoModifiedLong { DependsOn = Name("gone"), BaseAttrib = Name("gone") },
            new ProtoListValue { DependsOn = Name("gone"), Value = List(Name("gone")) },
            new ProtoDictionaryValue { DependsOn = Name("gone"), Value = Dict((1L, Name("gone"))) },
            new ProtoFunc { DependsOn = Name("gone"), Exp = Name("gone") },
            new ProtoValueCollectionsByID { DependsOn = Name("gone"), IDs = Name("gone") },
        ];
        var values = new ValueCollection();
        values.Initialize(protos.ToDictionary(proto => proto.GetType().Name, IProtoValue (proto) => proto), scope);
        ((IModifiedValue)values[nameof(ProtoModifiedLong)]).Add(gone, null, 0, null, null);
        values.Add("gone", gone);
        values.Clear("gone");
        // The last row nests the value as source and as both bounds; the upper bound then reads 3
        // and brings the 5 down to 3.
        Rows.AreEqual(
            (3L, values[nameof(ProtoIntValue)].Get()), (3L, values[nameof(ProtoVarValue)].UnwrapGettable()),
            (6L, values[nameof(ProtoModifiedLong)].Get()), (3L, values[nameof(ProtoListValue)].ScriptGet(0).UnwrapGettable()),
            (3L, values[nameof(ProtoDictionaryValue)].ScriptGet(1L).UnwrapGettable()),
            (3L, values[nameof(ProtoFunc)].UnwrapGettable()), (3L, values[nameof(ProtoValueCollectionsByID)].ScriptInvoke("get_id", 3)),
            (3L, new Clamped<long>(5, null, new ClampedGettable<long>(gone, gone, gone, true, true, null)).Get()));
    }

    [Fact]
    public void Values_depend_on_what_their_definition_names()
    {
        VarValue<long> own = new(), shared = new();
        var plain = new GetterSetter<long>(() => 0, _ => { }, null, false);
        // This context has a SHARED_KEY and the scope below has none. The list in the second row
        // names three bindables and a null, yet two announcements are expected.
        shared.Init(null, Context.Create().Set("SHARED_KEY", "other"));
        Context scope = Context.Create().Set("own", own).Set("shared", shared).Set("plain", plain).Set("none", null);

        foreach ((Expression dependsOn, int expected) in new (Expression, int)[]
                 {
                     (Name("own"), 1), (List(Name("own"), Name("none"), Name("shared"), Name("plain")), 2),
                     (Value("text"), 0), (Name("none"), 0),
                 })
        {
            var value = new VarValue<long>();
            var heard = new Ear(value);
            value.Init(new ProtoValue { DependsOn = dependsOn }, scope);
            // Invoking OnChange directly announces without changing a number. The three sources
            // fire once per row, so the count equals the number of them that the value follows.
            foreach (IBindable source in new IBindable[] { own, shared, plain }) source.OnChange!.Invoke();
            // The expression is put on both sides so that a failure shows which row it belongs to.
            Assert.Equal((dependsOn, expected), (dependsOn, heard.Count));
        }
        // A name that holds null is accepted as no dependency, but a name the scope does not know
        // makes Init throw.
        Assert.Throws<InvalidOperationException>(() => new VarValue<long>().Init(new ProtoValue { DependsOn = Name("missing") }, scope));
    }

    [Fact]
    public void A_change_runs_the_effect_of_the_definition_while_there_is_a_scope_for_it()
    {
        List<object?> seen = [];
        // Records the previous value if the effect can see one and the entry "here" of the context
        // otherwise, which tells the cases below apart in one list.
        ProtoEffect effect = CallEffect.Block(scope => seen.Add(scope.ScriptGet("previous_value") ?? scope.ScriptGet("here")));
        var value = new VarValue<long>();
        // Without a context the effect has nothing to run in, so the change to 1 leaves no trace.
        // The same holds for the change to 3, after the context has been taken away.
        value.Init(new ProtoValue { OnChange = effect }, null);
        value.Set(1);
        value.SetOnChangeContext(Context.Create().Set("here", "!"));
        value.Set(2);
        value.SetOnChangeContext(null);
        value.Set(3);

        // The previous value reaches the effect once its parameters declare that name: the change
        // from 3 to 4 records 3, whereas the change to 2 above had recorded "!". A bare Invoke
        // brings no previous value, the declared default Null stays, and "?" is recorded.
        effect.Params = new() { ["previous_value"] = Null };
        value.SetOnChangeContext(Context.Create().Set("here", "?"));
        value.Set(4);
        value.OnChange.Invoke();
        Assert.Equal(["!", 3L, "?"], seen);
    }

    [Fact]
    public void Parameters_are_evaluated_at_each_read()
    {
        long size = 1;
        var value = new VarValue<long>();
        var getter = new Getter<long>(() => size);
        value.Init(new ProtoValue { Params = new() { ["size"] = new LiteralExpression(getter), ["bad"] = Name("missing") } }, null);
        // Taken before size changes, this view still shows 2 afterwards, so it evaluates the
        // parameter when asked instead of keeping a copy.
        object? shown = value.ScriptGet("value_params");
        size = 2;
        Rows.AreEqual(
            (2L, value.Param<long>("size")),
            (7L, value.Param("none", 7L)),
            (2L, shown.ScriptGetAs<long>("size")),
            (false, shown.ScriptTryGet("none", out _)),
            (false, shown.ScriptTryGet("bad", out _)));
        // The same broken parameter that a script lookup reports as not found throws when it is
        // read through Param.
        Assert.Throws<InvalidOperationException>(() => value.Param<long>("bad"));
    }
}
