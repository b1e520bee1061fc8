/*
 * Sets up simulations for tests and collects what their effects write. Play loads the definitions
 * and builds the simulation, so it must come before Make, Get, SaveAndLoad or a Log that is given
 * work. Effects add to one list through Write and Note, and Log joins and empties it. The loaded
 * data are static and outlive a test, which is why Dispose clears them.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Stories;

namespace Lyrra.Tests.Simulation;

/// <summary>A simulation of definitions that a test writes, with a log that they write to.</summary>
public abstract class SimTest : IDisposable
{
    protected static readonly DateTime Start = new(2030, 1, 1);

    private readonly List<string> _log = [];

    protected ScriptedSim Sim { get; private set; } = null!;

    public void Dispose() => GameProtoData.ClearLoadedData();

    /// <summary>Starts the simulation. The definitions are found by their names.</summary>
    protected void Play(ProtoSimulation proto, params ProtoScriptedObject[] definitions)
    {
        proto.Name ??= "sim";
        Load([proto, .. definitions]);
        Sim = new ScriptedSim(proto, Start);
    }

    protected void Play(params ProtoScriptedObject[] definitions) => Play(new ProtoSimulation(), definitions);

    protected static void Load(params ProtoIdentifiable[] definitions)
    {
        // The set is stored under a fixed name, and a name that is taken keeps its old set, so the
        // former one must go first.
        GameProtoData.ClearLoadedData();
        // IDs are made from names, so a name must not be null. Two definitions with the same ID
        // make ToDictionary throw below.
        foreach (ProtoIdentifiable proto in definitions) proto.ProtoID = Story.ID(proto.Name!);
        GameProtoData.LoadData("test", new GameProtoData { ProtosByID = definitions.ToDictionary(proto => proto.ProtoID, IProtoIdentifiable (proto) => proto) });
    }

    protected static byte[] Save(ScriptedSim sim) => CVSerializer.Serialize(sim, SerializableTypes.Instance)!;

    protected void SaveAndLoad()
    {
        // Replaces the simulation by its loaded copy. Objects obtained before still belong to the
        // old one; use Get to find their counterparts.
        Sim = (ScriptedSim)CVDeserializer.Deserialize(Save(Sim), SerializableTypes.Instance).Object!;
        Sim.PostDeserialize();
    }

    protected ScriptedObject Make(ProtoScriptedObject proto, SimObject? parent = null, Dictionary<string, object?>? parameters = null)
    {
        ScriptedObject? made = null;
        Sim.Process(() => made = ScriptedObject.Create(null, proto, parent, Sim, parameters));
        return made!;
    }

    protected ScriptedObject Get(int id) => Sim.GetSimObjectByIDAs<ScriptedObject>(id)!;

    /// <summary>The log since the last reading.</summary>
    protected string Log(Action? first = null)
    {
        // If the work throws, the list is not cleared and its entries show up in the next reading.
        if (first is not null) Sim.Process(first);
        string text = string.Join(' ', _log);
        _log.Clear();
        return text;
    }

    protected void Write(string text) => _log.Add(text);

    /// <summary>An action that writes a text. In braces it can have members of its scope: "{this.id}".</summary>
    protected ProtoSimAction Action(string text, params IExecutable[] effects) => new() { Effects = [Note(text), .. effects] };

    /// <summary>
    /// Splitting at both braces puts plain text at even places and paths at odd ones.
    /// "sing{this.id}" gives "sing", "this.id" and an empty rest, so object 1 writes "sing1". A
    /// path that yields null prints nothing.
    /// </summary>
    internal CallEffect Note(string text) => new(scope => _log.Add(string.Concat(text.Split('{', '}').Select(
        (part, i) => i % 2 == 0 ? part : $"{scope.ScriptInspect([.. part.Split('.')]).UnwrapGettable()}"))));
}
