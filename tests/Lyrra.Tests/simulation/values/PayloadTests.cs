/*
 * Tests how arbitrary content is turned into something that can be serialized, and what it looks
 * like after loading. SaveAndLoad sends content through a VarValue and the serializer, while other
 * tests call Payload.TryCreate directly to inspect the intermediate form. Definitions are saved as
 * references by id and looked up in GameProtoData on loading, which is why the constructor
 * registers one and Dispose clears it.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

/// <summary>
/// The loaded data is static, and xUnit runs the classes of one collection one after another, so
/// classes that share this name cannot disturb each other's data.
/// </summary>
[Collection("Loaded data")]
public class PayloadTests : IDisposable
{
    /// <summary>
    /// Registered under id 7, the key by which a saved reference finds this same object again.
    /// </summary>
    private readonly ProtoIdentifiable _sword = new() { Name = "sword", ProtoID = 7 };

    public PayloadTests() => GameProtoData.LoadData("test", new GameProtoData { ProtosByID = new() { [7] = _sword } });

    public void Dispose() => GameProtoData.ClearLoadedData();

    [Fact]
    public void Content_comes_back_as_it_was()
    {
        var hp = new VarValue<long>(12, null);
        var bag = new List<object?> { _sword, 1L };
        (object? Content, object? Expected)[] rows =
        [
            (hp, 12L),
            (_sword, _sword),
            (bag, bag),
            (new Getter<IList>(() => bag), bag),
            (new Dictionary<object, object?> { [_sword] = hp, ["list"] = new[] { _sword } },
                new Dictionary<object, object?> { [_sword] = 12L, ["list"] = new object?[] { _sword } }),
            (new List<FVector2> { new(1, 2) }, new object?[] { new FVector2(1, 2) }),
            (new SortedList { ["a"] = 1L }, new Dictionary<object, object?> { ["a"] = 1L }),
            (new object?[] { new Version(), "a" }, new object?[] { null, "a" }),
            (new Version(), null),
            (new Getter<int>(() => throw new NotSupportedException()), null),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            object? read = SaveAndLoad(rows[row].Content);
            // Script equality compares by content, so an array may stand for a list.
            Assert.True(ScriptFunctions.EqualTo(rows[row].Expected, read), $"row {row}: {ScriptFunctions.Print(read)}");
        }
        // Saving must not replace entries in the caller's own list.
        Assert.Equal([_sword, 1L], bag);
        // Id 8 is not loaded, so the reference stays unresolved and keeps its id.
        Assert.Equal(8, Assert.IsType<SerializableProtoReference>(SaveAndLoad(new ProtoIdentifiable { ProtoID = 8 })).SerializedID);
    }

    [Fact]
    public void Content_that_can_be_saved_is_its_own_payload()
    {
        var plain = new List<object?> { 1L, "a" };
        var mixed = new List<object?> { plain, _sword };
        Assert.True(Payload.TryCreate(plain, out object? payload));
        Assert.Same(plain, payload);
        Assert.True(Payload.TryCreate(mixed, out payload));
        // The definition forces a new outer list, yet the part that needed no conversion is reused
        // and not copied.
        Assert.Same(plain, ((IList)payload!)[0]);
        Assert.False(Payload.TryCreate(new Version(), out _));
    }

    [Fact]
    public void Lists_may_hold_themselves()
    {
        // The definition makes a copy necessary. That copy has to keep the cycle: its second entry
        // holds the new outer array, not the old list, and the conversion must not recurse
        // forever.
        List<object?> outer = [_sword], inner = [outer];
        outer.Add(inner);
        Assert.True(Payload.TryCreate(outer, out object? payload));
        var copy = (object?[])payload!;
        Assert.Same(copy, ((object?[])copy[1]!).Single());
        Assert.Equal(new SerializableProtoReference(_sword), copy[0]);
    }

    private static object? SaveAndLoad(object? content) => CVDeserializer.Deserialize<VarValue>(
        CVSerializer.Serialize(new VarValue(content), SerializableTypes.Instance), SerializableTypes.Instance)!.Get();
}
