/*
 * Tests collections that are shared under a key: the text their id is made from, their
 * registration, and which content wins when several sources supply one. The nested Registry stands
 * in the scope as shared_value_registry, records what is registered and at once loads the contents
 * it was given to send. ProtoCell provides the gold value that the tests follow.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class SharedCollectionTests
{
    [Fact]
    public void The_id_is_the_hash_of_a_text_that_is_the_same_everywhere()
    {
        Dictionary<string, object?> Params(object? value) => new() { ["k"] = value };
        // Covers number, truth value, null, fraction and nested map in one array; the float 0.1f
        // has to come out as 0.1, without the digits of a widened double.
        object[] items = [1L, true, null!, 2.5, new Dictionary<object, object?> { ["a"] = 0.1f }];
        Rows.AreEqual(
            ("{\"12\":null}", SharedIdentity.TextOf(12, null)),
            ("{\"-1\":{}}", SharedIdentity.TextOf(-1, [])),
            ("{\"1\":{\"k\":\"\\\"\\\\\\n\\u0001\\u00fc~\\u007f/<\"}}", SharedIdentity.TextOf(1, Params("\"\\\n\u0001ü~\u007f/<"))),
            ("{\"1\":{\"k\":[1,true,null,2.5,{\"a\":0.1}]}}", SharedIdentity.TextOf(1, Params(items))),
            ("{\"1\":{\"k\":\"1.5\"}}", SharedIdentity.TextOf(1, Params((FixedPointNumber)1.5))));
    }

    [Fact]
    public void Shared_collections_register_and_have_a_scope_of_their_own()
    {
        var registry = new Registry();
        Context scope = Context.Create(ScriptFunctions.Context).Set("shared_value_registry", registry).Set("guild", 7L);
        var shared = new ProtoValueCollection
        {
            SharedKey = Value("key"), SharedSchemaID = 12, Values = new() { ["gold"] = new ProtoCell(Name("guild")) },
        };
        var owner = new ValueCollection();
        owner.Initialize(new Dictionary<string, IProtoValue> { ["guild"] = shared }, scope, "SIM");
        // The loaded 5 has to replace the initial content, which would be 7 from guild in the
        // scope.
        owner.LoadSerializedValues(new() { ["guild"] = new Dictionary<string, object?> { ["gold"] = 5L } });

        var nested = (NestedValueCollection)owner["guild"];
        var gold = (VarValue<long>)nested.ScriptGet("gold")!;
        Assert.Equal((378063382, 378063382), (nested.SharedInstanceID, registry.ID));
        Assert.Same(nested.Get(), registry.Values);
        // The owner was initialized with the scope SIM, yet values inside the shared collection
        // carry SHARED.
        Assert.Equal((5L, "SHARED"), (gold.Get(), gold.Scope));

        // The load below goes straight to the registered collection: gold must change, but a
        // listener on the owner must hear nothing.
        var heard = new Ear(owner);
        registry.Values!.LoadSerializedValues(new() { ["gold"] = 6L });
        Assert.Equal(6L, gold.Get());
        Assert.Empty(heard);

        // The context of a shared collection is enough to refuse another shared definition inside
        // it.
        Exception error = Assert.Throws<InvalidOperationException>(() => new ValueCollection().Initialize(shared, nested.Get().Context));
        Assert.Equal("Shared ValueCollections or SharedObjects cannot be nested", error.Message);
    }

    [Fact]
    public void What_the_server_sent_is_newer_than_what_was_saved()
    {
        var shared = new ProtoValueCollection { SharedKey = Value("key"), Values = new() { ["gold"] = new ProtoCell(1L) } };
        Context scope = Context.Create().Set("shared_value_registry", new Registry { Sends = new() { ["gold"] = 9L } });
        var owner = new ValueCollection();
        // The saved 5 is loaded before the definitions are attached. Initialize then registers the
        // collection and the registry sends 9, which must win.
        owner.LoadSerializedValues(new() { ["guild"] = new Dictionary<string, object?> { ["gold"] = 5L } });
        owner.Initialize(new Dictionary<string, IProtoValue> { ["guild"] = shared }, scope);
        Assert.Equal(9, owner["guild"].ScriptGetAs<int>("gold"));
    }

    private sealed class Registry : ValueCollection.ISharedValuesRegistry
    {
        /// <summary>
        /// Stays null unless a test sets it, so registration also passes null to
        /// LoadSerializedValues.
        /// </summary>
        public Dictionary<string, object?>? Sends { get; init; }

        public int ID { get; private set; }

        public ValueCollection? Values { get; private set; }

        /// <summary>
        /// Loads during registration itself, so the sent contents arrive before the registering
        /// code continues. A further registration would overwrite ID and Values.
        /// </summary>
        public void RegisterSharedValues(int key, ValueCollection values_)
        {
            (ID, Values) = (key, values_);
            values_.LoadSerializedValues(Sends);
        }
    }
}
