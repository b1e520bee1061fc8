/*
 * Checks how a shared object is made, identified, registered and saved, both as a value of an
 * owning collection and through a direct CreateSharedInstance call. The constructor loads game
 * data and builds one definition and one scope; Owner wraps the definition as the value "guild" of
 * a collection. Tests may alter the definition, since xUnit makes a new instance of the class for
 * each test. The loaded data are static, so Dispose clears them.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public class SharedObjectTests : IDisposable
{
    private readonly ProtoEffect _cheer = new() { Name = "cheer" };
    private readonly Registry _registry = new();
    private readonly ProtoSharedObject _proto;
    private readonly Context _scope;

    public SharedObjectTests()
    {
        // Has to come before the scope is used, because the object's own context hands out
        // GameProtoData.LoadedData as proto_data.
        GameProtoData.LoadData("test", new GameProtoData());
        _proto = new ProtoSharedObject
        {
            ProtoID = 12, SharedKey = Value("key"), NamedEffects = new() { ["cheer"] = _cheer },
            Values = new()
            {
                Values = new() { ["gold"] = new ProtoIntValue { Value = Value(5) }, ["seen"] = new ProtoVarValue { Exp = Name("town") } },
            },
        };
        _scope = Context.Create(ScriptFunctions.Context)
            .Set("shared_value_registry", _registry).Set("town", "Ulm").Set("value_scope", "SIM");
    }

    public void Dispose() => GameProtoData.ClearLoadedData();

    private ValueCollection Owner(IScriptInspectable scope, ValueCollection? values = null)
    {
        values ??= new ValueCollection();
        values.Initialize(new Dictionary<string, IProtoValue> { ["guild"] = _proto }, scope);
        return values;
    }

    [Fact]
    public void As_a_value_it_is_the_same_wherever_it_is()
    {
        var guild = (SharedObject)Owner(_scope)["guild"];
        // The owner's scope knows town, but the shared object does not look there, so reading
        // "seen" throws. Its values also carry the scope SHARED instead of the owner's SIM.
        Assert.Throws<InvalidOperationException>(() => guild.ScriptGet("seen").UnwrapGettable());
        Rows.AreEqual(
            (378063382, guild.SharedInstanceID), (12, guild.SharedSchemaID), (null, guild.SharedKeyParams),
            (_proto, guild.ScriptGet("proto")), ("SHARED", ((IScoped)guild.ScriptGet("gold")!).Scope),
            (GameProtoData.LoadedData, guild.ScriptGet("context").ScriptGet("proto_data")),
            (guild, guild.ScriptGet("context").ScriptGet("shared_object")),
            (_cheer, guild.ScriptGet("context").ScriptGet("named_effects").ScriptGet("cheer")));
        Assert.Same(guild.Get(), _registry.Values[378063382]);

        // A key parameter taken from the owner's scope becomes part of the identity: with town =
        // Ulm the ID is no longer 378063382. A scope without registry and town gives the ID 0.
        _proto.SharedKeyParams = new() { ["town"] = Name("town") };
        var local = (SharedObject)Owner(_scope)["guild"];
        Assert.Equal("Ulm", local.SharedKeyParams!["town"]);
        Assert.NotEqual(378063382, local.SharedInstanceID);
        Assert.Equal(0, ((SharedObject)Owner(ScriptFunctions.Context)["guild"]).SharedInstanceID);
    }

    [Fact]
    public void An_effect_works_with_one_in_its_own_scope()
    {
        // Made with a scope of its own, the object does see town, and the given 7 replaces the 5
        // of the definition.
        var guild = (SharedObject)_proto.CreateSharedInstance(_scope, "SIM", new() { ["gold"] = 7L });
        Assert.Equal(("Ulm", 7L, "SIM"),
            (guild.Get()["seen"].Get(), guild.Get()["gold"].Get(), ((IScoped)guild.ScriptGet("gold")!).Scope));
    }

    [Fact]
    public void It_is_saved_with_its_owner_when_it_has_something_to_save()
    {
        ValueCollection owner = Owner(_scope);
        Assert.Empty(owner.GetSerializedValues());
        ((ISettable)owner["guild"].ScriptGet("gold")!).Set(8);
        byte[] saved = CVSerializer.Serialize(owner, SerializableTypes.Instance)!;
        ValueCollection read = Owner(_scope, CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance));
        Assert.Equal(8, read["guild"].ScriptGetAs<int>("gold"));
        // Saving again must give the same bytes, which shows that loading added and lost nothing.
        Assert.Equal(saved, CVSerializer.Serialize(read, SerializableTypes.Instance));
    }

    [Fact]
    public void What_does_not_go_together_is_an_error()
    {
        var guild = (SharedObject)Owner(_scope)["guild"];
        string? MessageOf(Action call) => Assert.Throws<InvalidOperationException>(call).Message;
        const string Nested = "Shared ValueCollections or SharedObjects cannot be nested";
        Assert.Equal(Nested, MessageOf(() => _proto.CreateSharedInstance((IScriptInspectable?)guild.ScriptGet("context"), null, null)));
        _proto.Values!.SharedKey = Value("inner");
        Assert.Equal(Nested, MessageOf(() => _proto.CreateSharedInstance(_scope, null, null)));
        // The inner key is still set here, so the missing outer key is reported ahead of the
        // nesting.
        _proto.SharedKey = null;
        Assert.Equal("Shared key not defined for shared_object", MessageOf(() => _proto.CreateSharedInstance(_scope, null, null)));
    }

    [Fact]
    public void Shared_values_see_the_data_that_are_loaded()
    {
        var shared = new ProtoValueCollection
        {
            SharedKey = Value("key"), Values = new() { ["data"] = new ProtoVarValue { Exp = Name("proto_data") } },
        };
        // The second round keeps scope, registry and shared key but loads other data, so values
        // carried over from the first round would fail the check.
        for (int i = 0; i < 2; i++)
        {
            GameProtoData.LoadData($"set {i}", new GameProtoData());
            var values = new ValueCollection();
            values.Initialize(shared, _scope);
            Assert.Same(GameProtoData.LoadedData, values["data"].Get());
        }
    }

    private sealed class Registry : ValueCollection.ISharedValuesRegistry
    {
        public Dictionary<int, ValueCollection> Values { get; } = [];

        /// <summary>
        /// Replaces an entry with the same key, where Add would throw.
        /// </summary>
        public void RegisterSharedValues(int key, ValueCollection values_) => Values[key] = values_;
    }
}
