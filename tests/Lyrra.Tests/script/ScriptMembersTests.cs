/*
 * Checks the tables through which scripts read, set and call the members of an object. Door
 * declares such a table and answers ScriptTryGet from it, Gate builds its own table on Door's, and
 * Chest takes its script members from the table that also describes its stored field. The tables
 * are static, so what has to be kept for one object lives in that object's _kept field, which is
 * handed by reference to the lookup.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class ScriptMembersTests
{
    [Fact]
    public void Values_are_read_anew_and_member_objects_are_kept()
    {
        var door = new Door { Guests = { "Ann" } };
        Assert.Equal(1, door.ScriptGet("count"));
        door.Guests.Add("Bob");
        Assert.Equal(2, door.ScriptGet("count"));
        // A value such as count runs its delegate on each read, but these entries must give the
        // same object again. Reading party asks the same door for visitors from within its own
        // delegate, so one lookup keeps an object while another is still under way.
        string[] kept = ["party", "color", "knock", "guests", "visitors"];
        foreach (string key in kept) Assert.Same(door.ScriptGet(key), door.ScriptGet(key));
        Assert.NotSame(door.ScriptGet("knock"), new Door().ScriptGet("knock"));
        Assert.False(door.ScriptTryGet("Color", out _));
        Assert.False(door.ScriptTryGet(null, out _));

        // A value that isn't there yet is asked for again.
        Assert.True(door.ScriptTryGet("owner", out object? owner));
        // True means that the name exists, even when its value is null.
        Assert.Null(owner);
        door.Owner = "Cid";
        Assert.Equal("Cid", door.ScriptGet("owner"));
    }

    [Fact]
    public void Scripts_set_call_and_watch_members()
    {
        var door = new Door();
        // Color is a string, so the number is converted to "5" before the setter's delegate gets
        // it.
        Assert.True(door.ScriptSet("color", 5));
        Assert.Equal("5", door.Color);
        Assert.Equal("attic", ((IScoped)door.ScriptGet("color")!).Scope);
        Assert.False(door.ScriptSet("count", 5));

        // Omitted arguments take the defaults that the method declares.
        Assert.Equal("knock 3", door.ScriptInvoke("knock"));
        Assert.Equal("knock 7", door.ScriptInvoke("knock", "7"));
        // Two nulls are two arguments, so args.Length is 2. Read as a value, the same entry gives
        // the number of guests, here 0.
        Assert.Equal("called with 2", door.ScriptInvoke("guests", null, null));
        Assert.Equal(0, door.ScriptGet("guests").UnwrapGettable());
        Assert.False(((IScriptInvokable)door.ScriptGet("admit")!).EvaluateArgs);
    }

    [Fact]
    public void A_derived_class_adds_members_and_replaces_them()
    {
        var gate = new Gate();
        // Read through Gate's table here and through Door's at the end. Both work on the same
        // _kept array, so an inherited entry must find its object in the same place from either
        // table.
        object? color = gate.ScriptGet("color");
        Assert.Equal(-1, gate.ScriptGet("count"));
        // The entry is inherited, but the method it takes from the object is Gate's override.
        Assert.Equal("loud knock 3", gate.ScriptInvoke("knock"));
        Assert.Same(gate.ScriptGet("lock"), gate.ScriptGet("lock"));
        Assert.Same(color, gate.ReadAsDoor("color"));
    }

    [Fact]
    public void One_table_describes_what_is_stored_and_what_scripts_read()
    {
        var chest = new Chest { Gold = 7 };
        Assert.Equal(7, chest.ScriptGet("gold"));
        Assert.Equal("7 coins", chest.ScriptInvoke("describe", "coins"));
        Assert.Same(chest.ScriptGet("describe"), chest.ScriptGet("describe"));
        Assert.Single(Chest.Stored);

        // A table of values alone needs no field; what has to be kept does.
        Assert.True(Chest.Stored.Script.TryGet(chest, "gold", out _));
        Assert.Throws<InvalidOperationException>(() => Chest.Stored.Script.TryGet(chest, "describe", out _));
    }

    private class Door : IScriptInspectable
    {
        /// <summary>
        /// Gate hands this table to the constructor of its own, so an entry added here shows up
        /// there too, unless Gate names it again as it does with count.
        /// </summary>
        protected static readonly ScriptMembers<Door> DoorMembers = new ScriptMembers<Door>()
            .Value("count", door => door.Guests.Count)
            .Settable("color", door => door.Color, (door, value) => door.Color = value, _ => "attic")
            .Function("knock", door => door.Knock)
            .Function("admit", door => door.Admit, evaluateArgs: false)
            .Callable("guests", door => door.Guests.Count, (_, args) => "called with " + args.Length)
            .Kept("party", door => new[] { door.ScriptGet("visitors") })
            .Kept("visitors", _ => new object())
            .Kept("owner", door => door.Owner);

        /// <summary>
        /// Starts as null and is passed by ref, so a lookup can put an array here. It belongs to
        /// one object, which is why two doors give different knock objects. Gate must pass this
        /// same field and not one of its own.
        /// </summary>
        protected object?[]? _kept;

        public List<string> Guests { get; } = [];
        public string Color { get; set; } = "red";
        public string? Owner { get; set; }

        public virtual string Knock(int times = 3) => "knock " + times;

        public int Admit(params object?[] args) => args.Length;

        public virtual bool ScriptTryGet(object? key, out object? result) => DoorMembers.TryGet(this, ref _kept, key, out result);
    }

    private class Gate : Door
    {
        private static readonly ScriptMembers<Gate> _members = new ScriptMembers<Gate>(DoorMembers)
            .Value("count", _ => -1)
            .Kept("lock", _ => new object());

        public override string Knock(int times = 3) => "loud " + base.Knock(times);

        public override bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);

        /// <summary>
        /// Goes round the override, so that DoorMembers answers for a Gate.
        /// </summary>
        public object? ReadAsDoor(string key) => base.ScriptTryGet(key, out object? result) ? result : null;
    }

    private class Chest : StoredObject, IScriptInspectable
    {
        /// <summary>
        /// The first entry joins the stored name, the name for scripts and a reference to the
        /// field. The second adds members for scripts alone, which is why Stored still counts one
        /// entry.
        /// </summary>
        public static readonly StoredMembers<Chest> Stored = new()
        {
            { "Gold", "gold", chest => ref chest.Gold },
            new ScriptMembers<Chest>().Function("describe", chest => chest.Describe),
        };

        private object?[]? _kept;

        public int Gold;

        protected override StoredMembers Members => Stored;

        public string Describe(string unit) => $"{Gold} {unit}";

        public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, ref _kept, key, out result);
    }
}
