/*
 * Applies the same random changes to a PlayedValues story and to plain fields that serve as its
 * model, then compares both as text after each step. Play changes the model directly and the story
 * through Modify or an effect, while SaveAndLoad touches only the story, whose text must then stay
 * the same. The two Describe paths have to format and order things identically, or equal states
 * would be reported as different. The fields must start with the contents of a new PlayedValues,
 * since only changes are carried over.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = System.Random;

namespace Lyrra.Tests.Simulation;

/// <summary>Plays at random with values of all kinds, and does the same to plain variables beside them.</summary>
public class RandomPlayTests
{
    private static readonly string[] _keys = ["a", "b", "c", "d", "e"];
    private static readonly string[] _operations = ["Add", "Mul", "Set"];

    /// <summary>
    /// A list of pairs, not a dictionary, because the order of the entries is part of the compared
    /// text.
    /// </summary>
    private readonly List<(string Key, object? Value)> _map = [("a", 1L), ("b", 2L), ("c", 3L)];
    /// <summary>
    /// Kept sorted by ascending priority, with equal priorities in order of arrival, as Describe
    /// applies them from first to last.
    /// </summary>
    private readonly List<(string Op, long Operand, long Priority, string ID)> _modifiers = [];
    private readonly List<object?> _bag = [3L, 1L, 2L];
    private readonly List<long> _ids = [1, 2, 3];
    /// <summary>
    /// Holds a number for each id in _ids; Describe looks all of them up, so both must be changed
    /// together.
    /// </summary>
    private readonly Dictionary<long, long> _family = new() { [1] = 0, [2] = 0, [3] = 0 };
    private readonly SortedDictionary<long, long> _open = [];
    private long _hp = 2;
    private object? _slot;

    [Fact]
    public void Values_of_all_kinds_stay_what_a_story_made_of_them()
    {
        for (int seed = 0; seed < 40; seed++)
        {
            // The seed fixes the whole sequence of changes, so the seed and step in a failing text
            // are enough to replay it.
            var random = new Random(seed);
            var story = new PlayedValues();
            var model = new RandomPlayTests();
            for (int step = 0; step < 150; step++)
            {
                // About one step in eight saves and loads instead of playing; the model is left
                // alone, so the expected state is that of the step before.
                string done = random.Next(8) == 0 ? SaveAndLoad(story) : model.Play(story, random);
                Assert.Equal($"{seed}/{step} {done}: {model.Describe()}", $"{seed}/{step} {done}: {Describe(story.Values)}");
            }
        }
    }

    private static string SaveAndLoad(PlayedValues story)
    {
        // Only values that a story has read are saved.
        _ = story.Values.AllValues;
        byte[] saved = story.Save();
        story.SaveAndLoad();
        // Nothing here reads the values between loading and this second save, so the bytes must
        // match without such a read.
        Assert.Equal(saved, story.Save());
        return "load";
    }

    /// <summary>Makes one change to both, and names it.</summary>
    private string Play(PlayedValues story, Random random)
    {
        // These draws happen before the operation is chosen, even if it ignores them. Adding,
        // removing or reordering a draw changes the rest of the sequence for a seed. Operands run
        // from 1 to 3, ids from 1 to 5.
        long number = random.Next(1, 4), id = random.Next(1, 6);
        string key = _keys[random.Next(_keys.Length)];
        object? content = Content(random, 2);
        // The lower bound of 1 gives index 0 for an empty bag, which is valid for Insert; the
        // cases that need an existing item check the count themselves.
        int index = random.Next(Math.Max(_bag.Count, 1));
        switch (random.Next(19))
        {
            case 0:
                _hp += number;
                return Do("hp", ("Add", number));
            case 1:
                _hp = number;
                return Do("hp", ("Set", number));
            case 2:
                _slot = content;
                return Do("slot", ("Set", content));
            case 3:
                // A list gets the number appended in a new array; any other content, null
                // included, is replaced by the number.
                _slot = _slot is IList list and not IDictionary ? (object?[])[.. list, number] : number;
                return _slot is IList ? Do("slot", ("Add", number)) : Do("slot", ("Set", number));
            case 4 or 5:
                // An array is added item by item, so an empty one adds nothing, while null or a
                // map is added as one item. Insert below puts an array in whole.
                _bag.AddRange(content is object?[] items ? items : [content]);
                return Do("bag", ("Add", content));
            case 6:
                _bag.Insert(index, content);
                return Do("bag", ("Index", (long)index), ("Insert", content));
            case 7 when _bag.Count > 0:
                _bag[index] = content;
                return Do("bag", ("Index", (long)index), ("Set", content));
            case 8 when _bag.Count > 0:
                // Removes the first item that looks the same, not necessarily the one at index:
                // for [3, 1, 3] and index 2, the item at 0 goes.
                _bag.RemoveAt(_bag.FindIndex(item => Describe(item) == Describe(_bag[index])));
                // The story's bag is still unchanged here, so index finds the same item that the
                // model has just removed.
                return Do("bag", ("Sub", story.Values["bag"].ScriptGet(index).UnwrapGettable()));
            case 9:
                object?[] flat = [.. Enumerable.Range(0, random.Next(4)).Select(_ => Content(random, 0))];
                _bag.Clear();
                _bag.AddRange(flat);
                return Do("bag", ("Set", flat));
            case 10:
                _bag.Reverse();
                return Do("bag", ("Set", Call("reverse", Name("bag"))));
            case 11 or 12:
                Put(key, content);
                story.Modify(Name("map")[key], ("Set", Value(content)));
                return $"map.{key} = {Describe(content)}";
            case 13:
                _map.RemoveAll(entry => entry.Key == key);
                return Do("map", ("Sub", key));
            case 14:
                var entries = new Dictionary<object, object?>();
                for (int i = random.Next(4); i > 0; i--) entries[_keys[random.Next(_keys.Length)]] = Content(random, 1);
                // Kept keys hold their places and new ones go to the end: setting a, b, c to
                // entries c, d, a leaves a, c, d.
                _map.RemoveAll(entry => !entries.ContainsKey(entry.Key));
                foreach ((object name, object? value) in entries) Put((string)name, value);
                return Do("map", ("Set", entries));
            case 15:
                string op = random.GetItems(_operations, 1)[0];
                // Finds the first modifier with a higher priority. With priorities 1, 3, 3, 5 a
                // new 3 goes in at index 3; a result of -1 means the end.
                int place = _modifiers.FindIndex(modifier => modifier.Priority > id);
                _modifiers.Insert(place < 0 ? _modifiers.Count : place, (op, number, id, key));
                return Do("power", (op, number), ("Priority", id), ("ID", key));
            case 16:
                _modifiers.RemoveAll(modifier => modifier.ID == key);
                Effects.Make<RemoveModifierEffect>(("Resource", Name("power")), ("ID", key)).Execute(story.Scope);
                return $"power without {key}";
            case 17:
                _open[id] = number;
                story.Modify(Name("open")[id]["n"], ("Set", number));
                return $"open {id} = {number}";
            // The guard itself removes the id, and the case below runs only if it was absent.
            // Drawing 2 with [1, 2, 3] gives [1, 3], and drawing it again gives [1, 3, 2].
            case 18 when _ids.Remove(id):
                _family.Remove(id);
                return Do("ids", ("Sub", id));
            case 18:
                _ids.Add(id);
                _family[id] = number;
                // The id goes into ids before the member's n is set, so family is asked for an id
                // that ids already holds.
                Do("ids", ("Add", id));
                story.Modify(Name("family")[id]["n"], ("Set", number));
                return $"family {id} = {number}";
            default: return "nothing";
        }

        string Do(string target, params (string Member, object? Value)[] members)
        {
            story.Modify(Name(target), Array.ConvertAll(members, member => (member.Member, Script.Nodes.Of(member.Value) as object)));
            return $"{target} {string.Join(' ', members.Select(member => $"{member.Member} {Describe(member.Value)}"))}";
        }
    }

    private void Put(string key, object? value)
    {
        // Replacing in place keeps the entry's position; only a new key goes to the end.
        int place = _map.FindIndex(entry => entry.Key == key);
        if (place < 0) _map.Add((key, value));
        else _map[place] = (key, value);
    }

    /// <summary>Made anew each time, so that equal content is often another object.</summary>
    private static object? Content(Random random, int depth) => random.Next(depth > 0 ? 7 : 4) switch
    {
        0 => null,
        1 => _keys[random.Next(_keys.Length)],
        2 or 3 => (long)random.Next(4),
        4 => new Dictionary<object, object?> { [_keys[random.Next(_keys.Length)]] = Content(random, depth - 1) },
        _ => Enumerable.Range(0, random.Next(3)).Select(_ => Content(random, depth - 1)).ToArray(),
    };

    private string Describe()
    {
        // Starts at 1, the base of power. Add 2, Mul 3 gives (1 + 2) * 3 = 9, and a later Set 2
        // discards that and gives 2.
        long power = 1;
        foreach ((string op, long operand, _, _) in _modifiers)
            power = op == "Add" ? power + operand : op == "Mul" ? power * operand : operand;
        string map = string.Join(", ", _map.Select(entry => $"{entry.Key}: {Describe(entry.Value)}"));
        return $"{_hp} {Describe(_slot)} {Describe(_bag)} {{{map}}} "
            + $"{power} {string.Join(' ', _ids.Select(id => (id, _family[id])))} "
            + string.Join(' ', _open.Select(entry => (entry.Key, entry.Value)));
    }

    private static string Describe(ValueCollection values) =>
        $"{values["hp"]} {Describe(values["slot"])} {Describe(values["bag"])} {Describe(values["map"])} {values["power"]} "
        + $"{Members(values["family"])} {Members(values["open"])}";

    /// <summary>
    /// The cast to long yields the same kind of tuple that the model prints, such as (1, 0).
    /// </summary>
    private static string Members(IGettable family) => string.Join(
        ' ', ((ValueCollectionsByID)family.Get()!).ValueCollections.Select(member => (member.Key, (long)member.Value["n"].Get()!)));

    /// <summary>
    /// Unwrapping first lets the story's value objects and the model's plain contents share this
    /// text. Types are not shown, so an int 2 and a long 2 look alike.
    /// </summary>
    private static string Describe(object? content) => content.UnwrapGettable() switch
    {
        null => "null",
        IDictionary map => $"{{{string.Join(", ", map.DictionaryEntries().Select(entry => $"{entry.Key}: {Describe(entry.Value)}"))}}}",
        IList items => $"[{string.Join(", ", items.Cast<object?>().Select(Describe))}]",
        var plain => $"{plain}",
    };
}
