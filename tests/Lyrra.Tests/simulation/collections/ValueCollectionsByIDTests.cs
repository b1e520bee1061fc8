/*
 * Tests ValueCollectionsByID, a family of value collections whose members are found by number,
 * name or object. Family builds a definition with the values n and who, and Make places it in a
 * collection initialized with the scope that holds the ids, names and proto objects. The tests
 * then follow members through lookup, change, removal, saving and loading. IDs, Names or
 * ProtoObjects limit the members; a definition without them, called open here, makes a member on
 * request.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ValueCollectionsByIDTests
{
    private static readonly ProtoScriptedObject _mia = new() { Name = "mia", ProtoID = 7, ScriptName = "hero" };
    private static readonly ProtoIdentifiable _sword = new() { Name = "sword", ProtoID = 8 };

    /// <summary>
    /// New for each test, so changing the lists in it does not disturb the others.
    /// </summary>
    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("mia", _mia).Set("sword", _sword).Set("value_scope", "SIM")
        .Set("ids", new ListValue(new[] { 1L, 2L }, null)).Set("names", new ListValue(new[] { "ann", "bob" }, null));

    /// <summary>Members have a number "n", which starts at 5, and a text "who", which the expression gives.</summary>
    private static ProtoValueCollectionsByID Family(object? who, bool lazy = true)
    {
        var proto = new ProtoValueCollectionsByID
        {
            Values = new()
            {
                ["n"] = new ProtoIntValue { Value = Value(5) },
                ["who"] = new ProtoVarValue { Exp = Script.Nodes.Of(who), Cached = false },
            },
        };
        // Laziness is set through Deserialize, the way a reader of stored definitions would.
        StoredMember(proto, "_isLazy", lazy);
        return proto;
    }

    private static void StoredMember(ICVSerializable proto, string name, object value) => proto.Deserialize(0, name, value);

    private ValueCollectionsByID Make(ProtoValueCollectionsByID proto)
    {
        var values = new ValueCollection();
        values.Initialize(new Dictionary<string, IProtoValue> { ["family"] = proto }, _scope);
        return (ValueCollectionsByID)values["family"].Get()!;
    }

    [Fact]
    public void The_definition_says_which_members_there_are_and_how_they_are_found()
    {
        ProtoValueCollectionsByID given = Family(Name("id") + Name("_id")), protos = Family(Name("proto_hero")),
            map = Family(Name("proto_scripted_object")), named = Family(Name("name")), open = Family(Name("name") == "cid");
        // FromName and FromObject turn a name or an object into an ID: "two" gives 2, and _mia
        // gives its ProtoID 7, which is not among the IDs 1 and 2 and so finds no member.
        given.IDs = Name("ids");
        given.FromName = Dict(("two", 2))[Name("name")];
        given.FromObject = Name("object")["proto_id"];
        protos.ProtoObjects = List(Name("mia"), Name("sword"));
        map.ProtoObjects = Dict(("first", Name("mia")));
        named.Names = Name("names");
        ValueCollectionsByID[] families = Array.ConvertAll([given, protos, map, named, open], Make);
        long ann = "ann".GetDeterministicHashCode(), cid = "cid".GetDeterministicHashCode();

        (int Family, object? Key, long ID, object? Who)[] rows =
        [
            (0, 1, 1, 2L), (0, "two", 2, 4L), (0, "three", 0, null), (0, _mia, 0, null), (0, 3L, 0, null),
            (1, "mia", 7, _mia), (1, _mia, 7, _mia), (1, 7L, 7, _mia), (1, "first", 0, null), (1, new Version(), 0, null),
            (2, "first", 7, _mia), (2, "mia", 0, null), (2, _sword, 0, null),
            (3, "ann", ann, "ann"), (3, ann, ann, "ann"), (3, "cid", 0, null),
            (4, "cid", cid, true), (4, 3L, 3, false), (4, new Version(), 0, false),
        ];
        // A key that leads to no member gives the ID 0 and null. In the open family an unknown
        // object also gives 0 but does get a member. Family and key stand on both sides of the
        // comparison so that a failure tells which row it was.
        foreach ((int family, object? key, long id, object? who) in rows)
        {
            Assert.Equal((family, key, id), (family, key, families[family].ScriptInvoke("get_id", key)));
            ValueCollection? member = families[family][key];
            Assert.Equal((family, key, who), (family, key, member?.ScriptGet("who").UnwrapGettable()));
            Assert.Same(member, families[family][key]);
        }
        // The open family now has the three members asked for above. Their IDs are listed in
        // ascending order, not in the order of creation: cid came first and stands last.
        Rows.AreEqual(
            ("1 2", MemberOf(0).IDs), (null, MemberOf(0).Names), (2, MemberOf(0).Count), ("mia sword", MemberOf(1).ScriptGet("names")),
            ("first", MemberOf(2).Names), ("ann bob", MemberOf(3).Names), ("cid", MemberOf(4).Names), ($"0 3 {cid}", MemberOf(4).ScriptGet("ids")));

        ValueCollectionsByID MemberOf(int i) => families[i];
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Members_come_and_go_with_their_ids(bool lazy)
    {
        ProtoValueCollectionsByID proto = Family(Name("id"), lazy);
        proto.IDs = Name("ids");
        ValueCollectionsByID family = Make(proto);
        var ids = (ListValue)_scope.Get("ids")!;
        Notes notes = new Notes().Take(family.OnChange, "changed");
        // An eager family makes the members 1 and 2 at once, a lazy one waits for access.
        Assert.Equal(lazy ? 0 : 2, family.ValueCollections.Count);
        ValueCollection second = family[2L]!;
        // Drops notes left from making the second member, so that the next one can come from Set
        // alone.
        notes.Read();

        ((ISettable)second["n"]).Set(6);
        Assert.Equal("changed", notes.Read());
        // Adding an ID makes a member in the eager family, which counts as a change. In the lazy
        // one it makes nothing, so no note arrives.
        ids.Add(3L);
        Assert.Equal(lazy ? "" : "changed", notes.Read());
        // Member 2 exists in both modes by now, so its removal is noted either way; the lazy
        // family is left with no members made.
        ids.Remove(2L);
        Assert.Equal((2, null), (family.Count, family[2L]));
        Assert.Equal("changed", notes.Read());
        Assert.Equal(lazy ? [] : [1L, 3L], family.ValueCollections.Keys);

        ((IDelayedRemovable)family[3L]!).Remove(null, null, null);
        // The ID is still in the list, so the removed member is gone just until the next access
        // makes a new one.
        Assert.False(family.ValueCollections.ContainsKey(3));
        Assert.NotNull(family[3L]);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_family_that_comes_back_goes_on_as_before(bool lazy)
    {
        ProtoValueCollectionsByID named = Family(Name("name"), lazy), open = Family(Name("name"), lazy);
        named.Names = Name("names");
        var protos = new Dictionary<string, IProtoValue> { ["named"] = named, ["open"] = open, ["idle"] = Family(1L) };
        ValueCollection saved = Fill(new ValueCollection());
        foreach (string family in (string[])["named", "open"]) ((ISettable)Of(saved, family)["bob"]!["n"]).Set(6);
        // Reading makes bob but changes nothing, so idle is not saved.
        _ = Of(saved, "idle")["bob"]!["n"];
        Assert.Equal(["named", "open"], saved.GetSerializedValues().Keys);

        byte[] bytes = CVSerializer.Serialize(saved, SerializableTypes.Instance)!;
        ValueCollection read = Fill(CVDeserializer.Deserialize<ValueCollection>(bytes, SerializableTypes.Instance)!);
        // The lazy family makes just bob, who has saved content; the eager one makes ann as well.
        Assert.Equal(lazy ? 1 : 2, Of(read, "named").ValueCollections.Count);
        foreach (string name in (string[])["named", "open"])
        {
            ValueCollectionsByID family = Of(read, name);
            Notes notes = new Notes().Take(read.OnChange, "changed");
            ValueCollection bob = family["bob"]!;
            Assert.Equal((6L, "bob"), (bob["n"].Get(), bob["who"].Get()));
            Assert.Contains("bob", family.Names!);
            ((IDelayedRemovable)bob).Remove(null, null, null);
            Assert.Equal("changed", notes.Read());
            // Removal drops the saved 6 too: the new bob starts at 5.
            Assert.Equal(5L, family["bob"]!["n"].Get());
        }

        ValueCollection Fill(ValueCollection values)
        {
            values.Initialize(protos, _scope);
            return values;
        }

        static ValueCollectionsByID Of(ValueCollection values, string name) => (ValueCollectionsByID)values[name].Get()!;
    }

    [Fact]
    public void Change_effects_know_the_member()
    {
        List<object?> seen = [];
        ProtoValueCollectionsByID proto = Family(1L);
        ProtoEffect effect = CallEffect.Block(scope => seen.Add($"{scope.ScriptGet("id")} {scope.ScriptGet("owner")}"));
        ((ProtoValue)proto.Values!["n"]).OnChange = effect;
        var values = new ValueCollection();
        values.Initialize(new Dictionary<string, IProtoValue> { ["family"] = proto }, _scope);
        var family = (ValueCollectionsByID)values["family"].Get()!;
        ((ISettable)family[1L]!["n"]).Set(1);
        // Set(1) ran before this and left no trace. The context reaches member 1, which exists,
        // and member 2, which is made afterwards; the effect also sees the ID of the member that
        // changed.
        values.SetOnChangeContext(Context.Create().Set("owner", "Ann"));
        foreach (long id in (long[])[1, 2]) ((ISettable)family[id]!["n"]).Set(2);
        Assert.Equal(["1 Ann", "2 Ann"], seen);
    }

    [Fact]
    public void Members_that_cannot_be_told_apart_are_an_error()
    {
        ValueCollectionsByID Named(params string[] names) => new(new() { Names = Value(names) }, _scope);
        // "Aa" and "BB" have the same hash and would share an ID. The same name or object given
        // twice fails with a different exception.
        Assert.Equal("Name Hash Collision", Assert.Throws<InvalidOperationException>(() => Named("Aa", "BB")).Message);
        Rows.Fail(
            ("ArgumentException", () => Named("a", "a")),
            ("ArgumentException", () => _ = new ValueCollectionsByID(new() { ProtoObjects = List(Name("mia"), Name("mia")) }, _scope)),
            ("ArgumentNullException proto_", () => _ = new ValueCollectionsByID(null, _scope)),
            ("ArgumentNullException context_", () => _ = new ValueCollectionsByID(new(), null)));
    }

    [Fact]
    public void A_member_whose_value_cannot_be_made_loses_nothing()
    {
        ProtoValueCollectionsByID proto = Family(1L, lazy: false);
        proto.IDs = Name("ids");
        // A bool definition cannot serve as the maximum of an int, so bad fails while the members
        // are being made eagerly.
        proto.Values!["bad"] = new ProtoIntValue { LazyDefault = false, MaxChild = new ProtoBoolValue() };
        var payloads = new Dictionary<long, object?>();
        foreach (long id in (long[])[1, 2]) payloads[id] = new Dictionary<string, object?> { ["n"] = 6L, ["bad"] = 7L };
        using var log = new LogLines();
        var family = new ValueCollectionsByID(proto, _scope);
        family.SetPayload(payloads);
        Assert.Equal((6L, 6L), (family[1L]!["n"].Get(), family[2L]!["n"].Get()));
        Assert.Throws<InvalidOperationException>(() => family[1L]!["bad"]);
        // The saved 7 of the value that could not be made stays in the payload, so saving again
        // does not lose it.
        Assert.Equal(7L, ((Dictionary<long, object?>)family.Payload!)[2].ScriptGet("bad"));
        Assert.Contains("Unable to create value: bad", log[0]);
    }
}
