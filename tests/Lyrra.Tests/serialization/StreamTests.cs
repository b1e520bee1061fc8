using System;
using System.Collections.Generic;
using System.IO;
using System.Text;
using CV.Core;
using CV.Serialization;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class StreamTests
{
    [Fact]
    public void Lists_and_dictionaries_come_back_from_a_plain_stream()
    {
        var stream = new MemoryStream();
        var writer = new BinaryWriter(stream);
        writer.Write(new List<Word> { new() { Text = "a" }, new() { Text = "b" } });
        writer.Write(new Dictionary<int, Word> { [7] = new() { Text = "c" } });
        writer.Write(new Dictionary<int, int> { [1] = 2 });
        writer.Write(new Dictionary<string, bool> { ["yes"] = true });
        writer.Write(new Dictionary<string, string> { ["key"] = "value" });
        Assert.Equal("02000000016101620100000007000000", Convert.ToHexString(stream.ToArray()[..16]));

        stream.Position = 0;
        var reader = new BinaryReader(stream);
        Assert.Equal(["a", "b"], reader.ReadList<Word>().ConvertAll(word => word.Text));
        Assert.Equal("c", reader.ReadIntKeyDictionary<Word>()[7].Text);
        Assert.Equal(2, reader.ReadIntKeyDictionary()[1]);
        Assert.True(reader.ReadStringBoolDictionary()["yes"]);
        Assert.Equal("value", reader.ReadStringStringDictionary()["key"]);

        var error = Assert.Throws<NullReferenceException>(() => writer.Write(new Dictionary<int, Word> { [1] = null! }));
        Assert.Equal("dictionary_ contains null value", error.Message);
    }

    [Fact]
    public void A_stream_encodes_what_is_written_and_decodes_what_is_read()
    {
        Base64Stream encoder = Base64Stream.CreateWriteStream();
        encoder.Write("hello"u8.ToArray(), 0, 5);
        encoder.WriteByte((byte)'!');
        encoder.WriteByte((byte)'?');
        Assert.Equal(7, encoder.Position);
        Assert.Equal("aGVsbG8hPw==", encoder.GetBase64EncodedData());

        Base64Stream decoder = Base64Stream.CreateReadStream("aGVs bG8h\nPw==");
        Assert.Equal('h', decoder.ReadByte());
        Assert.Equal("ello!?", new StreamReader(decoder, Encoding.ASCII).ReadToEnd());
        Assert.Equal(-1, decoder.ReadByte());
        Assert.Equal(7, decoder.Position);
    }

    [Fact]
    public void Json_is_read_by_key_with_the_types_default_for_what_is_not_there()
    {
        var reader = new JSONReader(
            path => $$"""{ "path": "{{path}}", "height": 40, "scale": 1.5, "open": true, "tabs": [ { "name": "a" } ], }""");
        object? data = reader.GetDataFromFile("menu");

        Assert.Equal("menu", reader.GetValueFromData<string>(data, "path"));
        Assert.Equal(40, reader.GetValueFromData<int>(data, "height"));
        Assert.Equal(1.5f, reader.GetValueFromData<float>(data, "scale"));
        Assert.True(reader.GetValueFromData<bool>(data, "open"));
        Assert.Equal("a", reader.GetValueFromData<string>(reader.GetArrayFromData<object>(data, "tabs")![0], "name"));

        Assert.Equal(0, reader.GetValueFromData<int>(data, "path"));
        Assert.Null(reader.GetValueFromData<string>(data, "height"));
        Assert.Null(reader.GetArrayFromData<object>(data, "missing"));
        Assert.Equal(2, reader.GetJSONs(["a", "b", "c"], 1, 2).Count);
        Assert.StartsWith("Index out of Range: 1.", Assert.Throws<IndexOutOfRangeException>(() => reader.GetJSONs(["a"], 0, 1)).Message);
    }

    private sealed class Word : IStreamSerializable
    {
        public string Text = "";

        public void Serialize(BinaryWriter writer) => writer.Write(Text);

        public void Deserialize(BinaryReader reader) => Text = reader.ReadString();
    }
}
