using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ModifyEffectTests
{
    private readonly VarValue<long> _gold = new(10, "SIM");
    private readonly ModifiedValue<long> _power = new(5L, "SIM");
    private readonly ListValue _bag = new(new List<object?> { "rope" }, "SIM");
    private readonly DictionaryValue _ages = new(new Dictionary<object, object?> { ["Ann"] = 30L }, "SIM");
    private readonly Prices _prices = new() { ["lamp"] = 9L };
    private readonly BitfieldSet _seen;
    private readonly Context _scope;

    public ModifyEffectTests()
    {
        var proto = new ProtoBitfieldSet();
        ((ICVSerializable)proto).Deserialize(0, "_maxIndex", 9);
        _seen = (BitfieldSet)proto.CreateValueInstance(Context.Create(ScriptFunctions.Context), "SIM", new CallbackToken()).Get()!;
        _scope = Context.Create(ScriptFunctions.Context).Set("value_scope", "SIM")
            .Set("gold", _gold).Set("power", _power).Set("bag", _bag).Set("ages", _ages).Set("seen", _seen.Wrapper).Set("prices", _prices)
            .Set("who", new VarValue("Ann"))
            .Set("elsewhere", new VarValue<long>(1, "UX")).Set("plain", new Hashtable());
    }

    [Fact]
    public void Numbers_are_computed_with_the_operators_of_scripts()
    {
        Modify("gold", ("Add", 6), ("Sub", 2), ("Mul", 3), ("Div", 6));
        Assert.Equal(7, _gold.Get());
        Modify("gold", ("Set", Name("gold") + 1));
        Assert.Equal(8, _gold.Get());
        Modify("gold", ("Add", 5), ("Set", 9));
        Assert.Equal(9, _gold.Get());
    }

    [Fact]
    public void A_modified_value_gets_one_modifier_that_can_be_taken_off()
    {
        var token = new CallbackToken();
        _scope.Set("over", token);
        Modify("power", ("Add", 10), ("Set", 1), ("ID", "potion"));
        Modify("power", ("Mul", 2), ("Priority", 1), ("Token", Name("over")));
        Assert.Equal(30, _power.Get());
        token.Invoke();
        Assert.Equal(15, _power.Get());
        Effects.Make<RemoveModifierEffect>(("Resource", Name("power")), ("ID", "potion")).Execute(_scope);
        Assert.Equal(5, _power.Get());
    }

    [Fact]
    public void Lists_dictionaries_and_sets_change_in_their_own_ways()
    {
        Modify("bag", ("Add", "lamp"));
        Modify("bag", ("Index", 0), ("Insert", "key"), ("Set", "map"));
        Modify("bag", ("Sub", "rope"));
        Assert.Equal("map lamp", string.Join(" ", _bag.Get().Cast<string>()));
        Modify("bag", ("Set", List("coin")));
        Assert.Equal("coin", Assert.Single(_bag.Get()));

        Modify("ages", ("Sub", Name("who")));
        Assert.Empty(_ages.Get());
        Modify("ages", ("Set", Dict(("Bob", 5))));
        Assert.Equal(5L, _ages.Get("Bob"));

        Modify("prices", ("Set", Dict(("rope", 2), ("Ann", 3))));
        Modify("prices", ("Key", Name("who")), ("Set", 4));
        Assert.Equal("""{"rope": 2, "Ann": 4}""", ScriptFunctions.Print(_prices));

        Modify("seen", ("Add", 3));
        Modify("seen", ("Add", 4), ("Sub", 3));
        Assert.Equal((false, true), (_seen[3], _seen[4]));
    }

    [Fact]
    public void What_cannot_be_changed_says_why()
    {
        (string Target, (string, object)[] Members, Type Error, string Message)[] rows =
        [
            ("seen", [("Set", 1)], typeof(InvalidDataException), "set is not supported on type: WrapperClass"),
            ("seen", [("Add", 1), ("Key", 1)], typeof(InvalidDataException), "keyed add is not supported on type: WrapperClass"),
            ("elsewhere", [("Add", 1)], typeof(InvalidOperationException),
                "Attempting to modify a value (elsewhere) with scope (UX) with a modify effect in scope (SIM)"),
            ("plain", [("Add", 1)], typeof(InvalidOperationException),
                "Attempting to modify an object that is not modifiable: plain (System.Collections.Hashtable)"),
            ("gold", [("Add", "x")], typeof(InvalidOperationException), "Conversion Error string -> long"),
        ];
        foreach ((string target, (string, object)[] members, Type type, string message) in rows)
        {
            var error = Assert.Throws<InvalidOperationException>(() => Modify(target, members));
            Assert.StartsWith($"Failed to Modify {target} (", error.Message, StringComparison.Ordinal);
            Assert.IsType(type, error.InnerException);
            Assert.Contains(message, error.InnerException!.Message, StringComparison.Ordinal);
        }

        // An error out of a member names the script that it came from.
        var failure = Assert.Throws<InvalidOperationException>(() => Modify("gold", ("Set", List()["max"]["love"])));
        Assert.Equal("Failed to Modify gold (10)\nlist_ is null or empty\nIn expression: [].max.love\n", failure.GetMessages());

        Assert.Throws<InvalidOperationException>(() => Modify("missing", ("Add", 1)));
        Effects.Make<ModifyEffect>(("Value", Optional(Name("missing"))), ("Add", 1)).Execute(_scope);
        Effects.Make<ModifyEffect>(("Value", Optional(Name("elsewhere"))), ("Add", 1)).Execute(_scope);
        Assert.Throws<InvalidDataException>(() => Effects.Make<RemoveModifierEffect>(("Resource", Name("gold"))).Execute(_scope));
    }

    [Fact]
    public void Who_hears_what_leaves_a_list_may_put_another_in()
    {
        var guests = new ScopedList<object?>(["Ann", "Bob"], "SIM");
        _scope.Set("guests", guests);
        guests.OnRemove.Add(guests, static list => list.Insert(0, "Eve"));
        Modify("guests", ("Sub", Name("who")));
        Assert.Equal(["Eve", "Bob"], guests);
    }

    private void Modify(string target, params ReadOnlySpan<(string Member, object Value)> members) =>
        Effects.Make<ModifyEffect>([("Value", Name(target)), .. members]).Execute(_scope);

    private sealed class Prices : Dictionary<object, object?>, IScoped
    {
        public string? Scope { get; set; } = "SIM";
    }
}
