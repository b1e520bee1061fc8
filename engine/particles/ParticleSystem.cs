using System;
using System.Collections.Generic;

namespace Stage.Particles;

/// <summary>
/// Emits particles and moves them. Its settings can be read and put back at any time. What differs "over lifetime" is worked out for
/// each particle from its age: 0 at its birth, 1 at its death.
/// </summary>
[Requires(typeof(ParticleRenderer))]
public sealed partial class ParticleSystem : Component
{
    private const float ShortestDuration = 0.01f;

    private readonly List<SubEmitter> _subEmitters = [];

    /// <summary>How long it emits, in seconds; with <see cref="Loop"/> it begins anew then.</summary>
    [Authored]
    public float Duration { get => Read(field); set => Change(ref field, value >= ShortestDuration ? value : ShortestDuration); } = 5;

    [Authored]
    public bool Loop { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>Whether it plays as soon as its object is active, and anew each time.</summary>
    [Authored]
    public bool PlayOnEnable { get => Read(field); set => Change(ref field, value); } = true;

    [Authored]
    public Amount StartDelay { get => Read(field); set => Change(ref field, value); }

    /// <summary>How long a particle lives, in seconds. Curves of what particles begin with follow the time of the system.</summary>
    [Authored]
    public Amount StartLifetime { get => Read(field); set => Change(ref field, value); } = 5;

    [Authored]
    public Amount StartSpeed { get => Read(field); set => Change(ref field, value); } = 5;

    [Authored]
    public Amount StartSize { get => Read(field); set => Change(ref field, value); } = 1;

    /// <summary>In degrees, to the left.</summary>
    [Authored]
    public Amount StartRotation { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public ColourChoice StartColour { get => Read(field); set => Change(ref field, value); } = Colour.White;

    /// <summary>The speed that particles gain downwards in each second; below 0 they rise.</summary>
    [Authored]
    public float Gravity { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public float SimulationSpeed { get => Read(field); set => Change(ref field, value); } = 1;

    /// <summary>Whether the speed of the scene doesn't matter to it.</summary>
    [Authored]
    public bool UsesRealTime { get => Read(field); set => Change(ref field, value); }

    /// <summary>The most particles at a time.</summary>
    [Authored]
    public int MaxCount { get => Read(field); set => Change(ref field, Math.Max(value, 0)); } = 1000;

    [Authored]
    public ParticleSpace Space { get => Read(field); set => Change(ref field, value); }

    /// <summary>The object of the custom space; none for the world.</summary>
    [Authored]
    public Transform? CustomSpace { get => Read(field) is { IsAlive: true } space ? space : null; set => Change(ref field, value); }

    /// <summary>Whether particles come by themselves while it plays.</summary>
    [Authored]
    public bool Emits { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>Particles a second.</summary>
    [Authored]
    public Amount RateOverTime { get => Read(field); set => Change(ref field, value); } = 10;

    /// <summary>Particles for each unit that the system moves through the space of its particles.</summary>
    [Authored]
    public Amount RateOverDistance { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public Burst[] Bursts { get => Read(field) ?? []; set => Change(ref field, value); } = [];

    [Authored]
    public EmissionShape Shape { get; set => field = value ?? new(); } = new();

    /// <summary>Multiplied with the colour that a particle began with.</summary>
    [Authored]
    public Gradient? ColourOverLifetime { get => Read(field); set => Change(ref field, value); }

    /// <summary>Multiplied with the size that a particle began with.</summary>
    [Authored]
    public Curve? SizeOverLifetime { get => Read(field); set => Change(ref field, value); }

    /// <summary>Degrees a second, to the left.</summary>
    [Authored]
    public Amount RotationOverLifetime { get => Read(field); set => Change(ref field, value); }

    /// <summary>A velocity on top of the particle's own, along the axes of the system.</summary>
    [Authored]
    public AmountVector VelocityOverLifetime { get => Read(field); set => Change(ref field, value); }

    /// <summary>Changes a particle's own velocity, along the axes of the system.</summary>
    [Authored]
    public AmountVector ForceOverLifetime { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public TextureSheet TextureSheet { get; set => field = value ?? new(); } = new();

    /// <summary>The number that chance begins with: the same one gives the same particles each time; 0 gives others.</summary>
    [Authored]
    public int Seed { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public StopAction StopAction { get => Read(field); set => Change(ref field, value); }

    /// <summary>
    /// Systems that emit only for this one's particles, and nothing by themselves. None of them can have this one among its own.
    /// </summary>
    [Authored]
    public SubEmitter[] SubEmitters
    {
        get => IsAlive ? [.. _subEmitters] : [];
        set
        {
            if (!IsAlive) return;
            foreach (SubEmitter before in _subEmitters)
            {
                if (before.System is { } system && system._driver == this) system._driver = null;
            }

            _subEmitters.Clear();
            foreach (SubEmitter sub in value)
            {
                if (sub.System is not { } system) continue;
                if (IsDrivenBy(system))
                {
                    Log.Error($"The particle system '{system.Name}' can't be a sub-emitter of '{Name}': it would follow itself.");
                    continue;
                }

                system._driver = this;
                _subEmitters.Add(sub);
            }
        }
    }

    private bool IsDrivenBy(ParticleSystem other)
    {
        for (ParticleSystem? above = this; above is not null; above = above._driver)
        {
            if (ReferenceEquals(above, other)) return true;
        }

        return false;
    }
}

/// <summary>Particles that come all at once, at some time of the system.</summary>
[Authored]
public readonly record struct Burst([property: Authored] float Time, [property: Authored] Amount Count);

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

/// <summary>The space that particles move with, once they are there.</summary>
public enum ParticleSpace
{
    /// <summary>Particles move with their system.</summary>
    Local,
    /// <summary>Particles move with nothing.</summary>
    World,
    /// <summary>Particles move with another object.</summary>
    Custom,
}

/// <summary>The end of a system that has stopped and whose last particle is gone.</summary>
public enum StopAction
{
    None,
    /// <summary>The system's object is deactivated.</summary>
    Disable,
    /// <summary>The system's object is destroyed.</summary>
    Destroy,
    /// <summary>The components of its object are told.</summary>
    Callback,
}
