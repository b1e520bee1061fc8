/*
 * Tests how the members of a value definition decide which value is made, what it holds at first
 * and what is saved of it. Collection initializes a new collection through Fill, which names each
 * definition after its key and gives a context with ten = 10 and the scope SIM. For a round trip,
 * SaveAndLoad returns a collection without definitions, so Fill has to be called on it before its
 * values are used.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ValueDefinitionTests
{
    private static ValueCollection Collection(params (string Name, ProtoValue Proto)[] protos)
    {
        var collection = new ValueCollection();
        Fill(collection, protos);
        return collection;
    }

    private static void Fill(ValueCollection collection, params (string Name, ProtoValue Proto)[] protos)
    {
        foreach ((string name, ProtoValue proto) in protos) proto.Name = name;
        collection.Initialize(
            protos.ToDictionary(entry => entry.Name, IProtoValue (entry) => entry.Proto),
            Context.Create(ScriptFunctions.Context).Set("ten", 10L).Set("value_scope", "SIM"));
    }

    private static ValueCollection SaveAndLoad(ValueCollection values) => CVDeserializer.Deserialize<ValueCollection>(
        CVSerializer.Serialize(values, SerializableTypes.Instance), SerializableTypes.Instance)!;

    [Fact]
    public void The_members_of_a_definition_decide_what_kind_of_value_it_makes()
    {
        // The rows show which member wins. A bound turns a plain value into a clamped one: 10 with
        // the maximum 5 gives 5, and 5 with the minimum 10 gives 10. Exp overrides Value, so 10 +
        // 1 = 11 stands against 5. DependsOn makes a value calculated even when it is Null, and
        // without Exp its content is 0 in spite of Value = 5. A name that cannot be found gives 0
        // as well.
        Expression ten = Name("ten"), five = Value(5);
        (ProtoValue Proto, Type Type, object? Content)[] rows =
        [
            (new ProtoIntValue(), typeof(VarValue<long>), 0L),
            (new ProtoIntValue { Value = Name("missing") }, typeof(VarValue<long>), 0L),
            (new ProtoIntValue { Value = ten, MaxAttrib = five }, typeof(Clamped<long>), 5L),
            (new ProtoIntValue { Value = five, MinChild = new ProtoMirroredValue(), MinAttrib = ten }, typeof(Clamped<long>), 10L),
            (new ProtoIntValue { Value = five, Exp = Name("ten") + 1 }, typeof(CVScriptValue<long>), 11L),
            (new ProtoIntValue { Value = five, DependsOn = Null }, typeof(CVScriptValue<long>), 0L),
            (new ProtoFixValue { Exp = ten, MaxChild = new ProtoVarValue { Value = five } }, typeof(ClampedGettable<FixedPointNumber>),
                (FixedPointNumber)5),
            (new ProtoBoolValue { Value = Value(true) }, typeof(VarValue<bool>), true),
            (new ProtoVec2Value { Value = Value(new FVector2(1, 2)) }, typeof(ScriptVector2), new FVector2(1, 2)),
            (new ProtoVec3Value(), typeof(ScriptVector3), FVector3.Zero),
            (new ProtoVarValue { Value = Value("text") }, typeof(VarValue), "text"),
            (new ProtoVarValue { Exp = ten }, typeof(CVScriptValue), 10L),
            (new ProtoVarValue(), typeof(CVScriptValue), null),
            (new ProtoModifiedLong(), typeof(ModifiedValue<long>), 0L),
            (new ProtoModifiedLong { BaseAttrib = ten, MaxAttrib = five }, typeof(ModifiedValue<long>), 5L),
            (new ProtoModifiedFixedPointNumber { BaseChild = new ProtoFixValue { Value = five }, MinChild = new ProtoMirroredValue(), MinAttrib = ten },
                typeof(ModifiedValue<FixedPointNumber>), (FixedPointNumber)5),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            (ProtoValue proto, Type type, object? content) = rows[row];
            IGettable value = Collection(("value", proto))["value"];
            // The row number is compared along with the rest so that a failure names the row.
            Assert.Equal((row, type, content, proto), (row, value.GetType(), value.Get(), ((BaseValue)value).ProtoValue));
            if (value is IScoped scoped) Assert.Equal((row, "SIM"), (row, scoped.Scope));
        }
    }

    [Fact]
    public void A_definition_that_does_not_fit_is_named()
    {
        // A bound or base of the wrong type, or a bound on a vector, shows up when the value is
        // asked for, and good is made regardless.
        foreach (ProtoValue proto in new ProtoValue[]
                 {
                     new ProtoIntValue { MaxChild = new ProtoBoolValue() },
                     new ProtoModifiedLong { BaseChild = new ProtoFixValue() },
                     new ProtoVec2Value { MinAttrib = Value(new FVector2(1, 2)) },
                 })
        {
            ValueCollection values = Collection(("bad", proto), ("good", new ProtoIntValue { Value = Value(1) }));
            Exception error = Assert.Throws<InvalidOperationException>(() => values["bad"]);
            Assert.StartsWith("Unable to create value: bad", error.Message);
            Assert.Equal(1L, values["good"].Get());
        }
    }

    [Fact]
    public void Initial_content_may_refer_to_the_value_and_to_its_siblings()
    {
        // While hp is being made it already stands at its minimum 3, so 20 - 3 = 17. Making a
        // needs b, which needs a again: that is logged, b gets 0 and a gets 0 + 1 = 1. The
        // calculated c, which needs itself, throws instead.
        ValueCollection values = Collection(
            ("hp", new ProtoIntValue { Value = Name("max") - Name("hp"), MinAttrib = Value(3) }),
            ("max", new ProtoIntValue { Value = Value(20) }),
            ("a", new ProtoIntValue { Value = Name("b") + 1 }),
            ("b", new ProtoIntValue { Value = Name("a") + 1 }),
            ("c", new ProtoIntValue { Exp = Name("c") + 1 }));
        using var log = new LogLines();
        Assert.Equal((17L, 1L, 0L), (values["hp"].Get(), values["a"].Get(), values["b"].Get()));
        Assert.Equal("'a' is needed to make 'a'", log.Distinct().Single());
        Assert.Contains("'c'", Assert.Throws<InvalidOperationException>(() => values["c"].Get()).Message);
    }

    [Fact]
    public void Only_what_could_get_lost_is_saved()
    {
        ValueCollection values = Collection(
            ("same", new ProtoIntValue { Value = Value(5) }),
            ("changed", new ProtoFixValue()),
            ("cut", new ProtoIntValue { Value = Value(10), MaxAttrib = Value(5) }),
            ("computed", new ProtoIntValue { Value = Name("ten") }),
            ("full", new ProtoIntValue { Value = Value(10), MaxChild = new ProtoIntValue { Value = Value(20) } }),
            ("raised", new ProtoIntValue { Value = Value(10), MaxChild = new ProtoIntValue { Value = Value(20) } }));
        // Counting the values first makes sure that they exist; a lazy value that was not made has
        // nothing to save.
        Assert.Equal(6, values.AllValues.Count);
        ((ISettable)values["changed"]).Set(1);
        ((ISettable)values["same"]).Set(6);
        ((ISettable)values["same"]).Set(5);
        values["raised"].ScriptSet("max", 30L);
        // "same" returned to 5 and "full" is as defined, so both are left out. "cut" holds 5 where
        // its definition says 10, "computed" comes from a name that may give something else next
        // time, and "raised" has a new maximum.
        Assert.Equal(["changed", "cut", "computed", "raised"], values.GetSerializedValues().Keys);
    }

    [Fact]
    public void Values_come_back_as_they_were()
    {
        // A function and not a list, so that the saved and the loaded collection get definitions
        // of their own.
        static (string, ProtoValue)[] Protos() =>
        [
            ("hp", new ProtoIntValue { Value = Value(10), MaxChild = new ProtoIntValue { Value = Value(20) } }),
            ("power", new ProtoModifiedLong { BaseAttrib = Name("ten") }),
            ("speed", new ProtoFixValue { Value = Value(1) }),
            ("place", new ProtoVec3Value()),
            ("any", new ProtoVarValue { Value = Value("text") }),
            ("sum", new ProtoIntValue { Exp = Name("hp") + Name("power"), DependsOn = List(Name("hp"), Name("power")) }),
        ];
        ValueCollection saved = Collection(Protos());
        // hp now has the maximum 30, and power becomes 10 + 10 = 20 through the modifier taken
        // from hp, so sum is 10 + 20 = 30.
        saved["hp"].ScriptSet("max", 30L);
        ((IModifiedValue)saved["power"]).Add(saved["hp"], null, 0, null, null);
        ((ISettable)saved["speed"]).Set(2.5);
        saved["place"].ScriptSet("y", 4);
        ((ISettable)saved["any"]).Set(new List<object?> { 1L, saved["hp"] });

        ValueCollection read = SaveAndLoad(saved);
        Fill(read, Protos());
        foreach (string name in saved.Keys)
            Assert.True(ScriptFunctions.EqualTo(saved[name], read[name]), $"{name}: {ScriptFunctions.Print(read[name])}");
        Assert.Equal((30L, 30L), (read["hp"].ScriptGet("max").UnwrapGettable(), read["sum"].Get()));
        Assert.Equal(saved.GetSerializedValues().Keys, read.GetSerializedValues().Keys);

        ((ISettable)read["hp"]).Set(28);
        // Setting 28 works because the maximum 30 came back; 20 would have cut it. The modifier
        // kept the 10 that hp held when it was added, so power stays 20 and the sum is 28 + 20 =
        // 48.
        Assert.Equal(48L, read["sum"].Get());
    }

    [Fact]
    public void An_effect_makes_a_calculated_value_strict()
    {
        List<object?> seen = [];
        ProtoEffect effect = CallEffect.Block(scope => seen.Add(scope.ScriptGet("previous_value")));
        // Declares the parameter through which the effect receives the old content.
        effect.Params = new() { ["previous_value"] = Null };
        ValueCollection values = Collection(
            ("n", new ProtoIntValue { Value = Value(1) }),
            ("big", new ProtoBoolValue { Exp = Name("n") > 5, DependsOn = Name("n"), OnChange = effect }));
        values.SetOnChangeContext(ScriptFunctions.Context);
        Assert.Equal(false, values["big"].Get());
        // Nobody reads big between these steps, yet it is recalculated. Over 2, 6, 7, 1 it is
        // false, true, true, false, so the effect runs twice: at 6 with the previous false and at
        // 1 with the previous true.
        foreach (long n in new[] { 2L, 6L, 7L, 1L }) ((ISettable)values["n"]).Set(n);
        Assert.Equal([false, true], seen);
    }

    [Fact]
    public void A_description_holds_what_the_definition_says()
    {
        var info = new ProtoValue.AdminInfo { Type = ProtoValue.AdminInfo.ToAdminType(typeof(long)), Max = Name("ten") };
        Dictionary<string, object?> description = info.Evaluate("hp", Context.Create().Set("ten", 10L));
        // Members that are not set leave no entry; max is evaluated in the given context.
        Assert.Equal(new Dictionary<string, object?> { ["name"] = "hp", ["type"] = "number", ["max"] = 10L }, description);
        Rows.Fail(("ArgumentException type_", () => ProtoValue.AdminInfo.ToAdminType(typeof(Version))));

        var proto = new ProtoValueCollection { Values = new() { ["plain"] = new ProtoIntValue(), ["hp"] = new ProtoIntValue() } };
        // Without an Admin on one of the values the result is null and not an empty dictionary;
        // afterwards it lists hp but not plain.
        Assert.Null(proto.GetAdmins(null));
        ((ProtoValue)proto.Values["hp"]).Admin = new() { Type = "number" };
        Assert.Equal(["hp"], proto.GetAdmins(null)!.Keys);
    }
}
