/*
 * Checks how script values behave when they are set, linked to each other, saved and loaded. The
 * tests play changes on a PlayedValues and then compare script results, notifications or
 * serialized contents. Much of it turns on the difference between a live value, which goes on
 * following its source, and a plain one that merely equals it.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class PlayedValuesTests
{
    /// <summary>
    /// These are script terms and not values: they are looked up in the scope of a story at the
    /// time they run, so all rows can share them.
    /// </summary>
    private static readonly Term _bag = Name("bag"), _map = Name("map"), _slot = Name("slot"), _hp = Name("hp"), _keys = _map["keys"];

    /// <summary>
    /// Setting "slot" to "hp" makes it follow hp, so a later 9 shows in both. Setting it to 2
    /// afterwards must end that, even though hp is 2 at that moment and nothing seems to change;
    /// the rows repeat this for places in a list and a dictionary. Rows that read a collection
    /// while replacing it, such as swapping "a" and "b", need the old contents to be read before
    /// the new ones are written.
    /// </summary>
    [Fact]
    public void Values_are_what_they_were_set_to()
    {
        (Action<PlayedValues> Play, Term Read, string Result)[] rows =
        [
            (_ => { }, Call("any", _bag, Name("_") == 2), "true"),
            (_ => { }, Call("last", _bag), "2"),
            (_ => { }, Call("reverse", _bag), "[2, 1, 3]"),
            (story => story.Set("bag", Call("reverse", _bag)), _bag, "[2, 1, 3]"),
            (story => story.Set("bag", Name("other")), _bag, "[7, 8]"),
            (story => story.Add("bag", Name("other")), _bag, "[3, 1, 2, 7, 8]"),
            (story => story.Add("bag", Name("other")).SaveAndLoad(), _bag, "[3, 1, 2, 7, 8]"),
            (story => story.Set("slot", Name("other")).Add("bag", _slot), _bag["count"], "5"),

            (story => story.Set("slot", _hp).Set("slot", 2).Set("hp", 9), _slot, "2"),
            (story => story.Set("slot", List(_hp)).Set("slot", List(2)).Set("hp", 9), _slot, "[2]"),
            (story => story.Set("slot", 2).Set("slot", _hp).Set("hp", 9), _slot, "9"),
            (story => story.Set("slot", _hp).Set("slot", _slot).Set("hp", 9), _slot, "9"),
            (story => story.Set("slot", 2).Modify(_bag[0], ("Set", _slot)).Set("slot", _bag[0]), _slot, "2"),
            (story => story.Modify(_bag[2], ("Set", _hp)).Modify(_bag[2], ("Set", 2)).Set("hp", 9), _bag, "[3, 1, 2]"),
            (story => story.Modify(_bag[2], ("Set", _hp)).Set("bag", List(3, 1, 2)).Set("hp", 9), _bag, "[3, 1, 2]"),
            (story => story.Modify(_map["b"], ("Set", _hp)).Modify(_map["b"], ("Set", 2)).Set("hp", 9), _map["b"], "2"),
            (story => story.Set("map", Dict(("a", 1), ("b", _hp), ("c", 3))).Set("hp", 9), _map["b"], "9"),
            (story => story.Set("bag", List(_bag[1], _bag[0], _bag[2])), _bag, "[1, 3, 2]"),
            (story => story.Set("map", Dict(("a", _map["b"]), ("b", _map["a"]))), _map["b"], "1"),
            (story => story.Set("slot", List(Call("reverse", _bag))).Set("bag", List()), _slot, "[[2, 1, 3]]"),

            (story => story.Set("slot", _bag[0]).Modify(_bag, ("Sub", _slot)), _slot, "3"),
            (story => story.Add("bag", _bag["last"]).Set("bag", Call("reverse", _bag)), _bag, "[2, 2, 1, 3]"),
            (story => story.Set("slot", List(_bag[0])).Add("power", _bag[0]).Set("bag", List()), List(_slot, Name("power")), "[[3], 4]"),

            (story => story.Modify(_map, ("Sub", "b")).Modify(_map["d"], ("Set", 4)), _keys, "[\"a\", \"c\", \"d\"]"),
            (story => story.Modify(_map, ("Sub", "a")).Modify(_map["a"], ("Set", 1)).SaveAndLoad(), _keys, "[\"b\", \"c\", \"a\"]"),
            (story => story.Set("map", Dict(("d", 1), ("c", 1), ("a", 1))), _keys, "[\"a\", \"c\", \"d\"]"),
        ];
        // The last rows are about the order of keys: one that stays keeps its place and a new one
        // goes to the end. From a, b, c, setting d, c, a gives a, c, d, while removing "a" and
        // setting it again gives b, c, a.
        for (int row = 0; row < rows.Length; row++)
        {
            // A new story for each row, so that no row sees the changes of another. The row number
            // stands on both sides of the comparison to name the row that failed.
            var story = new PlayedValues();
            rows[row].Play(story);
            Assert.Equal($"row {row}: {rows[row].Result}", $"row {row}: {Scripts.Outcome(rows[row].Read, story.Scope)}");
        }
    }

    [Fact]
    public void An_equal_live_value_comes_without_an_event_and_is_followed()
    {
        var story = new PlayedValues();
        var hp = (ISettable)story.Values["hp"];
        var map = (DictionaryValue)story.Values["map"];
        // Both places hold 2, the same as hp, so linking them changes no visible value.
        foreach (IValue place in (IValue[])[((ListValue)story.Values["bag"])[2], map["b"]])
        {
            Notes notes = new Notes().Take(story.Values.OnChange, "values").Take(((IBindable)place).OnChange, "place");
            place.Set(hp);
            Assert.Equal("", notes.Read());
            hp.Set(9);
            // Sorted, because the order in which the two events arrive isn't part of the check.
            Assert.Equal("place values", string.Join(' ', notes.Read().Split(' ').Order()));
            hp.Set(2);
            notes.Read();
            // The plain 2 is equal again and tells nothing, but it cuts the link: the next change
            // of hp is told by the collection alone, and the place keeps 2.
            place.Set(2L);
            Assert.Equal("", notes.Read());
            hp.Set(9);
            Assert.Equal(("values", 2L), (notes.Read(), place.Get()));
            // Back to 2, so that the second place starts out equal as well.
            hp.Set(2);
        }

        // Another value may work on the same dictionary.
        map.Remove("a");
        new DictionaryValue(map.Get(), "SIM").Set("d", 4L);
        // The new key stands behind those that are left, not in the gap of the removed "a".
        Assert.Equal(["b", "c", "d"], map.Get().Keys.Cast<string>());
    }

    [Fact]
    public void Payloads_stay_what_they_were()
    {
        PlayedValues first = new(), second = new(), third = new();
        var given = new Dictionary<string, object?> { ["hp"] = 7L };
        foreach (PlayedValues story in (PlayedValues[])[first, second]) story.Values.LoadSerializedValues(given);
        // What was loaded must show at once in a payload taken before any other change. The count
        // of 1 shows that loading added nothing to the dictionary given.
        Dictionary<string, object?> pending = first.Values.GetSerializedValues();
        Rows.AreEqual((7L, first.Values["hp"].Get()), (7L, second.Values["hp"].Get()), (7L, pending["hp"]), (1, given.Count));

        first.Add("bag", 4).Add("power", 5).Modify(_map, ("Sub", "a"));
        Dictionary<string, object?> payload = first.Values.GetSerializedValues();
        // Two rounds, because the first story and both readers change their values after the
        // payload was taken. If any of them shared a list or dictionary with it, the second
        // loading would give other results.
        foreach (int _ in (int[])[1, 2])
        {
            first.Add("bag", 6).Add("power", 5).Set("map", Dict());
            foreach (PlayedValues story in (PlayedValues[])[second, third])
            {
                story.Values.LoadSerializedValues(payload);
                Scripts.Give(
                    story.Scope, (_bag, "[3, 1, 2, 4]"), (Name("power"), "6"), (_keys, "[\"b\", \"c\"]"), (_hp, "7"));
                story.Add("bag", 9).Add("power", 1);
            }
        }
        // 1 at the start, 5 before the payload and 5 in each of two rounds make 16, so the
        // readers' own additions didn't reach the first story.
        Assert.Equal(16L, first.Values["power"].Get());
    }

    [Fact]
    public void Modifiers_end_with_their_tokens_wherever_they_were_loaded()
    {
        var token = new SerializableCallbackToken();
        PlayedValues first = new(), second = new();
        ((IModifiedValue)first.Values["power"]).Add(5L, null, 0, null, token);
        byte[]? saved = null;
        for (int i = 0; i < 3; i++)
        {
            // Token and values are written in one list, so that the modifier read back still
            // belongs to the token read back with it.
            byte[] bytes = CVSerializer.Serialize(new List<object?> { token, first.Values }, SerializableTypes.Instance)!;
            var read = CVDeserializer.Deserialize<List<object?>>(bytes, SerializableTypes.Instance)!;
            (token, first) = ((SerializableCallbackToken)read[0]!, new PlayedValues((ValueCollection)read[1]!));
            // The first round compares the bytes with themselves; the later ones show that saving
            // what was loaded gives the same bytes.
            Assert.Equal(saved ??= bytes, bytes);
            Assert.Equal(6L, first.Values["power"].Get());
        }
        second.Values.LoadSerializedValues(first.Values.GetSerializedValues());
        Assert.Equal(6L, second.Values["power"].Get());

        // The save is made for its effect on the values, not for its bytes: StartOver takes up the
        // 7 that it recorded.
        first.Add("power", 1).Save();
        first.StartOver();
        Assert.Equal(7L, first.Values["power"].Get());
        ((IModifiedValue)first.Values["power"]).Sub(1L, null, 0, null, null);
        // Ends just the 5 that was added with the token. The first story has 1 + 5 + 1 - 1 = 6 and
        // falls to 1; the second, which got the modifier through a payload, falls from 6 to 1 too.
        token.Invoke();
        Assert.Equal((1L, 1L), (first.Values["power"].Get(), second.Values["power"].Get()));
    }

    [Fact]
    public void Members_of_a_family_stand_in_the_order_of_its_ids()
    {
        var story = new PlayedValues();
        // Read out of order on purpose: the ids say 1, 2, 3, and that order must win over the
        // order of making.
        foreach (long id in (long[])[3, 1, 2]) story.Read("family", id);
        Assert.Equal([1L, 2L, 3L], story.Members("family"));
        // The ids are now 1, 3, 4: member 2 goes with its id, and 4 appears once it is read.
        story.Add("ids", 4).Modify(Name("ids"), ("Sub", 2));
        story.Read("family", 4);
        Assert.Equal([1L, 3L, 4L], story.Members("family"));

        // Without ids the members stand in the order they were made, be it by reading, as 5, or by
        // setting, as 6.
        story.Read("open", 5);
        story.Modify(Name("open")[6]["n"], ("Set", 1));
        Assert.Equal([5L, 6L], story.Members("open"));
        // 6 is back without being read again, and 5 still stands before it.
        story.SaveAndLoad().Read("open", 5);
        Assert.Equal([5L, 6L], story.Members("open"));
    }

    /// <summary>
    /// Setting such a list works; it is the save that fails. The rows put the length in a list, in
    /// an array inside another list and in a dictionary, and the message must name the value that
    /// holds it.
    /// </summary>
    [Fact]
    public void A_list_that_is_too_long_fails_the_save_by_name()
    {
        (string Name, object Long)[] rows =
        [
            ("bag", Enumerable.Repeat((object?)1L, 70_000).ToList()),
            ("slot", new List<object?> { Enumerable.Repeat(1L, 70_000).ToArray() }),
            ("map", Enumerable.Range(0, 70_000).ToDictionary(i => (object)(long)i, i => (object?)i)),
        ];
        foreach ((string name, object content) in rows)
        {
            var story = new PlayedValues();
            ((ISettable)story.Values[name]).Set(content);
            Assert.Contains($" 70000 entries of {name}:", Assert.Throws<TooManyEntriesException>(() => story.Save()).Message);
        }
        // For a value inside another collection the name is the whole path, joined by a dot.
        var nested = new PlayedValues();
        ((ISettable)nested.Values["stats"].ScriptGet("notes")!).Set(rows[0].Long);
        Assert.Contains(" stats.notes:", Assert.Throws<TooManyEntriesException>(() => nested.Save()).Message);
    }
}
