/*
 * Checks that a collection with many kinds of value survives being saved and loaded, both into a
 * new collection and over one already in use. Define supplies the definitions, Fill attaches them,
 * Change moves the values away from their initial contents, and Text turns the result into
 * comparable lines. The constructor loads static game data with the sword in it and Dispose clears
 * it, so the class shares the "Loaded data" test collection with others that touch that data.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public class RoundTripTests : IDisposable
{
    /// <summary>
    /// ProtoID must equal the key under which the constructor registers the sword.
    /// </summary>
    private static readonly ProtoIdentifiable _sword = new() { Name = "sword", ProtoID = 3 };

    private readonly SimClock _clock = new();

    public RoundTripTests() => GameProtoData.LoadData("test", new GameProtoData { ProtosByID = new() { [3] = _sword } });

    public void Dispose() => GameProtoData.ClearLoadedData();

    [Fact]
    public void A_collection_with_every_kind_of_value_comes_back_as_it_was()
    {
        ValueCollection values = Fill(new ValueCollection());
        string initial = Text(values);
        Change(values);
        // The clock stands still after this, so the later texts are taken at the same time and the
        // regenerating energy can be compared.
        _clock.Advance(10);
        string changed = Text(values);
        // No line may be the same as before, so a definition added to Define without a matching
        // effect in Change fails here.
        Assert.Empty(changed.Split('\n').Intersect(initial.Split('\n')));

        byte[] saved = Save(values);
        ValueCollection read = Fill(CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance)!);
        // Saved once before the values are read and once after, to show that neither loading nor
        // reading alters the bytes.
        Assert.Equal(saved, Save(read));
        Assert.Equal(changed, Text(read));
        Assert.Equal(saved, Save(read));

        ValueCollection live = Fill(new ValueCollection());
        // Reading brings the initial contents into being first, so the load below has to replace
        // values already in use.
        Text(live);
        live.LoadSerializedValues(CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance)!.GetSerializedValues());
        Assert.Equal(changed, Text(live));
    }

    /// <summary>Reads the definitions anew each time, as another start of the program does.</summary>
    private ValueCollection Fill(ValueCollection values)
    {
        // The definitions pass through the serializer as well, so whatever Define uses must be
        // serializable.
        byte[] stored = CVSerializer.Serialize(new ProtoValueCollection { Values = Define() }, SerializableTypes.Instance)!;
        var protos = CVDeserializer.Deserialize<ProtoValueCollection>(stored, SerializableTypes.Instance)!;
        values.Initialize(protos, Context.Create(ScriptFunctions.Context)
            .Set("sword", _sword).Set("time_provider", _clock).Set("delayed_invoke_scheduler", _clock));
        return values;
    }

    private static Dictionary<string, IProtoValue> Define()
    {
        ProtoIntValue Number(long initial) => new() { Value = Value(initial) };
        // These two definitions are shared by stats, rated, guild, town and friends; a change here
        // reaches all five.
        var stats = new Dictionary<string, IProtoValue> { ["mp"] = Number(1), ["name"] = new ProtoVarValue { Value = Value("none") } };
        var protos = new Dictionary<string, IProtoValue>
        {
            ["whole"] = Number(1),
            ["fraction"] = new ProtoFixValue { Value = Value(1) },
            ["flag"] = new ProtoBoolValue(),
            ["flat"] = new ProtoVec2Value(),
            ["place"] = new ProtoVec3Value { Value = Value(new FVector3(1, 2, 3)) },
            ["any"] = new ProtoVarValue { Value = Null },
            ["bounded"] = new ProtoIntValue { Value = Value(10), MinAttrib = Value(0), MaxChild = Number(20) },
            ["calculated"] = new ProtoIntValue { Exp = Name("whole") * 2, DependsOn = Name("whole") },
            ["shown"] = new ProtoFixValue { Exp = Name("fraction"), DependsOn = Name("fraction"), MaxAttrib = Value(2) },
            ["power"] = new ProtoModifiedLong { BaseChild = Number(4) },
            ["speed"] = new ProtoModifiedFixedPointNumber { BaseAttrib = Value(1) },
            ["energy"] = new ProtoRegen
            {
                Value = Value(3), MaxChild = new ProtoFixValue { Value = Value(50) },
                RateAttrib = Value(1), PerAttrib = Value(TimeSpan.FromSeconds(5)),
            },
            ["tick"] = new ProtoInterval { Frequency = new ProtoVarValue { Value = Value(TimeSpan.FromSeconds(60)) } },
            ["bag"] = new ProtoListValue { Value = List(List(1, 2), List(3, 4)) },
            ["prices"] = new ProtoDictionaryValue { Value = Dict(("pen", 1)) },
            ["met"] = new ProtoBitfieldSet { Protos = List(Name("sword")) },
            ["next"] = new ProtoFunc { Exp = Name("whole") + Name("n"), Args = new() { ["n"] = Value(1) } },
            ["add"] = new ProtoFunc { Exp = Name("whole") + Name("n"), Args = new() { ["n"] = null } },
            ["large"] = new ProtoFilterValue { Collection = Name("bag"), Filter = Name("_") == 7 },
            ["stats"] = new ProtoValueCollection { Values = stats },
            ["rated"] = new ProtoValueCollection { Values = stats, Value = Name("mp") },
            ["guild"] = new ProtoValueCollection { Values = stats, SharedKey = Value("guild") },
            ["town"] = new ProtoSharedObject { Values = new() { Values = stats }, SharedKey = Value("town") },
            ["friends"] = new ProtoValueCollectionsByID { Values = stats },
        };
        // Gives the outer definitions their dictionary key as name; mp and name inside stats are
        // not visited.
        foreach ((string name, IProtoValue proto) in protos)
        {
            if (proto is ProtoNamed named) named.Name = name;
        }
        return protos;
    }

    /// <summary>
    /// Some values change only through others: calculated, shown, next and add follow whole or
    /// fraction, and large finds the 7 added to bag.
    /// </summary>
    private static void Change(ValueCollection values)
    {
        void Set(string name, object? content) => ((ISettable)values[name]).Set(content);
        // Moves calculated along from 1 * 2 = 2 to 5 * 2 = 10.
        Set("whole", 5L);
        Set("fraction", 2.5);
        Set("flag", true);
        values["flat"].ScriptSet("x", 1.5);
        Set("place", new FVector3(3, 2, 1));
        Set("any", new List<object?> { _sword, values["whole"] });
        // The maximum rises from 20 to 30 first, because the 25 set next lies outside the initial
        // range.
        values["bounded"].ScriptSet("max", 30L);
        Set("bounded", 25L);
        ((IModifiedValue)values["power"]).Add(values["whole"], values["whole"], 0, "id", null);
        ((IModifiedValue)values["speed"]).Mul(2.5, null, 0, null, new SerializableCallbackToken());
        values["energy"].ScriptSet("max", 90L);
        values["tick"].ScriptSet("frequency", 40);
        Set("energy", 8L);
        ((ListValue)values["bag"]).Add(7L);
        ((DictionaryValue)values["prices"]).Set("sword", _sword);
        ((BitfieldSet)values["met"].Get()!).Add(_sword);
        foreach (string name in (string[])["stats", "rated", "guild", "town"]) values[name].ScriptSet("mp", 2L);
        // No step adds bob beforehand; looking the name up has to yield a member, as the first
        // call of Text already relies on.
        values["friends"].ScriptGet("bob").ScriptSet("name", "Bob");
    }

    /// <summary>A line for each value.</summary>
    private static string Text(ValueCollection values) =>
        string.Join('\n', values.AllValues.Select(entry => $"{entry.Key}: {Text(entry.Value)}"));

    /// <summary>
    /// Nested texts are put on one line because the test compares line by line. Change leaves some
    /// inner values alone, such as the name in stats, and a separate line "name: none" would turn
    /// up in both texts. A function is called with 3 and its result printed.
    /// </summary>
    private static string? Text(IGettable value) => value switch
    {
        WrappedValueCollection nested => Text(nested.Get()).Replace('\n', ' '),
        ValueCollectionsByID.WrapperClass family => Text(family.Get()["bob"]!).Replace('\n', ' '),
        Getter<object?> function => $"{((IScriptInvokable)function.Get()!).Invoke(3L)}",
        IGettable<BitfieldSet> set => set.Get().ToString(),
        CV.Ivra.Interval timer => $"{timer.Frequency}",
        Clamped<long> or Clamped<FixedPointNumber> => $"{value.Get()} of {value.ScriptGet("max").UnwrapGettable()}",
        _ => ScriptFunctions.Print(value),
    };

    private static byte[] Save(ValueCollection values) => CVSerializer.Serialize(values, SerializableTypes.Instance)!;
}
