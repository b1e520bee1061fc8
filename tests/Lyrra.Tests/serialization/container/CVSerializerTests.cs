using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class CVSerializerTests
{
    /// <summary>Objects that can't be written, and the messages from the outermost error to the innermost.</summary>
    private static readonly (object Object, string[] Messages)[] _refused =
    [
        (new Unregistered(), ["Unable to serialize unregistered type: Lyrra.Tests.Serialization.Unregistered"]),
        (new Person { Likes = new Person { Likes = new Unregistered() } },
            ["Failed to Serialize Member: Likes", "Failed to Serialize Member: Likes", "Unable to serialize unregistered type: "]),
        (new List<Unregistered> { null! }, ["Unable to serialize unregistered type: "]),
        (new List<int?> { 1 }, ["Unable to serialize a collection of int?"]),
        (new int[70_000], ["Unable to serialize 70000 entries of one int[]"]),
        (new List<object> { Guid.Empty }, ["Unexpected ValueType: Guid"]),
        (new List<object> { new object() }, ["Unexpected ReferenceType: object"]),
        (new List<object> { "\ud800" }, ["Unable to translate"]),
        (new List<object> { new Versioned(), new Versioned { Version = 2 } }, ["Multiple Versions provided for type: "]),
    ];

    [Fact]
    public void What_could_not_be_read_again_is_refused_with_the_members_that_lead_to_it()
    {
        foreach ((object value, string[] messages) in _refused)
        {
            Exception? error = Record.Exception(() => CVSerializer.Serialize(value, TestTypes.Instance));
            foreach (string message in messages)
            {
                Assert.StartsWith(message, error?.Message);
                error = error?.InnerException;
            }
            Assert.Null(error);
        }
    }

    [Fact]
    public void CanSerialize_tells_beforehand()
    {
        var itself = new List<object>();
        itself.Add(itself);
        var dictionary = new Dictionary<object, object> { [1] = itself };
        object?[] accepted = [null, 1, "😀", Colors.Red, new Person(), new Point(), itself, dictionary];
        Assert.All(accepted, value => Assert.True(CVSerializer.CanSerialize(value, TestTypes.Instance)));

        // A member's value shows only when the object is written, and so do the versions.
        IEnumerable<object> refused = _refused.Select(row => row.Object)
            .Where(value => value is not (Person { Likes: not null } or List<object> { Count: 2 }));
        Assert.All(refused, value => Assert.False(CVSerializer.CanSerialize(value, TestTypes.Instance)));
        Assert.All(refused, value => Assert.False(CVSerializer.CanSerialize(new object[] { value }, TestTypes.Instance)));
    }

    [Fact]
    public void A_text_that_nobody_translated_is_left_out_of_containers_but_not_of_copies()
    {
        var text = LocalizedString.Invalid("raw");
        Assert.False(CVSerializer.CanSerialize(text, SerializableTypes.Instance));
        Assert.True(CVSerializer.CanSerialize(new LocalizedString("id", [5]), SerializableTypes.Instance));
        Assert.False(CVSerializer.CanSerialize(new LocalizedString("id", [LocalizedString.Empty]), SerializableTypes.Instance));
        Assert.Same(text, CVCloner.Clone(new List<object> { text }, SerializableTypes.Instance, [])![0]);
    }

    [Fact]
    public void Members_are_taken_only_from_objects_that_are_being_written()
    {
        var thief = new Thief();
        CVSerializer.Serialize(thief, new ThiefTypes());
        Assert.Throws<InvalidOperationException>(() => thief.Serializer!.SerializeMember("Late", 1));
    }

    [Fact]
    public void A_replacement_is_written_in_an_objects_place()
    {
        SerializationSettings settings = new SerializationSettings(TestTypes.Instance)
            .RegisterSerializeReplacement<Unregistered>(value => ((Unregistered)value).Name)
            .RegisterSerializeReplacement<Base>(value => value);
        var value = new List<object> { new Unregistered { Name = "Ann" }, new Derived { Name = "Bob" } };

        Assert.True(CVSerializer.CanSerialize(value[0], settings));
        var read = CVDeserializer.Deserialize<List<object>>(CVSerializer.Serialize(value, settings), TestTypes.Instance)!;
        Assert.Equal("Ann", read[0]);
        Assert.Equal("Bob", Assert.IsType<Derived>(read[1]).Name);
    }

    [Fact]
    public void The_settings_choose_stream_validation_and_report()
    {
        var stream = new MemoryStream();
        IEnumerable<Type?>? types = null;
        var settings = new SerializationSettings(TestTypes.Instance)
        {
            StreamFactory = () => stream,
            ValidationCallback = container => types = container.GetSerializedTypes(),
            Report = true,
        };
        SerializationResult result = CVSerializer.Serialize(new Versioned { Name = "Ann" }, settings);

        Assert.Equal(stream.ToArray(), result.Bytes);
        Assert.Equal([typeof(Versioned)], types);
        SerializationReport report = result.Report!.Value;
        Assert.Equal(["Ann", "Name"], report.Strings);
        Assert.Equal((1, 6, 5), (report.HeaderByteCount, report.TypeByteCount, report.VersionByteCount));
        Assert.Equal((13, 22), (report.StringByteCount, report.ReferenceByteCount));
        Assert.Equal(result.Bytes!.Length - 6, report.TotalByteCount);
    }

    private sealed class ThiefTypes : CVSerializableTypeRegistry
    {
        public ThiefTypes() => RegisterObjectType<Thief>();
    }

    private sealed class Thief : StoredObject
    {
        public ICVMemberSerializer? Serializer;

        protected override StoredMembers Members { get; } = new StoredMembers<Thief>();

        public override void Serialize(ICVMemberSerializer serializer) => Serializer = serializer;
    }
}
