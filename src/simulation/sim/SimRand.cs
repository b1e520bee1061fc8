using System;
using System.Collections.Generic;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>The generator of a simulation. It draws only where a replay will draw again.</summary>
public class SimRand : Random
{
    [ThreadStatic] private static Rehearsal? _rehearsal;

    private Simulation? _sim;

    public static new readonly StoredMembers<SimRand> Stored = new(Random.Stored) { { "_sim", random => ref random._sim } };

    /// <summary>A seed of zero isn't stored, so that is what a generator starts with that is to be read.</summary>
    public SimRand() : base(0)
    {
    }

    public SimRand(Simulation sim_, long seed) : base(seed)
    {
        ArgumentNullException.ThrowIfNull(sim_);
        _sim = sim_;
    }

    /// <summary>Tells whether something drew, from whichever generator. Rehearsals don't count.</summary>
    [field: ThreadStatic] internal static long Draws { get; private set; }

    /// <summary>Tells whether something tried to draw where it mustn't. Expressions may hide that error.</summary>
    [field: ThreadStatic] internal static long Refusals { get; set; }

    protected override StoredMembers Members => Stored;

    public override int AdvanceSeed()
    {
        if (_rehearsal is not null)
        {
            _rehearsal.Remember(this);
        }
        else if (_sim!.RandChangesAreValid)
        {
            Draws++;
        }
        else
        {
            Refusals++;
            throw new RandAdvanceException("Sim is in a state where calling Random is invalid.");
        }
        return base.AdvanceSeed();
    }

    /// <summary>
    /// Until the result is disposed, all generators draw at any time, and then are back where they were. That is for what was drawn before and
    /// is made again, only to get its saved content.
    /// </summary>
    internal static IDisposable Rehearse() => new Rehearsal();

    public void UpdateSeed(long newSeed)
    {
        if (!_sim!.RandChangesAreValid) throw new RandAdvanceException("Sim is in a state where changing Random is invalid.");
        CurrentSeed = newSeed;
    }

    public class RandAdvanceException(string message) : Exception(message);

    private sealed class Rehearsal : IDisposable
    {
        private readonly Rehearsal? _outer = _rehearsal;
        private Dictionary<SimRand, long>? _seeds;

        public Rehearsal() => _rehearsal = this;

        public void Remember(SimRand random) => (_seeds ??= []).TryAdd(random, random.CurrentSeed);

        public void Dispose()
        {
            foreach ((SimRand random, long seed) in _seeds ?? []) random.CurrentSeed = seed;
            _rehearsal = _outer;
        }
    }
}
