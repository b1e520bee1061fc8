/*
 * Tests the scopes in which scripts look up names. A Context answers from its own names first and
 * then asks its imports, which may be other scopes or dictionaries. The tests cover hiding and
 * restoring names, getters, and scopes that import each other in circles or form very long chains.
 * EnumContext, which adds the members of an enumeration as names, and NamedValues, which pairs
 * names with values, are tested at the end.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class ContextTests
{
    [Fact]
    public void A_child_scope_sees_hides_and_gives_back_the_names_of_its_parent()
    {
        // A list of names gives them all the same value; the empty name and null in it are passed
        // over.
        Context parent = Context.Create().Set("x", 1).Set(["a", "", null, "b"], 2), child = Context.Create(parent);
        Assert.Equal((1, 2, 2), (child["x"], child["a"], child["b"]));
        child["x"] = 5;
        Assert.Equal((5, 1), (child["x"], parent["x"]));
        // Undefine hides the name in the child, although the parent still has it. Setting it ends
        // that, and Clear removes what the child itself holds on the name, so the parent's 1 shows
        // again.
        child.Undefine("x");
        Assert.False(child.TryGet("x", out _));
        Assert.Equal(6, child.Set("x", 6)["x"]);
        Assert.Equal(1, child.Undefine("x").Clear("x")["x"]);

        Assert.True(child.RemoveImport(parent));
        Assert.False(child.RemoveImport(parent));
        Assert.Equal("x not found in Context", Record.Exception(() => child.Get("x"))?.Message);
    }

    [Fact]
    public void The_scope_itself_is_always_a_name()
    {
        // Not even Undefine takes this name away, and the child answers with itself, not with its
        // parent.
        Context parent = Context.Create(), child = Context.Create(parent).Undefine(Context.THIS);
        Assert.Same(child, child.ScriptGet("context"));
        Assert.Equal("context is reserved", Record.Exception(() => child.Set("context", 1))?.Message);
        Rows.Fail(("ArgumentNullException name_", () => child.Set("", 1)));
        Assert.False(child.ScriptTryGet(null, out _) || child.ScriptTryGet(1, out _));
    }

    [Fact]
    public void The_first_import_that_has_a_name_answers_even_with_null()
    {
        var table = new Dictionary<string, object?> { ["x"] = null };
        // The dictionary stands before the scope that sets x to 1, so its null is the answer. It
        // is asked on each lookup, which is why an entry added later is seen. The plain object
        // adds no names and raises no error.
        Context scope = Context.Create(null, table, new object(), Context.Create().Set("x", 1).Set("1", "one"));
        Assert.True(scope.TryGet("x", out object? x));
        Assert.Null(x);
        table["late"] = 3;
        Assert.Equal((3, "one"), (scope["late"], scope["1"]));
        // A scope answers its names, no keywords of dictionaries.
        Assert.False(scope.TryGet("count", out _));
        Assert.False(scope.TryImport(new object()));
    }

    [Fact]
    public void Getters_are_called_by_the_scopes_that_import_them()
    {
        int calls = 0;
        Context parent = Context.Create().SetGetter("next", () => ++calls), child = Context.Create(parent);
        // The scope that owns the getter gives the getter itself, and calls stays 0. Reading
        // through the child calls it anew each time, for 1 and 2, and unwrapping it makes the
        // third call.
        Assert.IsType<Context.ScriptGetter>(parent["next"]);
        Assert.Equal((1, 2), (child["next"], child["next"]));
        Assert.Equal(3, parent["next"].UnwrapGettable());
    }

    [Fact]
    public void Scopes_may_know_each_other()
    {
        Context a = Context.Create(), b = Context.Create(a);
        a.Import(b);
        // A name that nobody has must end the search, although the imports lead from a to b and
        // back.
        Assert.False(a.TryGet("x", out _) || Context.Create(b).TryGet("x", out _));
        Context self = Context.Create();
        self.Import(self);
        Assert.False(self.TryGet("x", out _));

        // Each of them also imports the root scope and all the others.
        Context[] party = new Context[20];
        for (int i = 0; i < party.Length; i++) party[i] = Context.Create(ScriptFunctions.Context);
        // There are far too many paths through twenty scopes that all import each other to follow
        // each one, so a miss must not search a scope again for every path that leads to it.
        foreach (Context one in party) Array.ForEach(party, other => one.Import(other));
        Assert.False(party[0].TryGet("x", out _));
        party[7].Set("x", 7).SetGetter("y", () => 8);
        party[9].Set("x", 9);
        // A scope's own name comes first, so party[9] gives 9. party[8] has no x and finds 7,
        // since party[7] was imported before party[9].
        Rows.AreEqual((7, party[0]["x"]), (8, party[0]["y"]), (9, party[9]["x"]), (7, party[8]["x"]));

        // No chain is too long.
        Context last = Context.Create().Set("x", 1);
        // The value sits at the far end, so both the hit and the miss pass through 100,000 scopes.
        // A lookup that called itself for each parent would risk the stack.
        for (int i = 0; i < 100_000; i++) last = Context.Create(last);
        Assert.Equal((1, false), (last["x"], last.TryGet("y", out _)));
    }

    [Fact]
    public void Enumeration_members_are_names_in_three_forms()
    {
        // A member is found as declared, in lower case, and in lower case with underscores. It
        // hides the parent's far_left, while x still comes from the parent.
        var scope = EnumContext.Create<Direction>(Context.Create().Set("far_left", 1).Set("x", 2));
        Rows.AreEqual(
            (Direction.FarLeft, scope["FarLeft"]), (Direction.FarLeft, scope["farleft"]), (Direction.FarLeft, scope["far_left"]),
            (Direction.Any, scope["any"]), (2, scope["x"]), (false, scope.TryGet("count", out _)),
            (true, ScriptFunctions.EqualTo("far_left", Direction.FarLeft)), (true, ScriptFunctions.EqualTo(Direction.FarLeft, "farleft")),
            (false, ScriptFunctions.EqualTo("left", Direction.FarLeft)),
            (true, EnumContext.TryConvert(typeof(Direction), "any", out _)), (false, EnumContext.TryConvert(typeof(int), "any", out _)));
        // Get throws for a type that is no enumeration, where TryConvert above just gives false.
        Assert.Equal("!enumType_.IsEnum", Record.Exception(() => EnumContext.Get(typeof(int)))?.Message);
    }

    [Fact]
    public void Named_values_keep_the_last_of_a_name_or_gather_them()
    {
        // Pairs keep the last value of a repeated name, while a flat row of names and values
        // gathers them in a list. An empty or missing input gives null, not an empty collection.
        Assert.Equal(2, Assert.Single(NamedValues.Create(("a", 1), ("a", 2))).Value);
        Assert.Equal([1, 2], (List<object?>)NamedValues.Create("a", 1, "a", 2)!["a"]!);
        Assert.Null(NamedValues.Create(Array.Empty<object>()));
        Assert.Null(((object?[]?)null).ToNamedValues());
    }

    private enum Direction { Any, FarLeft }
}
