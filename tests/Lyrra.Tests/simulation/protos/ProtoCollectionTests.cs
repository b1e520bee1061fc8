/*
 * Checks how maps and lists of definitions appear to scripts, how a list merges with an inherited
 * one, and how schema paths are validated. The merge test reaches the fields of Definition through
 * member references, so that a policy can read a list and also put one where there was none.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class ProtoCollectionTests
{
    [Fact]
    public void Scripts_see_what_a_collection_holds()
    {
        var hello = new ProtoNamed { Name = "hello" };
        var map = new ProtoMap { Name = "greetings", ProtoObjects = new() { ["first"] = hello } };
        var list = new ProtoList { ProtoObjects = [hello] };
        // A map answers to its own name as well as to its keys, and a list to indexes and count. A
        // missing or null key gives false and does not throw.
        Rows.AreEqual(
            ("greetings", map.ScriptGet("name")), (hello, map.ScriptGet("first")), (hello, list.ScriptGet(0)), (1, list.ScriptGetAs<int>("count")),
            (false, new ProtoMap().ScriptTryGet("first", out _)), (false, map.ScriptTryGet(null, out _)),
            ("{}", new ProtoMap().ToString()), ("[]", new ProtoList().ToString()), ("(CV.Ivra.ProtoNamed)", new ProtoNamed().ToString()));
        Assert.Same(map.ProtoObjects, map.UnwrapGettable());
    }

    [Fact]
    public void Lists_merge_with_those_they_inherit()
    {
        (string Expected, ListMergeAttribute Policy)[] rows =
        [
            ("own 1 2", new ListMergeAppendAttribute()), ("1 2 own", new ListMergePrependAttribute()), ("own", new ListMergeReplaceAttribute()),
            ("1 2 own", new ListMergeMemberAttribute(nameof(Definition.Merge))),
        ];
        // This one instance serves every row, so a merge must leave the inherited list as it is.
        var inherited = new Definition { Items = ["1", "2"] };
        foreach ((string expected, ListMergeAttribute policy) in rows)
        {
            // The merge changes the receiving list, so each row starts with a new one. Append puts
            // the inherited items behind "own" and prepend puts them before it.
            var own = new Definition { Items = ["own"] };
            policy.Merge(ItemsOf(own), ItemsOf(inherited));
            Assert.Equal(expected, string.Join(' ', own.Items));
        }
        var empty = new Definition();
        new ListMergeAppendAttribute().Merge(ItemsOf(empty), ItemsOf(new Definition()));
        // Two null lists merge to null, not to an empty list.
        Assert.Null(empty.Items);
        new ListMergeAppendAttribute().Merge(ItemsOf(empty), ItemsOf(inherited));
        Assert.Equal(inherited.Items, empty.Items);
        // The inherited items are copied into a new list. If both shared one, a later change to
        // the heir would alter its parent.
        Assert.NotSame(inherited.Items, empty.Items);
    }

    [Fact]
    public void Paths_of_members_are_checked()
    {
        // The path ".*" is a wildcard, and giving types implies parsing as a type.
        Assert.Equal((true, Parse.As.Type, 2), Facts(new ProtoSchemaAttribute(".*", typeof(ProtoUX), typeof(ProtoBase))));
        Assert.Equal((false, Parse.As.Expression, 0), Facts(new ProtoSchemaAttribute("@name", Parse.As.Expression)));
        // A part that starts with an underscore is refused, at the start of the path and also
        // after a dot.
        Rows.Fail(
            ("ArgumentNullException schema_", () => _ = new ProtoSchemaAttribute(null!, Parse.As.Type)),
            ("InvalidOperationException", () => _ = new ProtoSchemaAttribute("_name", Parse.As.Type)),
            ("InvalidOperationException", () => _ = new ProtoSchemaAttribute("a._name", typeof(string))));
    }

    private static (bool, Parse.As, int) Facts(ProtoSchemaAttribute schema) => (schema.IsWild, schema.ParseAs, schema.ParseTypes.Count);

    private static MemberReference ItemsOf(Definition definition) => MemberReference.Create(definition, nameof(Definition.Items));

    private sealed class Definition
    {
        public List<string>? Items;
        /// <summary>
        /// Read by the member policy, which is given the name of this field. With Prepend it yields
        /// "1 2 own".
        /// </summary>
        public ListMerge Merge = ListMerge.Prepend;
    }
}
