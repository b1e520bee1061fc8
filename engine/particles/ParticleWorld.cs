using System.Collections.Generic;

namespace Stage.Particles;

/// <summary>All systems whose objects are active.</summary>
internal sealed class ParticleWorld
{
    private readonly List<ParticleSystem> _systems = [];

    public ParticleWorld(Engine engine) => engine.Steps.Add(FrameSlot.Particles, 0, Move);

    public void Add(ParticleSystem system) => _systems.Add(system);

    public void Remove(ParticleSystem system) => _systems.Remove(system);

    private void Move()
    {
        for (int i = 0; i < _systems.Count; i++) Guarded.Run(static system => system.Advance(), _systems[i]);

        // A component that hears of an end may switch others off.
        using Snapshot systems = Snapshot.Of(_systems);
        foreach (Component system in systems.Items) ((ParticleSystem)system).Settle();
    }
}
