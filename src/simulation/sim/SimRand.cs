using System;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>The generator of a simulation. It draws only where a replay will draw again.</summary>
public class SimRand : Random
{
    private Simulation? _sim;

    public static new readonly StoredMembers<SimRand> Stored = new(Random.Stored) { { "_sim", random => ref random._sim } };

    /// <summary>A seed of zero isn't stored, so that is what a generator starts with that is to be read.</summary>
    public SimRand() : base(0)
    {
    }

    public SimRand(Simulation sim_, long seed_) : base(seed_)
    {
        ArgumentNullException.ThrowIfNull(sim_);
        _sim = sim_;
    }

    protected override StoredMembers Members => Stored;

    public override int AdvanceSeed() => _sim!.RandChangesAreValid
        ? base.AdvanceSeed()
        : throw new RandAdvanceException("Sim is in a state where calling Random is invalid.");

    public void UpdateSeed(long newSeed_) => throw new NotSupportedException("SimRand.UpdateSeed is missing");

    public class RandAdvanceException(string message_) : Exception(message_);
}
