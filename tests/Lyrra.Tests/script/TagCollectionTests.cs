/*
 * Tests a collection of tags: how texts are split into tags, how one tag or a whole condition is
 * asked for, and how tags leave with the token they were added under. Scripts reach the same
 * collection by index and by call, with conditions that are built from Terms. The last test
 * stores, reads and clones a large collection.
 */
using System;
using System.Linq;
using System.Threading;
using CV.Core;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests;

public class TagCollectionTests
{
    [Fact]
    public void Texts_are_taken_apart_into_clean_tags()
    {
        // Splitting trims the pieces, lowers their case and drops empty ones, but keeps the second
        // b. Tags then lists a repeated tag once.
        var tags = new TagCollection("A,b, C ,,b");
        Assert.Equal(["a", "b", "c", "b"], tags);
        Assert.Equal(["a", "b", "c"], tags.Tags);

        // Takes out one b, not both: of a, b, c, b the first b goes with a, and c, b is left.
        tags.Remove("B, a");
        Assert.Equal(["c", "b"], tags.AllTags);
        tags.AddUnique(["b", "C", null]);
        Assert.Equal(["c", "b", "c"], tags);
        tags.Clear();
        Assert.False(tags.Any);
    }

    [Fact]
    public void An_exclamation_mark_asks_for_absence()
    {
        // A leading mark turns the question round, so !green is true because green is missing. The
        // mark alone is true as well, while an empty text or null is false.
        TagCollection tags = new("red", "!blue");
        (string? Tag, bool Expected)[] cases =
            [("Red ", true), ("!red", false), ("!green", true), ("!", true), ("", false), (null, false), ("!blue", true), (" !blue", true)];
        Assert.All(cases, row => Assert.Equal(row, (row.Tag, tags[row.Tag])));
    }

    [Fact]
    public void Tags_leave_with_their_token()
    {
        TagCollection tags = new("a");
        var token = new CallbackToken();
        // Three tags come in under the token: b, c and a second a. Invoking it removes these three
        // with one change each. Count is attached after the additions, so they don't add to the 3.
        tags.Add("b,c", token);
        tags.Add(["a"], token);
        int changes = 0;
        void Count() => changes++;
        tags.OnChange += Count;

        token.Invoke();
        Assert.Equal(["a"], tags);
        Assert.Equal(3, changes);
    }

    [Fact]
    public void Scripts_ask_for_tags_and_test_conditions()
    {
        var tags = new TagCollection("red,green");
        // Names within a call are read as tags and not as variables: blue is true in the scope,
        // yet red & !blue holds because the collection has no such tag.
        Term red = Name("RED"), blue = Name("blue"), call = Name("tags");
        Script.Scripts.Give(
            Context.Create(ScriptFunctions.Context).Set("tags", tags).Set("blue", true),
            (call["red"], "true"), (call["!red"], "false"), (call.Call(red & !blue), "true"), (call.Call(red & blue | !red), "false"),
            (call[Call("tag_test", red)], "true"), (call.Call(red + 1), "false"),
            (Call("tag_test", red & blue), "tag_test(RED && blue)"),
            (call.Call(red, blue), "! Invalid number of arguments to TagCollection.TryInvoke. Expected 2, got 3."));
        Assert.True(tags.Test(new TagTest(red)));
        // The script call above answers the same condition with false, but Test lets the error
        // through.
        Assert.ThrowsAny<Exception>(() => tags.Test(new TagTest(red + 1)));
    }

    [Fact]
    public void Any_number_of_tags_is_stored_and_copied_on_a_small_stack()
    {
        var tags = new TagCollection(Enumerable.Range(0, 100_000).Select(i => i.ToString()));
        SerializableTypes types = SerializableTypes.Instance;
        TagCollection? read = null, copy = null;
        // The stack has 1 << 20 bytes, so code that went one call deeper for each of the 100,000
        // tags would overflow it. Join comes before the comparisons, since the thread sets both
        // results.
        var thread = new Thread(() =>
        {
            read = CVDeserializer.Deserialize<TagCollection>(CVSerializer.Serialize(tags, types).Bytes, types);
            copy = CVCloner.Clone(tags, types, Array.Empty<object>());
        }, 1 << 20);
        thread.Start();
        thread.Join();
        Assert.Equal(tags, read!);
        Assert.Equal(tags, copy!);
    }
}
