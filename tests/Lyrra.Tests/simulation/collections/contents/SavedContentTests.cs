using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public class SavedContentTests : IDisposable
{
    private static readonly ProtoIdentifiable _sword = new() { Name = "sword", ProtoID = 7 };

    private readonly Dictionary<string, IProtoValue> _protos = new()
    {
        ["pairs"] = new ProtoListValue { Value = List(List(1, 2), List(3, 4)) },
        ["bag"] = new ProtoListValue(),
        ["names"] = new ProtoDictionaryValue { Value = Dict(("a", 1)) },
        ["met"] = new ProtoBitfieldSet { Protos = List(Name("sword")) },
        ["large"] = new ProtoFilterValue { Collection = Name("bag"), Filter = Name("_") != 1 },
    };

    public SavedContentTests() => GameProtoData.LoadData("test", new GameProtoData { ProtosByID = new() { [7] = _sword } });

    public void Dispose() => GameProtoData.ClearLoadedData();

    [Fact]
    public void Contents_come_back_as_they_were()
    {
        ValueCollection values = Initialize(new ValueCollection());
        var hp = new VarValue<long>(12, null);
        ((ListValue)values["pairs"]).Insert(0, new[] { 5L });
        foreach (object item in (object[])[hp, _sword, 1L, new Version()]) ((ListValue)values["bag"]).Add(item);
        ((DictionaryValue)values["names"]).Set("sword", _sword);
        ((DictionaryValue)values["names"]).Set("pair", new ListValue(new[] { 1L }, null));
        ((BitfieldSet)values["met"].Get()!).Add(_sword);
        Assert.Same(hp, ((ListValue)values["bag"]).Get(0));

        byte[] saved = Save(values);
        ValueCollection read = Initialize(CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance)!);
        Assert.Equal(
            ["[[5], [1, 2], [3, 4]]", "[12, sword, 1, <null>]", "[a, 1], [sword, sword], [pair, [1]]", "[sword]", "[12, sword, <null>]"],
            _protos.Keys.Select(name => Text(read[name].Get())));
        Assert.Equal(saved, Save(read));
    }

    private ValueCollection Initialize(ValueCollection values)
    {
        values.Initialize(_protos, Context.Create(ScriptFunctions.Context).Set("sword", _sword));
        return values;
    }

    private static byte[] Save(ValueCollection values) => CVSerializer.Serialize(values, SerializableTypes.Instance)!;

    private static string Text(object? value) => value switch
    {
        null => "<null>",
        ProtoNamed proto => proto.Name!,
        IDictionary map => string.Join(", ", map.DictionaryEntries().Select(entry => $"[{entry.Key}, {Text(entry.Value)}]")),
        IEnumerable items => $"[{string.Join(", ", items.Cast<object?>().Select(Text))}]",
        _ => $"{value}",
    };
}
