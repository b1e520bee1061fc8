using System;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class SavedSimulationTests
{
    /// <summary>At the beginning of 2030, with a generator that was seeded with zero.</summary>
    private const string StoredSimulation =
        "BAIAnovU2mWTnZQAAAYAAAAQX25leHRTaW1PYmplY3RJRARfbm93BV9yYW5kBF9zaW0HX29mZnNldAdfc2NhbGFyAgAAACYAAAAAAAMAAAAAAPj/AQAAAAEAAADu/wDA" +
        "fMLXxOIIAgAAAP//AQAAACoAAAABAAMAAwAAAP//AAAAAAQAAAD3/8OewwAAAAAABQAAAPf//UP9QwAAAAD//wAAAAA=";

    [Fact]
    public void Simulations_keep_their_stored_form()
    {
        var sim = CVDeserializer.Base64DecodeAndDeserialize<CV.Ivra.Simulation>(StoredSimulation, SerializableTypes.Instance)!;
        Assert.Equal((new DateTime(2030, 1, 1), 0), (sim.Now, sim.Rand!.CurrentSeed));
        Assert.Equal(StoredSimulation, CVSerializer.SerializeAndBase64Encode(sim, SerializableTypes.Instance));
        Assert.Throws<SimRand.RandAdvanceException>(() => sim.Rand.Int());
    }

    [Fact]
    public void Members_are_stored_under_their_names_in_their_order()
    {
        const string Simulation =
            "_blockingCommand _nextSimObjectID _now _rand _roots _scheduledSimObjectRemoveCommands _simCommands _simObjectsByID TrackEventHierarchy";
        const string Object = "_children _instanceID _parent _persistedParams _protoID _sim Token";
        Rows.AreEqual(
            (Simulation, CV.Ivra.Simulation.Stored.Select(member => member.Name)),
            ("_protoID QueuedActions Values " + Simulation, ScriptedSim.Stored.Select(member => member.Name)),
            (Object, SimObject.Stored.Select(member => member.Name)),
            ("_generated _protoScriptName _values QueuedActions " + Object, ScriptedObject.Stored.Select(member => member.Name)),
            ("_protoID Children ID InitParams Parent Root Values", GeneratedScriptedObject.Stored.Select(member => member.Name)),
            ("_generated _lifetime _params _parentID _protoID _state",
                CV.Ivra.Simulation.CreateSimObjectCommand.Stored.Select(member => member.Name)),
            ("_sim _currentSeed _offset _scalar", SimRand.Stored.Select(member => member.Name)));
    }
}
