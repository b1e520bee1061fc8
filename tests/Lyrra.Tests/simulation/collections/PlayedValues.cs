/*
 * Holds a collection of script values with known starting contents and changes it through
 * ModifyEffect, the way content does. The changing methods return the object, so that a test can
 * chain a story in one expression. StartOver declares the values, both at the start and after
 * SaveAndLoad has put a deserialized collection in place of the old one.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>The values of a small story, changed as stories do it.</summary>
internal sealed class PlayedValues
{
    private readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("value_scope", "SIM");

    /// <param name="values">The values of a save.</param>
    public PlayedValues(ValueCollection? values = null)
    {
        Values = values ?? new ValueCollection();
        StartOver();
    }

    public ValueCollection Values { get; private set; }

    /// <summary>
    /// Made at each reading, because SaveAndLoad replaces Values and a kept scope would still point
    /// to the old collection.
    /// </summary>
    public IScriptInspectable Scope => Context.Create(Values, _scope);

    public PlayedValues Set(string target, object value) => Modify(Name(target), ("Set", value));

    public PlayedValues Add(string target, object value) => Modify(Name(target), ("Add", value));

    public PlayedValues Modify(Term target, params ReadOnlySpan<(string Member, object Value)> members)
    {
        // The target goes in first as the member "Value", then the operations in the order given,
        // such as ("Sub", "b").
        Effects.Make<ModifyEffect>([("Value", target), .. members]).Execute(Scope);
        return this;
    }

    /// <summary>Makes the member of a family if it isn't there yet.</summary>
    public void Read(string family, long id) => _ = ((ValueCollectionsByID)Values[family].Get()!)[id]!["n"].Get();

    /// <summary>
    /// Lists the members that exist by now, in the order in which the collection keeps them.
    /// </summary>
    public IEnumerable<long> Members(string family) => ((ValueCollectionsByID)Values[family].Get()!).ValueCollections.Keys;

    /// <summary>Goes on with what another start of the program reads.</summary>
    public PlayedValues SaveAndLoad()
    {
        // The order matters: the bytes are read into a new collection first, and declaring the
        // values then picks up what was loaded.
        byte[] saved = Save();
        Values = CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance)!;
        StartOver();
        _ = Values.AllValues;
        return this;
    }

    public byte[] Save() => CVSerializer.Serialize(Values, SerializableTypes.Instance)!;

    /// <summary>Makes the values anew. They take what was last saved of them.</summary>
    public void StartOver()
    {
        // The tests reckon with these numbers, so changing one changes their results. A member of
        // either family has a single value "n" that starts at 0. "family" takes its order from the
        // list "ids", while "open" has no list of ids.
        var member = new Dictionary<string, IProtoValue> { ["n"] = new ProtoIntValue { Value = Value(0) } };
        Values.Initialize(
            new Dictionary<string, IProtoValue>
            {
                ["hp"] = new ProtoIntValue { Value = Value(2) },
                ["slot"] = new ProtoVarValue { Value = Null },
                ["bag"] = new ProtoListValue { Value = List(3, 1, 2) },
                ["other"] = new ProtoListValue { Value = List(7, 8) },
                ["map"] = new ProtoDictionaryValue { Value = Dict(("a", 1), ("b", 2), ("c", 3)) },
                ["power"] = new ProtoModifiedLong { BaseAttrib = Value(1) },
                ["ids"] = new ProtoListValue { Value = List(1, 2, 3) },
                ["family"] = new ProtoValueCollectionsByID { Values = member, IDs = Name("ids") },
                ["open"] = new ProtoValueCollectionsByID { Values = member },
                ["stats"] = new ProtoValueCollection { Values = new() { ["notes"] = new ProtoListValue() } },
            },
            _scope);
    }
}
