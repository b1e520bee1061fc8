/*
 * Tests ValueCollection, which makes named values from definitions and saves, loads, merges and
 * exposes them to scripts. The Collection helpers initialize a new collection with named
 * definitions and a context, and Nested wraps definitions so that one collection lies within
 * another. ProtoCell counts in Made how often it made a value, which tells lazy from eager
 * creation; ProtoHolder evaluates its expression straight away in CreateValueInstance. Where
 * values need themselves, LogLines shows the complaints.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ValueCollectionTests
{
    private static ValueCollection Collection(params (string Name, IProtoValue Proto)[] protos) =>
        Collection(Context.Create(ScriptFunctions.Context).Set("value_scope", "SIM"), protos);

    private static ValueCollection Collection(IScriptInspectable context, params (string Name, IProtoValue Proto)[] protos)
    {
        var collection = new ValueCollection();
        collection.Initialize(protos.ToDictionary(entry => entry.Name, entry => entry.Proto), context);
        return collection;
    }

    private static ProtoValueCollection Nested(params (string Name, IProtoValue Proto)[] protos) =>
        new() { Values = protos.ToDictionary(entry => entry.Name, entry => entry.Proto) };

    [Fact]
    public void Values_are_made_when_they_are_needed()
    {
        ProtoCell lazy = new(1L), eager = new(2L, lazy: false), sum = new(Name("lazy") + Name("eager"));
        ValueCollection values = Collection(("lazy", lazy), ("sum", sum), ("eager", eager));
        // Initialize makes just the eager cell. Reading sum then makes lazy as well, and 1 + 2
        // gives 3 without a second instance of eager.
        Assert.Equal((0, 0, 1), (lazy.Made, sum.Made, eager.Made));
        Assert.Empty(values.GetSerializedValues());

        Assert.Equal((3L, "SIM"), (values["sum"].Get(), ((IScoped)values["sum"]).Scope));
        Assert.Equal((1, 1, 1), (lazy.Made, sum.Made, eager.Made));
        Assert.Same(values["lazy"], values.ScriptGet("lazy"));
        Assert.Same(values, values["lazy"].ScriptGet("collection"));
        Rows.Fail(("KeyNotFoundException", () => values["missing"].Get()));
    }

    [Fact]
    public void What_was_saved_comes_before_the_initial_content_and_waits_for_the_value()
    {
        // Saved is what differs from the initial content: a ends at 5, b goes to 5 and back to 1,
        // and c is untouched, so a alone is written.
        ValueCollection saved = Collection(("a", new ProtoCell(1L)), ("b", new ProtoCell(1L)), ("c", new ProtoCell(1L)));
        foreach (string name in (string[])["a", "b"]) ((ISettable)saved[name]).Set(5);
        ((ISettable)saved["b"]).Set(1);
        Assert.Equal(["a"], saved.GetSerializedValues().Keys);

        ValueCollection read = CVDeserializer.Deserialize<ValueCollection>(
            CVSerializer.Serialize(saved, SerializableTypes.Instance), SerializableTypes.Instance)!;
        Assert.Equal(["a"], read.GetSerializedValues().Keys);
        Assert.Equal(["a"], read.GetSerializedValues(true).Keys);

        List<object?> changes = [];
        var a = new ProtoCell(1L) { OnChange = CallEffect.Block(_ => changes.Add("a")) };
        // For a the saved 5 beats the initial 1; b was not saved and so takes the new initial 2.
        // Taking over saved content is no change, so the effect first runs at Set(6).
        read.Initialize(new Dictionary<string, IProtoValue> { ["a"] = a, ["b"] = new ProtoCell(2L) }, null);
        read.SetOnChangeContext(Context.Create());
        Assert.Equal(["a"], read.GetSerializedValues().Keys);
        Assert.Equal((5L, 2L), (read["a"].Get(), read["b"].Get()));
        Assert.Empty(changes);
        ((ISettable)read["a"]).Set(6);
        Assert.Equal(["a"], changes);
    }

    [Fact]
    public void A_collection_within_another_is_loaded_before_its_effects_can_run()
    {
        int changes = 0;
        (string, IProtoValue) inner = ("hp", new ProtoCell(10L) { OnChange = CallEffect.Block(_ => changes++) });
        ValueCollection values = Collection(("stats", Nested(inner)));
        values.SetOnChangeContext(Context.Create());
        // The effect context is set before loading, so an effect run by the load would be counted;
        // hp must take the 7 in place of its 10 silently.
        values.LoadSerializedValues(new() { ["stats"] = new Dictionary<string, object?> { ["hp"] = 7L } });
        var hp = (VarValue<long>)values["stats"].ScriptGet("hp")!;
        Assert.Equal((7L, 0), (hp.Get(), changes));

        // The ear listens to the outer collection and gets the previous content, 7, when the inner
        // hp becomes 8.
        var heard = new Ear(values);
        hp.Set(8);
        Assert.Equal([7L], heard);
        Assert.Equal(1, changes);
        Assert.Same(hp, values.Find("hp"));
        Assert.Null(values.Find("missing"));
        Assert.Equal(8L, ((Dictionary<string, object?>)values.GetSerializedValues()["stats"]!)["hp"]);
    }

    [Fact]
    public void A_value_that_needs_itself_finds_what_lies_beyond_its_collection()
    {
        Context outer = Context.Create(ScriptFunctions.Context).Set("hp", 5L);
        // A name that is still being made is looked up outside the collection. hp finds 5 there,
        // so 5 * 2 = 10. Making a calls for b, which calls for a; no a exists outside, so b ends
        // as 0 and a as 0 + 1 = 1.
        ValueCollection values = Collection(
            outer,
            ("a", new ProtoCell(Name("b") + 1)), ("b", new ProtoCell(Name("a") + 1)), ("c", new ProtoCell(3L)),
            ("hp", new ProtoCell(Name("hp") * 2)));
        using var log = new LogLines();
        Assert.Equal((1L, 0L, 3L, 10L), (values["a"].Get(), values["b"].Get(), values["c"].Get(), values["hp"].Get()));
        Assert.Equal(["'a' is needed to make 'a'", "'hp' is needed to make 'hp'"], log.Distinct());
    }

    [Fact]
    public void A_value_that_cannot_be_made_is_named_and_leaves_the_others_alone()
    {
        // The base class cannot make a value, hence the NotImplementedException within.
        // ProtoMirroredValue yields no value here, which is reported as false and not as an error.
        var bad = new ProtoValue { DependsOn = Name("missing") };
        ValueCollection values = Collection(Context.Create().Set("context_name", "Hero").Set("value_scope", "SIM"),
            ("bad", bad), ("none", new ProtoMirroredValue()), ("good", new ProtoCell(1L)));
        Exception error = Assert.Throws<InvalidOperationException>(() => values["bad"]);
        Assert.Equal("Unable to create value: bad(context: Hero, scope: SIM)", error.Message);
        Assert.IsType<NotImplementedException>(error.InnerException);
        Assert.Null(values.GetOrDefault("bad"));
        Assert.False(values.GetOrCreateValue("none", out _));
        Assert.Equal(1L, values.GetOrDefaultAs<long>("good"));
    }

    [Fact]
    public void All_that_is_wanted_at_once_is_made_before_the_first_error_is_raised()
    {
        ProtoCell one = new(1L, lazy: false), two = new(2L, lazy: false), three = new(3L, lazy: false);
        ProtoValue Bad(string name) => new() { LazyDefault = false, DependsOn = Name(name) };
        var values = new ValueCollection();
        // Three definitions fail, before, between and after good ones. The first error is held
        // back while the rest are made, then raised, so each good cell has been made once.
        Exception error = Assert.Throws<InvalidOperationException>(() => values.Initialize(
            new Dictionary<string, IProtoValue> { ["inner"] = Nested(("first", Bad("a")), ("one", one), ("second", Bad("b")), ("two", two)), ["third"] = Bad("c"), ["three"] = three },
            Context.Create()));
        Assert.StartsWith("Unable to create value: first", error.Message, StringComparison.Ordinal);
        Assert.Equal((1, 1, 1), (one.Made, two.Made, three.Made));
    }

    [Fact]
    public void Values_that_need_each_other_in_a_long_row_end_in_an_error_at_worst()
    {
        const int Count = 20_000;
        ValueCollection Row(Func<object, IProtoValue> define) => Collection(
            [.. Enumerable.Range(0, Count).Select(i => ($"v{i}", define(i < Count - 1 ? Name($"v{i + 1}") : 1L)))]);
        // Reading v0 asks for v1 and so on through 20,000 values. With ProtoCell some content of
        // type long must come out, whichever number it is; with ProtoHolder the failure surfaces.
        Assert.IsType<long>(Row(content => new ProtoCell(content))["v0"].Get());
        ValueCollection strict = Row(content => new ProtoHolder(Script.Nodes.Of(content)));
        Assert.Throws<InvalidOperationException>(() => strict["v0"]);
        // v19990 has nine values after it, a row short enough to be made even after the long one
        // failed.
        Assert.Equal(1L, strict[$"v{Count - 10}"].UnwrapGettable());
    }

    [Fact]
    public void Collections_that_lie_too_deep_in_each_other_end_in_an_error()
    {
        ProtoValueCollection proto = Nested(("n", new ProtoCell(1L, lazy: false)));
        for (int i = 0; i < 3000; i++) proto = Nested(("n", proto));
        Exception? error = null;
        // A stack of 1 << 20 bytes (1 MiB) makes the result independent of the test runner's own
        // thread. Record.Exception must catch inside the thread, since an unhandled exception
        // there would end the process.
        var thread = new Thread(() => error = Record.Exception(() => new ValueCollection().Initialize(proto, null)), maxStackSize: 1 << 20);
        thread.Start();
        thread.Join();
        Assert.IsType<InsufficientExecutionStackException>(error?.GetBaseException());
    }

    [Fact]
    public void Names_keep_their_order()
    {
        ValueCollection values = Collection(("a", new ProtoCell(1L)), ("b", new ProtoCell(2L)), ("c", new ProtoCell(3L)));
        values.Add("x", new VarValue<long>(9, null));
        Assert.Throws<ArgumentException>(() => values.Add("a", new VarValue()));
        values.Clear("b");
        var late = new ProtoCell(4L);
        // a exists already and keeps its content 1, while d is new and takes the scope of the
        // merging context. x has no definition, and is listed after d although it was added
        // earlier.
        values.Merge(new Dictionary<string, IProtoValue> { ["a"] = late, ["d"] = late }, Context.Create().Set("value_scope", "LATE"));
        Assert.Equal(["a", "c", "d", "x"], values.Keys);
        Assert.Equal((1L, 4L, "LATE"), (values["a"].Get(), values["d"].Get(), ((IScoped)values["d"]).Scope));
        Assert.False(values.ScriptTryGet("b", out _));
        Assert.Equal(4, values.AllValues.Count);
        values.Clear();
        Assert.Empty(values.Keys);
    }

    [Fact]
    public void Scripts_read_the_collection_and_then_its_values()
    {
        // A value may share a name with a member of the collection: scripts asking for keys from
        // outside get the names, while the expression of "all" gets the value 2.
        ValueCollection values = Collection(("hp", new ProtoCell(1L)), ("keys", new ProtoCell(2L)), ("all", new ProtoCell(Name("keys"))));
        // The fallback serves script lookups; TryGetValue with false as its last argument leaves
        // it out.
        values.SetFallback(Context.Create().Set("name", "Hero"));
        Rows.AreEqual(
            ("hp keys all", values.ScriptGet("keys")),
            (2L, values["all"].Get()),
            (values["hp"], values.ScriptInvoke("find", "hp")),
            ("Hero", values.ScriptGet("name")),
            (false, values.TryGetValue("name", out _, false)),
            (values.Context, values.ScriptGet("context")),
            (values, values.Context.ScriptGet("value_collection")),
            (0, values.ScriptInvoke("get_serialized_values").ScriptGetAs<int>("count")));
    }

    [Fact]
    public void Looking_at_the_payloads_marks_copies()
    {
        var map = new Dictionary<object, object?> { ["a"] = 1L };
        ValueCollection values = Collection(
            ("shown", new ProtoCell(1L) { CsShow = true, CsModify = true }),
            ("map", new ProtoHolder(map) { CsShow = true }),
            ("ids", new ProtoHolder(new Dictionary<long, object?> { [1] = 2L }) { CsShow = true }));
        ((ISettable)values["shown"]).Set(2);
        // With true, the flags cs_modify and cs_show are added to the payload. The map with the
        // key "a" gets them as further entries, while a plain 2 or a map with long keys is put
        // under value first. The marks go on a copy: map still has one entry, and a call without
        // marks returns map itself.
        Dictionary<string, object?> shown = values.GetSerializedValues(true);
        Rows.AreEqual(
            ("value cs_modify cs_show", shown["shown"].ScriptGet("keys")),
            ("a cs_show", shown["map"].ScriptGet("keys")),
            ("value cs_show", shown["ids"].ScriptGet("keys")),
            (1, map.Count));
        Assert.Same(map, values.GetSerializedValues()["map"]);
    }

    [Fact]
    public void Values_can_depend_on_events()
    {
        var events = new EventDispatcher();
        var handler = new CV.Ivra.EventHandler(events);
        var values = new ValueCollection();
        var proto = new ProtoCell(1L) { DependsOn = Call("event", Value("day")) };
        // The handler is passed as a function, through which the event call in DependsOn reaches
        // the dispatcher. Of the two events, day matches and night does not, so one notice is
        // heard.
        values.Initialize(new Dictionary<string, IProtoValue> { ["age"] = proto }, ScriptFunctions.Context, null, () => handler);
        var heard = new Ear((IBindable)values["age"]);
        events.Publish(new NamedEvent("day"));
        events.Publish(new NamedEvent("night"));
        Assert.Single(heard);
    }

    private sealed class ProtoHolder(object content) : ProtoValue
    {
        public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
        {
            // An expression is evaluated once, here, and an exception from it leaves the method
            // uncaught.
            var value = new VarValue(content is Expression expression ? expression.Evaluate(context) : content, scope);
            value.Init(this, context);
            return value;
        }
    }
}
