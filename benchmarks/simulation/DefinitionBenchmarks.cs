/*
 * Compares ways to read and fill a ProtoScriptedObject. Lookup and Read get one member by its
 * script key, from a plain dictionary and from the object itself. Fill and FillBySwitch set the
 * same list of members on a new object, through Deserialize and through a handwritten switch.
 * Setup derives the dictionary and the list from ProtoScriptedObject.Stored, then checks that the
 * two ways of each pair agree before anything is measured.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Benchmarks;

/// <summary>What is done with definitions: scripts read their members by key, and loading fills them member by member.</summary>
[MemoryDiagnoser]
public class DefinitionBenchmarks
{
    private readonly Dictionary<string, object?> _table = [];
    /// <summary>
    /// The two keys in Params read these two members, so Lookup gives "hero" for the one and true
    /// for the other.
    /// </summary>
    private readonly ProtoScriptedObject _proto = new() { DispatchParentActions = true, ScriptName = "hero" };
    private readonly List<(string Name, object? Value)> _members = [];

    /// <summary>An object by reference, and a truth value.</summary>
    [Params("script_name", "dispatch_parent_actions")]
    public string Key { get; set; } = "";

    [GlobalSetup]
    public void Setup()
    {
        foreach (StoredMember member in ProtoScriptedObject.Stored)
        {
            // Members without a script key can't be looked up by scripts. They stay out of the
            // table but are still filled below.
            if (member.ScriptKey is not null) _table[member.ScriptKey] = member.Get(_proto);
            // The second type argument of the stored member's runtime class is the type of the
            // member's value, and decides which sample value fits.
            Type type = member.GetType().GenericTypeArguments[1];
            // Strings, arrays and interfaces can't be made by Activator without arguments, so they
            // are handled first. Other types get a default instance: bool gives false, and a
            // dictionary comes out empty but not null.
            object? value = type == typeof(string) ? "text"
                : type == typeof(string[]) ? new[] { "text" }
                : type == typeof(IScriptInspectable) ? new ProtoNamed()
                : Activator.CreateInstance(type);
            _members.Add((member.Name, value));
        }
        // Equals compares boxed values by content, so two separate boxes of true count as the
        // same.
        if (!Equals(Lookup(), Read())) throw new InvalidOperationException();
        var (filled, expected) = (Fill(), FillBySwitch());
        // Both objects were filled from one list and so hold the same instances, which makes
        // Equals work even for types that don't define equality. A reference member that only one
        // of the two ways sets shows up here as null against a value.
        if (ProtoScriptedObject.Stored.Any(member => !Equals(member.Get(filled), member.Get(expected)))) throw new InvalidOperationException();
    }

    [Benchmark]
    public object? Lookup() => _table[Key];

    [Benchmark]
    public object? Read() => _proto.ScriptTryGet(Key, out object? value) ? value : null;

    [Benchmark]
    public ProtoScriptedObject Fill()
    {
        var proto = new ProtoScriptedObject();
        // Goes by the member's name, not by its script key, as the switch does too.
        foreach ((string name, object? value) in _members) proto.Deserialize(0, name, value);
        return proto;
    }

    [Benchmark]
    public ProtoScriptedObject FillBySwitch()
    {
        var proto = new ProtoScriptedObject();
        foreach ((string name, object? value) in _members) Set(proto, name, value);
        return proto;
    }

    /// <summary>
    /// The handwritten counterpart of Deserialize. A name without a case is passed over silently,
    /// so a new stored member needs a case here as well.
    /// </summary>
    private static void Set(ProtoScriptedObject proto, string name, object? value)
    {
        switch (name)
        {
            case "Actions": proto.Actions = (Dictionary<string, ProtoSimAction>?)value; break;
            case "CreateAction": proto.CreateAction = (ProtoSimAction?)value; break;
            case "DefaultActionHandler": proto.DefaultActionHandler = (ProtoSimAction?)value; break;
            // Unboxing needs a real bool: null would throw here, while the reference members
            // accept it.
            case "DispatchParentActions": proto.DispatchParentActions = (bool)value!; break;
            case "EventHandlers": proto.EventHandlers = (ProtoSimActionHandlers?)value; break;
            case "Extensions": proto.Extensions = (Dictionary<string, ProtoBase>?)value; break;
            case "GeneratedValues": proto.GeneratedValues = (ProtoValueCollection?)value; break;
            case "GenerateEffects": proto.GenerateEffects = (ProtoEffect?)value; break;
            case "NamedEffects": proto.NamedEffects = (Dictionary<string, ProtoEffect>?)value; break;
            case "NamedTags": proto.NamedTags = (Dictionary<string, TagCollection>?)value; break;
            case "PersistedParams": proto.PersistedParams = (string[]?)value; break;
            case "Preloads": proto.Preloads = (ProtoPreloads?)value; break;
            case "ProtoRoot": proto.ProtoRoot = (IScriptInspectable?)value; break;
            case "ProtoValues": proto.ProtoValues = (ProtoValueCollection?)value; break;
            case "RemoveAction": proto.RemoveAction = (ProtoSimAction?)value; break;
            case "Requirements": proto.Requirements = (Dictionary<string, Requirement>?)value; break;
            case "ScriptName": proto.ScriptName = (string?)value; break;
            case "StartSession": proto.StartSession = (ProtoSimAction?)value; break;
            case "Strings": proto.Strings = (Dictionary<string, Expression>?)value; break;
            case "Tables": proto.Tables = (Dictionary<string, ProtoRandomItem>?)value; break;
            case "Tags": proto.Tags = (TagCollection?)value; break;
            case "UX": proto.UX = (ProtoUX?)value; break;
            case "Values": proto.Values = (ProtoValueCollection?)value; break;
            case "Params": proto.Params = (Dictionary<string, Expression>?)value; break;
            // Convert takes a boxed number of another width too, where a cast would accept only a
            // boxed int, and it turns null into 0.
            case "ProtoID": proto.ProtoID = Convert.ToInt32(value); break;
            case "Name": proto.Name = (string?)value; break;
            case "IsBase": proto.IsBase = (bool)value!; break;
        }
    }
}
