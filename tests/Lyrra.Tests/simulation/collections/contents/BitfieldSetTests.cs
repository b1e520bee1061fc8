using System;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class BitfieldSetTests
{
    private readonly ProtoIdentifiable[] _protos =
        [new() { Name = "a", ProtoID = 5 }, new() { Name = "b", ProtoID = 2 }, new() { Name = "none", ProtoID = -1 }];

    private readonly Context _context;

    public BitfieldSetTests() => _context = Context.Create(ScriptFunctions.Context).Set("protos", _protos);

    private BitfieldSet Create(int maxIndex, bool isMapped = true)
    {
        var proto = new ProtoBitfieldSet { Protos = Name("protos"), BitIndexMapping = isMapped ? (Expression)Name("_")["proto_id"] : null };
        ((ICVSerializable)proto).Deserialize(0, "_maxIndex", maxIndex);
        return (BitfieldSet)proto.CreateValueInstance(_context, "SIM", new CallbackToken()).Get()!;
    }

    [Fact]
    public void Things_have_the_bits_that_the_definition_gives_them()
    {
        BitfieldSet set = Create(9);
        foreach (object? key in (object?[])[_protos[1], _protos[0], _protos[2], 3L]) set.Add(key);
        Assert.Equal((3, true, true, false), (set.Count, set[5], set.Contains(_protos[1]), set[_protos[2]]));
        Assert.Equal(_protos[..2], set);
        Assert.Equal($"[{_protos[0]},{_protos[1]}]", set.ToString());
        Scripts.Give(
            Context.Create(_context).Set("set", set.Wrapper),
            (Name("set")["any"], "true"),
            (Name("set")["count"], "3"),
            (Name("set")[3], "true"),
            (Name("set")[Name("protos")[1]], "true"));
        Assert.Equal((true, false, false), (set.Remove(_protos[0]), set.Remove(5), set.Remove(_protos[2])));
        Assert.False(set.ScriptTryGet(_protos[2], out _));

        BitfieldSet unmapped = Create(9, isMapped: false);
        unmapped.Add(null);
        Assert.Equal(_protos, unmapped);
        Assert.Equal("[]", new BitfieldSet(new ProtoBitfieldSet(), _context).ToString());
    }

    [Fact]
    public void Bits_are_saved_in_runs()
    {
        BitfieldSet set = Create(9);
        Assert.Null(set.Payload);
        set.Add(9);
        Assert.Equal("0A02018080808080808020", Convert.ToHexString((byte[])set.Payload!));
        Rows.Fail(
            ("ArgumentOutOfRangeException bitIndex", () => set.Add(10)),
            ("ArgumentOutOfRangeException bitIndex", () => set.Contains(10L)),
            ("ArgumentNullException proto_", () => _ = new BitfieldSet(null, null)),
            ("ArgumentNullException context_", () => _ = new BitfieldSet(new ProtoBitfieldSet(), null)));
        Assert.Equal(1, set.Count);
    }

    [Fact]
    public void A_set_grows_with_its_definition_and_a_damaged_payload_changes_nothing()
    {
        BitfieldSet saved = Create(9), longer = Create(100), shorter = Create(3);
        saved.Add(9);
        foreach (BitfieldSet set in (BitfieldSet[])[longer, shorter])
        {
            set.Add(1);
            set.SetPayload(null);
            Assert.True(set.Contains(1));
            set.SetPayload(saved.Payload);
            Assert.Equal((1, true), (set.Count, set.Contains(9)));
        }
        longer.Add(100);
        Rows.Fail(("EndOfStreamException", () => longer.SetPayload(((byte[])longer.Payload!)[..^1])));
        Assert.Equal((2, true), (longer.Count, longer.Contains(100)));

        var holder = new VarValue(saved.Wrapper);
        var read = (BitfieldSet)CVDeserializer.Deserialize<VarValue>(
            CVSerializer.Serialize(holder, SerializableTypes.Instance), SerializableTypes.Instance)!.Get()!;
        Assert.Equal((1, true), (read.Count, read.Contains(9)));
    }
}
