using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.ExceptionServices;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class CVDeserializerTests
{
    [Fact]
    public void Without_bytes_and_from_an_old_container_there_is_nothing()
    {
        Assert.Null(CVDeserializer.Deserialize([], TestTypes.Instance).Object);
        Assert.Equal(0, CVDeserializer.Base64DecodeAndDeserialize<int>("", TestTypes.Instance));

        byte[] old = CVSerializer.Serialize("text", TestTypes.Instance).Bytes!;
        Assert.Equal("text", CVDeserializer.Deserialize<string>(new MemoryStream(old), TestTypes.Instance));
        old[0] = 3;
        SerializationResult result = CVDeserializer.Deserialize(old, TestTypes.Instance);
        Assert.Null(result.Object);
        Assert.Null(result.Bytes);
    }

    [Fact]
    public void Counts_that_the_data_cannot_hold_fail_before_they_take_memory()
    {
        string[] containers =
        [
            "04 0000 0000 FFFFFF7F", // texts
            "04 0000 0000 01000000 FFFFFFFF07", // the length of a text
            "04 0000 0000 00000000 FFFFFF7F", // objects
            "04 0000 0000 00000000 01000000 FFFFFF7F", // the length of an object
            "04 0000 0000 00000000 01000000 06000000 ECFF FFFFFF7F FFFF 00000000", // the length of a byte array
            "04 0100 F1B4B10A 0000 00000000 01000000 04000000 0000 FFFF FFFF 00000000", // the entries of a list
            "04 0100 # 0000 00000000 01000000 08000000 0000 0100 FF7F FF7F FFFF 00000000", // the lengths of a table
            "04 0100 DCAFFA73 0000 00000000 00000000" + string.Concat(Enumerable.Repeat("0000 E803", 2000)), // lists in lists
        ];
        string table = Convert.ToHexString(BitConverter.GetBytes(CVSerializableTypeRegistry.GetTypeHash(typeof(int[,]))));
        foreach (string container in containers)
        {
            byte[] bytes = Convert.FromHexString(container.Replace(" ", "").Replace("#", table));
            long before = GC.GetAllocatedBytesForCurrentThread();
            Assert.ThrowsAny<Exception>(() => CVDeserializer.Deserialize(bytes, TestTypes.Instance));
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 200_000);
        }
    }

    /// <summary>Raising an error for each of them took seconds.</summary>
    [Theory]
    [InlineData("00000000", "A block has no type id.")]
    [InlineData("02000000 0000", "Unknown Type 0")]
    [InlineData("02000000 0100", "typeID >= Types.Length (Parameter 'typeID')")]
    public void A_multitude_of_blocks_without_a_type_is_one_error(string block, string message)
    {
        const int count = 100_000;
        byte[] bytes = Convert.FromHexString(
            $"04 0100 01020304 0000 00000000 A0860100 {string.Concat(Enumerable.Repeat(block, count))} FFFF 00000000".Replace(" ", ""));
        int raised = 0, thread = Environment.CurrentManagedThreadId;
        AppDomain.CurrentDomain.FirstChanceException += Count;
        Exception? error = Record.Exception(() => CVDeserializer.Deserialize(bytes, TestTypes.Instance));
        AppDomain.CurrentDomain.FirstChanceException -= Count;
        Assert.Equal((message, 1), (error?.Message, raised));

        void Count(object? sender, FirstChanceExceptionEventArgs e)
        {
            if (Environment.CurrentManagedThreadId == thread) raised++;
        }
    }

    /// <summary>Saves get damaged. Whatever stands in them, the reader ends, with an object or with an error.</summary>
    [Fact]
    public void No_damage_brings_the_reader_down()
    {
        byte[] whole = CVSerializer.Serialize(
            new Person
            {
                Name = "Ann",
                Likes = new List<object>
                {
                    new Badge { Number = 3 }, new[,] { { 1 } }, Colors.Red, new Dictionary<string, int> { ["a"] = 1 },
                },
            },
            TestTypes.Instance).Bytes!;
        for (int i = 0; i < whole.Length; i++)
        {
            Record.Exception(() => CVDeserializer.Deserialize(whole[..i], TestTypes.Instance));
            foreach (byte value in (byte[])[0, 1, 127, 128, 0xEB, 0xFF])
            {
                byte[] damaged = [.. whole];
                damaged[i] = value;
                Record.Exception(() => CVDeserializer.Deserialize(damaged, TestTypes.Instance));
            }
        }
    }

    [Fact]
    public void Values_nested_without_end_are_an_error()
    {
        // One text, "Owner", then badge in badge in badge.
        var container = new MemoryStream();
        var writer = new BinaryWriter(container);
        writer.Write(Convert.FromHexString("040100"));
        writer.Write(CVSerializableTypeRegistry.GetTypeHash(typeof(Badge)));
        writer.Write(Convert.FromHexString("000001000000054F776E657200000000"));
        for (int i = 0; i < 1_000_000; i++) writer.Write(Convert.FromHexString("0000010000000000"));

        Exception? error = Record.Exception(() => CVDeserializer.Deserialize(container.ToArray(), TestTypes.Instance));
        Assert.StartsWith("Failed to deserialize member: Badge.Owner", error?.ToString().Split('\n')[0].Split(": ", 2)[1]);
    }

    [Fact]
    public void An_object_decides_whether_it_can_do_without_a_member()
    {
        // An age that is no number is lost with all its bytes read.
        Person Lose(Person person) => Edit(person, "Name", "Age");

        var moody = (Moody)Lose(new Moody { Name = "Ann", Likes = 5 });
        Assert.Equal(["Age"], moody.Lost);
        Assert.Equal(5, moody.Likes);

        var error = Assert.Throws<InvalidOperationException>(() => Lose(new Person { Name = "Ann" }));
        Assert.Equal("Failed to deserialize member: Person.Age", error.Message);
        Assert.IsType<FormatException>(error.InnerException);

        // The error goes on to what refers to the object.
        moody = (Moody)Lose(new Moody { Likes = new Person { Name = "Ann" } });
        Assert.Equal(["Likes"], moody.Lost);
        error = Assert.Throws<InvalidOperationException>(
            () => Lose(new Derived { Likes = new List<object> { new Person { Name = "Ann" } } }));
        Assert.Equal("Failed to deserialize member: Derived.Likes", error.Message);
        Assert.Equal("Failed to deserialize member: Person.Age", error.InnerException?.Message);
    }

    [Fact]
    public void A_value_that_was_read_only_in_part_fails_its_object_whatever_that_accepts()
    {
        byte[] bytes = CVSerializer.Serialize(new Moody { Likes = new Point(), Name = "Ann" }, TestTypes.Instance).Bytes!;
        SerializationSettings settings = new SerializationSettings(TestTypes.Instance).RegisterDeserializeTypeRemoval<Point>();
        Exception? error = Record.Exception(() => CVDeserializer.Deserialize(bytes, settings));
        Assert.Equal("Failed to deserialize member: Moody.Likes", error?.Message);
    }

    [Fact]
    public void Old_type_names_are_read_as_the_settings_say()
    {
        var value = new List<object> { new Base { Name = "Ann" }, new Derived { Name = "Bob" }, new List<int> { 1, 2 } };
        byte[] bytes = CVSerializer.Serialize(value, TestTypes.Instance).Bytes!;
        SerializationSettings settings = new SerializationSettings(TestTypes.Instance)
            .RegisterDeserializeTypeRemoval<Base>()
            .RegisterDeserializeTypeReplacement<Derived, Moody>()
            .RegisterDeserializeTypeReplacement<List<int>, List<long>>()
            .RegisterDeserializeReplacement<Moody>(value => ((Moody)value).Name);

        Assert.Equal([null, "Bob", new List<long> { 1, 2 }], CVDeserializer.Deserialize<List<object?>>(bytes, settings));

        Exception? error = Record.Exception(() => CVDeserializer.Deserialize(bytes, new CVSerializableTypeRegistry()));
        Assert.Equal("Unknown Type 1", error?.Message);
    }

    [Fact]
    public void A_type_that_nothing_uses_may_be_unknown() =>
        Assert.Null(CVDeserializer.Deserialize(Convert.FromHexString("0401000102030400000000000000000000F0FF"), TestTypes.Instance).Object);

    /// <summary>Writes an object and reads it as if one name stood in the place of another.</summary>
    private static Person Edit(Person person, string name, string newName)
    {
        string bytes = Convert.ToHexString(CVSerializer.Serialize(person, TestTypes.Instance).Bytes!);
        string ToHex(string text) => Convert.ToHexString([(byte)text.Length, .. text.Select(letter => (byte)letter)]);
        bytes = bytes.Replace(ToHex(name), ToHex(newName));
        return CVDeserializer.Deserialize<Person>(Convert.FromHexString(bytes), TestTypes.Instance)!;
    }
}
