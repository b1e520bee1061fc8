/*
 * Checks how StoredMembers lists decide what a StoredObject writes, how it converts what it reads,
 * and what scripts may see. Sword extends Item, and its list is built on Item's, so the tests
 * cover inherited members as well. Written runs an object's Serialize against a NameList, which
 * keeps the member names in the order they arrive.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class StoredMembersTests
{
    [Fact]
    public void Members_are_written_as_listed_and_before_those_of_the_base_class_unless_they_hold_their_default()
    {
        // A new sword holds its defaults, so just the member marked Unless.Never is written,
        // although its value is null.
        Assert.Equal(["Always"], Written(new Sword()));

        // Weight is 0 here and still written, because its listed default is 1. Charges stays null
        // and is left out. Name comes last, as it belongs to the base class.
        var sword = new Sword { Name = "Sting", Weight = 0, Damage = 7, Element = DayOfWeek.Monday };
        Assert.Equal(["Weight", "Damage", "Element", "Always", "Name"], Written(sword));
    }

    [Fact]
    public void Stored_values_take_the_type_of_their_member()
    {
        ICVSerializable sword = new Sword();
        // Numbers are converted to the member's type: the long 12 becomes an int, the short 3 an
        // int?. Null sets Weight to 0, not to its default 1, and an unknown name is passed over
        // without an exception.
        sword.Deserialize(0, "Damage", 12L);
        sword.Deserialize(0, "Charges", (short)3);
        sword.Deserialize(0, "Weight", null);
        sword.Deserialize(0, "Name", "Sting");
        sword.Deserialize(0, "Unknown", 5);

        var read = (Sword)sword;
        Assert.Equal((12, 3, 0, "Sting"), (read.Damage, read.Charges, read.Weight, read.Name));
        Assert.Throws<InvalidCastException>(() => sword.Deserialize(0, "Name", 5));
        Assert.Throws<OverflowException>(() => sword.Deserialize(0, "Damage", long.MaxValue));
    }

    [Fact]
    public void Scripts_read_the_members_that_have_a_key()
    {
        var sword = new Sword { Name = "Sting" };
        Assert.True(Sword.Stored.Script.TryGet(sword, "name", out object? name));
        Assert.Equal("Sting", name);
        // Scripts get the current value even when it is the default that wouldn't be written.
        // Damage has no script key, so its lookup fails, as does one for null.
        Assert.True(Sword.Stored.Script.TryGet(sword, "weight", out object? weight));
        Assert.Equal(1, weight);
        Assert.False(Sword.Stored.Script.TryGet(sword, "damage", out _));
        Assert.False(Sword.Stored.Script.TryGet(sword, null, out _));
    }

    private static List<string> Written(ICVSerializable instance)
    {
        var names = new NameList();
        instance.Serialize(names);
        return names;
    }

    private class NameList : List<string>, ICVMemberSerializer
    {
        public void SerializeMember(string member, object? instance) => Add(member);
    }

    private class Item : StoredObject
    {
        public string? Name;

        public static readonly StoredMembers<Item> Stored = new() { { "Name", "name", o => ref o.Name } };

        protected override StoredMembers Members => Stored;
    }

    private class Sword : Item
    {
        /// <summary>
        /// Has to agree with the default given in Stored, or a new sword would write its Weight.
        /// </summary>
        public int Weight = 1;
        public DayOfWeek Element = DayOfWeek.Friday;
        public int? Charges;
        public object? Always;

        public int Damage { get; set; }

        /// <summary>
        /// Passing Item.Stored brings in the members and script keys of the base class. Damage is a
        /// property, which can't be returned by ref, so it needs a getter and a setter.
        /// </summary>
        public static new readonly StoredMembers<Sword> Stored = new(Item.Stored)
        {
            { "Weight", "weight", o => ref o.Weight, 1 },
            { "Damage", o => o.Damage, (o, value) => o.Damage = value },
            { "Element", o => ref o.Element, DayOfWeek.Friday },
            { "Charges", o => ref o.Charges },
            { "Always", o => ref o.Always, Unless.Never },
        };

        /// <summary>
        /// Static fields aren't virtual; this override is what makes a Sword use its own list when
        /// it is handled as an Item.
        /// </summary>
        protected override StoredMembers Members => Stored;
    }
}
