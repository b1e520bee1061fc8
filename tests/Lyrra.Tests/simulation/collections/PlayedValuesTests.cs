using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Content;
using Lyrra.Tests.Script;
using Xunit;
using static Lyrra.Content.Terms;

namespace Lyrra.Tests.Simulation;

public class PlayedValuesTests
{
    private static readonly Term _keys = Name("map")["keys"];

    [Fact]
    public void Values_are_what_they_were_set_to()
    {
        (Action<PlayedValues> Play, Term Read, string Result)[] rows =
        [
            (_ => { }, Call("any", Name("bag"), Name("_") == 2), "true"),
            (_ => { }, Call("last", Name("bag")), "2"),
            (_ => { }, Call("reverse", Name("bag")), "[2, 1, 3]"),
            (story => story.Set("bag", Call("reverse", Name("bag"))), Name("bag"), "[2, 1, 3]"),
            (story => story.Set("bag", Name("other")), Name("bag"), "[7, 8]"),
            (story => story.Add("bag", Name("other")), Name("bag"), "[3, 1, 2, 7, 8]"),
            (story => story.Add("bag", Name("other")).SaveAndLoad(), Name("bag"), "[3, 1, 2, 7, 8]"),
            (story => story.Set("slot", Name("other")).Add("bag", Name("slot")), Name("bag")["count"], "5"),

            (story => story.Set("slot", Name("hp")).Set("slot", 2).Set("hp", 9), Name("slot"), "2"),
            (story => story.Set("slot", List(Name("hp"))).Set("slot", List(2)).Set("hp", 9), Name("slot"), "[2]"),
            (story => story.Set("slot", 2).Set("slot", Name("hp")).Set("hp", 9), Name("slot"), "9"),
            (story => story.Set("slot", Name("hp")).Set("slot", Name("slot")).Set("hp", 9), Name("slot"), "9"),
            (story => story.Set("slot", 2).Modify(Name("bag")[0], ("Set", Name("slot"))).Set("slot", Name("bag")[0]), Name("slot"), "2"),
            (story => story.Modify(Name("bag")[2], ("Set", Name("hp"))).Modify(Name("bag")[2], ("Set", 2)).Set("hp", 9), Name("bag"), "[3, 1, 2]"),
            (story => story.Modify(Name("bag")[2], ("Set", Name("hp"))).Set("bag", List(3, 1, 2)).Set("hp", 9), Name("bag"), "[3, 1, 2]"),
            (story => story.Modify(Name("map")["b"], ("Set", Name("hp"))).Modify(Name("map")["b"], ("Set", 2)).Set("hp", 9), Name("map")["b"], "2"),
            (story => story.Set("map", Dict(("a", 1), ("b", Name("hp")), ("c", 3))).Set("hp", 9), Name("map")["b"], "9"),
            (story => story.Set("bag", List(Name("bag")[1], Name("bag")[0], Name("bag")[2])), Name("bag"), "[1, 3, 2]"),
            (story => story.Set("map", Dict(("a", Name("map")["b"]), ("b", Name("map")["a"]))), Name("map")["b"], "1"),
            (story => story.Set("slot", List(Call("reverse", Name("bag")))).Set("bag", List()), Name("slot"), "[[2, 1, 3]]"),

            (story => story.Modify(Name("map"), ("Sub", "b")).Modify(Name("map")["d"], ("Set", 4)), _keys, "[\"a\", \"c\", \"d\"]"),
            (story => story.Modify(Name("map"), ("Sub", "a")).Modify(Name("map")["a"], ("Set", 1)).SaveAndLoad(), _keys, "[\"b\", \"c\", \"a\"]"),
            (story => story.Set("map", Dict(("d", 1), ("c", 1), ("a", 1))), _keys, "[\"a\", \"c\", \"d\"]"),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            var story = new PlayedValues();
            rows[row].Play(story);
            Assert.Equal($"row {row}: {rows[row].Result}", $"row {row}: {Scripts.Outcome(rows[row].Read, story.Scope)}");
        }
    }
}
