namespace Stage.Particles;

/// <summary>Another system that emits where particles of this one are.</summary>
[Authored]
public sealed class SubEmitter
{
    public SubEmitterMoment When;
    public ParticleSystem? System;
}

public enum SubEmitterMoment
{
    /// <summary>From a particle's birth on, along its way: the other system's time is the particle's age.</summary>
    Birth,
    /// <summary>All bursts of the other system, where a particle dies.</summary>
    Death,
}
