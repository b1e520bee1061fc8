using System;
using System.Collections.Generic;
using System.IO;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class CVSerializableTypeRegistryTests
{
    [Fact]
    public void Two_types_never_share_a_hash()
    {
        // The letters of these names make the same sum: Aa and BB.
        var types = new Types();
        types.Register<Aa>();
        types.Register<Aa>();
        Exception? error = Record.Exception(types.Register<BB>);
        Assert.Equal($"Hash Collision:\n{typeof(Aa).FullName!.Replace('+', '.')}\n{typeof(BB)}", error?.Message);
        Assert.Equal(typeof(Aa), types.GetType(CVSerializableTypeRegistry.GetTypeHash(typeof(BB))));
    }

    [Fact]
    public void An_imported_registry_lends_its_names_but_not_its_factories()
    {
        var lender = new Types();
        lender.Register(typeof(Aa), () => new Aa { Text = "made" });
        CVSerializableTypeRegistry borrower = new Types().Import(lender);

        Assert.Equal(typeof(Aa), borrower.GetType(lender.GetHash(typeof(Aa))!.Value));
        Assert.Equal(lender.GetHash(typeof(Aa)), borrower.GetHash(typeof(Aa)));
        Assert.Equal("made", ((Aa)lender.CreateInstance(typeof(Aa))!).Text);
        Assert.Null(((Aa)borrower.CreateInstance(typeof(Aa))!).Text);
        Assert.Equal("recursive import", Assert.Throws<InvalidOperationException>(() => lender.Import(borrower)).Message);
    }

    [Fact]
    public void Optional_values_start_without_one() => Assert.Null(SerializableTypes.Instance.CreateInstance(typeof(int?)));

    [Fact]
    public void Integers_of_variable_length_come_back()
    {
        (long Value, string Signed, string Unsigned)[] rows =
        [
            (0, "00", "00"), (63, "3F", "3F"), (64, "C000", "40"), (100, "E400", "64"), (-1, "7F", "FFFFFFFF0F"), (-64, "40", "C0FFFFFF0F"),
            (int.MaxValue, "FFFFFFFF07", "FFFFFFFF07"), (int.MinValue, "8080808078", "8080808008"),
        ];
        foreach ((long value, string signed, string unsigned) in rows)
        {
            Assert.Equal(signed, Bytes(writer => SerializationHelpers.Write7BitEncodedInt32(writer, (int)value)));
            Assert.Equal((int)value, SerializationHelpers.Read7BitEncodedInt32(Reader(signed)));
            Assert.Equal(unsigned, Bytes(writer => SerializationHelpers.Write7BitEncodedUInt32(writer, (uint)value)));
            Assert.Equal((uint)value, SerializationHelpers.Read7BitEncodedUInt32(Reader(unsigned)));
        }
        const string longest = "FFFFFFFFFFFFFFFFFF01";
        Assert.Equal(longest, Bytes(writer => SerializationHelpers.Write7BitEncodedUInt64(writer, ulong.MaxValue)));
        Assert.Equal(ulong.MaxValue, SerializationHelpers.Read7BitEncodedUInt64(Reader(longest)));

        var error = Assert.Throws<InvalidDataException>(() => SerializationHelpers.Read7BitEncodedInt32(Reader("FFFFFFFFFF00")));
        Assert.Equal("Invalid 7bit encoded int.", error.Message);
    }

    private static string Bytes(Action<BinaryWriter> write)
    {
        var stream = new MemoryStream();
        write(new BinaryWriter(stream));
        return Convert.ToHexString(stream.ToArray());
    }

    private static BinaryReader Reader(string bytes) => new(new MemoryStream(Convert.FromHexString(bytes)));

    private sealed class Types : CVSerializableTypeRegistry;

    private class Aa
    {
        public string? Text;
    }

    private class BB;
}
