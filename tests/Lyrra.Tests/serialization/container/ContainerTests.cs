/*
 * Checks the stored form of objects from both sides: fixed hex texts pin the bytes that
 * CVSerializer writes, and round trips show that CVDeserializer restores values, shared references
 * and very deep graphs. Tests go through Write and Read, which both use the TestTypes registry, so
 * a type has to be known there before it can appear in a case. Objects without value equality are
 * compared by writing them a second time and comparing bytes.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

/// <summary>Objects that were written can be read again, and their bytes stay what they are in saves and stories.</summary>
public class ContainerTests
{
    /// <summary>A # stands for the hash of the object's type.</summary>
    private static readonly (object? Object, string Bytes)[] _containers =
    [
        (null, "04 0000 0000 00000000 00000000 F0FF"),
        ("abc", "04 0000 0000 01000000 03616263 00000000 F1FF 00000000"),
        (new List<int> { 1, 2, 3 },
            "04 0100 F1B4B10A 0000 00000000 01000000 12000000 0000 0300 F8FF 01000000 02000000 03000000 FFFF 00000000"),
        (new List<int>(), "04 0100 F1B4B10A 0000 00000000 01000000 04000000 0000 0000 FFFF 00000000"),
        (new List<string?> { "a", null, "a" },
            "04 0100 # 0000 01000000 0161 01000000 10000000 0000 0300 00000000 FFFFFF7F 00000000 FFFF 00000000"),
        (new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 },
            "04 0100 EEAE5FD7 0000 02000000 0161 0162 01000000 16000000 0000 0200 F8FF 00000000 01000000 01000000 02000000 FFFF 00000000"),
        (new[,] { { 1, 2, 3 }, { 4, 5, 6 } },
            "04 0100 # 0000 00000000 01000000 20000000 0000 0600 02 03 F8FF "
            + "01000000 02000000 03000000 04000000 05000000 06000000 FFFF 00000000"),
        (new byte[] { 7, 8 }, "04 0000 0000 00000000 01000000 08000000 ECFF 02000000 0708 FFFF 00000000"),
        (Colors.Red | Colors.Green, "04 0100 # 0000 01000000 0A5265642C20477265656E 00000000 0000 00000000"),
        (new Point { X = 1, Y = -1 }, "04 0100 # 0000 00000000 00000000 0000 0100 FFFF"),
        (new Versioned { Age = 5 },
            "04 0100 # 0100 0000 03 01000000 03416765 01000000 0E000000 0000 0100 00000000 F8FF 05000000 FFFF 00000000"),
        (new CV.Core.Random(7),
            "04 0100 F718D597 0000 03000000 0C5F63757272656E7453656564 075F6F6666736574 075F7363616C6172 01000000 2E000000 0000 0300 "
            + "00000000 F7FF 0700000000000000 01000000 F7FF C39EC30000000000 02000000 F7FF FD43FD4300000000 FFFF 00000000"),
    ];

    [Fact]
    public void Objects_are_written_as_these_bytes_and_read_back_from_them()
    {
        foreach ((object? value, string text) in _containers)
        {
            // Null has no type to hash; the 0 is never put in, since the row for null contains no
            // #. BitConverter gives the hash in the machine's byte order, and ToHexString writes
            // it in the same upper case as the table.
            int hash = value == null ? 0 : CVSerializableTypeRegistry.GetTypeHash(value.GetType());
            string expected = text.Replace(" ", "").Replace("#", Convert.ToHexString(BitConverter.GetBytes(hash)));
            Assert.Equal(expected, Convert.ToHexString(Write(value)));

            // Reads the expected bytes rather than those just written, so data from the table
            // itself must be readable. Writing the result again compares its content even for
            // types such as Point or Versioned, and the type check catches a result that would
            // merely produce similar bytes.
            object? read = Read(Convert.FromHexString(expected));
            Assert.Equal(value?.GetType(), read?.GetType());
            Assert.Equal(expected, Convert.ToHexString(Write(read)));
        }
    }

    [Fact]
    public void Every_kind_of_value_comes_back_as_it_was()
    {
        // Limits and odd cases are mixed in: the lowest and highest integers, a negative time
        // span, a leap day, and (Colors)8, which matches no named flag.
        object?[] values =
        [
            true, 'é', (byte)200, (sbyte)-3, (short)-300, (ushort)60000, int.MinValue, uint.MaxValue, long.MinValue, ulong.MaxValue,
            0.1f, 0.1, -12.50m, "text", null, TimeSpan.FromDays(-1), new DateTime(2024, 2, 29), Colors.Green, (Colors)8, new Point(),
        ];
        Assert.Equal(values, (object?[]?)Read(Write(values)));
    }

    [Fact]
    public void Objects_keep_their_ties()
    {
        var child = new Person { Name = "Ann" };
        // Builds a loop: parent, list, child, dictionary, badge and back to parent. The child
        // hangs on two list entries, so the copy must hold one child and not two equal ones. The
        // two people share the name Ann, so a mix-up by name would show.
        var parent = new Person { Name = "Ann", Likes = new List<Base> { new Derived { Likes = child }, new Base { Likes = child } } };
        child.Likes = new Dictionary<object, object> { ["badge"] = new Badge { Number = 3, Owner = parent } };

        var read = (Person)Read(Write(parent))!;
        var list = (List<Base>)read.Likes!;
        var readChild = (Person)list[0].Likes!;
        Assert.IsType<Derived>(list[0]);
        Assert.Same(readChild, list[1].Likes);
        var badge = (Badge)((Dictionary<object, object>)readChild.Likes!)["badge"];
        Assert.Equal(3, badge.Number);
        Assert.Same(read, badge.Owner);
        // The callback after reading must come once per object, even for the child, which is
        // reached by two paths.
        Assert.All([read, readChild, list[0]], person => Assert.Equal(1, person.PostReads));
    }

    [Fact]
    public void No_graph_is_too_deep()
    {
        Person? chain = null;
        // The last person made is the outermost, so Age runs from 99,999 at the head down to 0 at
        // the end, where Likes is null.
        for (int i = 0; i < 100_000; i++) chain = new Person { Age = i, Likes = chain };

        RunOnSmallStack(() =>
        {
            // Reading back and cloning both have to manage without one nested call per link, as
            // 100,000 of them would exhaust the small stack.
            foreach (object? copy in new[] { Read(Write(chain)), CVCloner.Clone(chain, TestTypes.Instance, []) })
            {
                var person = (Person?)copy;
                for (int i = 99_999; i >= 0; i--, person = (Person?)person.Likes) Assert.Equal(i, person!.Age);
                Assert.Null(person);
            }
        });
    }

    private static byte[] Write(object? value) => CVSerializer.Serialize(value, TestTypes.Instance).Bytes!;

    private static object? Read(byte[] bytes) => CVDeserializer.Deserialize(bytes, TestTypes.Instance).Object;

    private static void RunOnSmallStack(Action action)
    {
        // An exception that leaves a thread ends the whole process, so it is recorded there and
        // asserted here after Join. The stack has 1 << 20 bytes, which is 1 MiB.
        Exception? error = null;
        var thread = new Thread(() => error = Record.Exception(action), 1 << 20);
        thread.Start();
        thread.Join();
        Assert.Null(error);
    }
}
