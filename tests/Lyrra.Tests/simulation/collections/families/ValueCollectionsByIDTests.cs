using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Tests.Script.Nodes;

namespace Lyrra.Tests.Simulation;

public class ValueCollectionsByIDTests
{
    private static readonly ProtoScriptedObject _mia = new() { Name = "mia", ProtoID = 7, ScriptName = "hero" };
    private static readonly ProtoIdentifiable _sword = new() { Name = "sword", ProtoID = 8 };

    private readonly Context _scope = Context.Create(ScriptFunctions.Context)
        .Set("mia", _mia).Set("sword", _sword).Set("value_scope", "SIM")
        .Set("ids", new ListValue(new[] { 1L, 2L }, null)).Set("names", new ListValue(new[] { "ann", "bob" }, null));

    /// <summary>Members have a number "n", which starts at 5, and a text "who", which the expression gives.</summary>
    private static ProtoValueCollectionsByID Family(object? who, bool lazy = true)
    {
        var proto = new ProtoValueCollectionsByID
        {
            Values = new() { ["n"] = new ProtoIntValue { Value = Of(5L) }, ["who"] = new ProtoVarValue { Exp = Of(who), Cached = false } },
        };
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
        ProtoValueCollectionsByID given = Family(Infix(Name("id"), "+", Name("_id"))), protos = Family(Name("proto_hero")),
            map = Family(Name("proto_scripted_object")), named = Family(Name("name")), open = Family(Infix(Name("name"), "==", "cid"));
        given.IDs = Name("ids");
        given.FromName = Member(Dictionary(("two", 2L)), Name("name"));
        given.FromObject = Member(Name("object"), "proto_id");
        protos.ProtoObjects = List(Name("mia"), Name("sword"));
        map.ProtoObjects = Dictionary(("first", Name("mia")));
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
        foreach ((int family, object? key, long id, object? who) in rows)
        {
            Assert.Equal((family, key, id), (family, key, families[family].ScriptInvoke("get_id", key)));
            ValueCollection? member = families[family][key];
            Assert.Equal((family, key, who), (family, key, member?.ScriptGet("who").UnwrapGettable()));
            Assert.Same(member, families[family][key]);
        }
        Rows.AreEqual(
            ("1 2", given_(0).IDs), (null, given_(0).Names), (2, given_(0).Count), ("mia sword", given_(1).ScriptGet("names")),
            ("first", given_(2).Names), ("ann bob", given_(3).Names), ("cid", given_(4).Names), ($"{cid} 3 0", given_(4).ScriptGet("ids")));

        ValueCollectionsByID given_(int i) => families[i];
    }
}
