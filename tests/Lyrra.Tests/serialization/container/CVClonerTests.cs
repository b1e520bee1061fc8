using System;
using System.Collections.Generic;
using System.Collections.ObjectModel;
using System.IO;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class CVClonerTests
{
    [Fact]
    public void A_copy_has_the_same_ties_among_its_own_objects()
    {
        var child = new Person { Name = "Ann", Age = 3 };
        var parent = new Person { Name = "Bob", Likes = new Dictionary<object, object> { [child] = new List<object> { child, 7 } } };
        child.Likes = parent;

        Person copy = CVCloner.Clone(parent, TestTypes.Instance, [])!;
        (object key, object value) = Assert.Single((Dictionary<object, object>)copy.Likes!);
        var copiedChild = (Person)key;
        Assert.NotSame(child, copiedChild);
        Assert.Equal([copiedChild, 7], (List<object>)value);
        Assert.Same(copy, copiedChild.Likes);
        Assert.Equal(("Ann", 3, 3), (copiedChild.Name, copiedChild.Age, copiedChild.PostReads));
    }

    [Fact]
    public void The_caller_decides_what_is_shared_replaced_or_left_out()
    {
        Person shared = new(), replaced = new(), replacement = new(), dropped = new();
        var list = new List<object?> { shared, replaced, dropped };

        Assert.Same(shared, CVCloner.Clone(list, TestTypes.Instance, [shared])![0]);
        var clones = new Dictionary<object, object?> { [shared] = shared, [replaced] = replacement, [dropped] = null };
        Assert.Equal([shared, replacement, null], CVCloner.Clone(list, TestTypes.Instance, clones));
        Assert.Equal(3, clones.Count);
    }

    [Fact]
    public void Arrays_keep_their_shape_and_lists_that_write_their_own_bytes_are_copied_by_them()
    {
        var person = new Person { Name = "Ann" };
        Person?[,] copy = CVCloner.Clone(new Person?[,] { { null, person }, { person, null } }, TestTypes.Instance, [])!;
        Assert.Equal((2, 2), (copy.GetLength(0), copy.GetLength(1)));
        Assert.Same(copy[0, 1], copy[1, 0]);
        Assert.Equal("Ann", copy[0, 1]!.Name);

        Assert.Equal([1, 2], CVCloner.Clone(new Pair(1, 2), TestTypes.Instance, []));
        Assert.Equal([[1, 2], [3]], CVCloner.Clone(new List<byte[]> { new byte[] { 1, 2 }, new byte[] { 3 } }, TestTypes.Instance, []));
    }

    [Fact]
    public void What_has_no_members_cannot_be_copied()
    {
        var error = Assert.Throws<InvalidOperationException>(() => CVCloner.Clone(new[] { new object() }, TestTypes.Instance, []));
        Assert.Equal("Unexpected reference type: object", error.Message);
    }

    /// <summary>A list that can't be added to.</summary>
    private sealed class Pair(int first, int second) : ReadOnlyCollection<int>([first, second]), ICVSerializableValue
    {
        public Pair() : this(0, 0) { }

        public void Serialize(BinaryWriter writer)
        {
            writer.Write(this[0]);
            writer.Write(this[1]);
        }

        public void Deserialize(BinaryReader reader) => (Items[0], Items[1]) = (reader.ReadInt32(), reader.ReadInt32());
    }
}
