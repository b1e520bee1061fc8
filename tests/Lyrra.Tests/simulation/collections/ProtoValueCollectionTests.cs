/*
 * Tests value collections built from definitions: what they are worth, what they save, how
 * definitions are found, and how a removable collection leaves its dictionary. The _stats
 * definition supplies nested values to several tests, and Scope supplies the inputs of their
 * expressions. One test loads and clears the static game data, so the class joins the "Loaded
 * data" collection, whose tests xUnit does not run in parallel with each other.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public class ProtoValueCollectionTests
{
    private readonly ProtoValueCollection _stats = new()
    {
        Name = "stats",
        Params = new() { ["half"] = Name("full") / 2 },
        Values = new()
        {
            ["hp"] = new ProtoCell(Name("half")),
            ["inner"] = new ProtoValueCollection { Values = new() { ["mp"] = new ProtoCell(1L) } },
        },
    };

    /// <summary>
    /// Builds a new context at each access, so names set in one test's scope do not reach another.
    /// </summary>
    private static Context Scope => Context.Create(ScriptFunctions.Context).Set("full", 20L).Set("value_scope", "SIM");

    [Fact]
    public void A_collection_is_a_value_that_may_be_worth_something()
    {
        IGettable plain = _stats.CreateValueInstance(Scope, "UX", new CallbackToken())!;
        // The parameter half is computed from the scope's full, 20 / 2 = 10, and hp takes its
        // initial content from it.
        Assert.Equal(10, plain.ScriptGetAs<int>("hp"));
        Assert.Equal("UX", Assert.IsType<VarValue<long>>(plain.ScriptGet("hp")).Scope);

        _stats.Value = Name("hp") + 1;
        // With Value set, the collection unwraps to a number of its own: hp is 10, so hp + 1 gives
        // 11.
        IGettable worth = _stats.CreateValueInstance(Scope, null, new CallbackToken())!;
        Assert.Equal((11L, "11"), (worth.UnwrapGettable(), worth.Get()!.ToString()));
    }

    [Fact]
    public void Only_a_collection_with_something_to_save_has_a_payload()
    {
        var nested = (NestedValueCollection)_stats.CreateValueInstance(Scope, null, new CallbackToken())!;
        Assert.False(nested.GetPayload(out _, false));
        // One stored member is enough to give the collection a payload; before this call its
        // values stand at their initial contents and GetPayload returns false.
        nested.SetPayload(new Dictionary<object, object?> { ["hp"] = 3L });
        Assert.True(nested.GetPayload(out object? payload, false));
        Assert.Equal(3L, Assert.IsType<Dictionary<string, object?>>(payload)["hp"]);
        Assert.Equal(3, nested.ScriptGetAs<int>("hp"));
    }

    [Fact]
    public void Definitions_compute_values_of_their_own()
    {
        var sword = new ProtoIdentifiable { Name = "sword" };
        var proto = new ProtoValueCollection { Values = new() { ["size"] = new ProtoCell(Name("this")["proto_id"]) } };
        // The definition's "this" is the sword, whose ProtoID was left unset, so size becomes 0.
        ValueCollection values = proto.CreateProtoValues("GameRoot", sword, new Dictionary<string, object?> { ["color"] = "red" });
        Rows.AreEqual(
            (0L, values["size"].Get()),
            ("READONLY", ((IScoped)values["size"]).Scope),
            ("red", values.ScriptGet("color")),
            ("GameRoot", values.Context.ScriptGet("game_root")));
    }

    [Fact]
    public void Definitions_are_found_in_every_depth()
    {
        Assert.Same(_stats.Values!["inner"].ScriptGet("mp"), _stats.FindValue("mp"));
        Assert.Null(_stats.FindValue("missing"));
        Assert.Same(_stats.Values["hp"], _stats.ScriptGet("hp"));
    }

    [Fact]
    public void The_scope_of_definitions_follows_the_data_that_are_loaded()
    {
        var data = new GameProtoData();
        GameProtoData.LoadData("test", data);
        Assert.Same(data, ProtoValueCollection.ProtoContext.ScriptGet("proto_data"));
        GameProtoData.ClearLoadedData();
        Assert.False(ProtoValueCollection.ProtoContext.ScriptTryGet("proto_data", out _));
    }

    [Fact]
    public void A_collection_takes_itself_out_of_its_dictionary_once()
    {
        var family = new Dictionary<long, ValueCollection>();
        family[1] = RemovableValueCollection.Create(family, 1L, false);
        family[2] = RemovableValueCollection.Create(family, 2L, true);
        var first = (IDelayedRemovable)family[1];
        first.Remove(null, null, TimeSpan.FromDays(1));
        // Key 1 now holds another collection. The second Remove on the old one must leave this
        // entry alone, which is why both keys are expected below.
        family[1] = new ValueCollection();
        first.Remove(null, null, null);
        Assert.Equal([1L, 2L], family.Keys.Order());

        family[2].Initialize(new ProtoValueCollection { Value = Value("text") }, null);
        Assert.Equal(("text", 4), (family[2].ToString(), family[2].ScriptGetAs<int>("length")));
    }
}
