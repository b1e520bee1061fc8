using System;
using System.Numerics;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>
/// Draws the particles of its object to a target. On the way to the half-way point, which lies to the right, they spread to both sides.
/// Offered to stories.
/// </summary>
[Requires(typeof(ParticleSystem))]
public class ParticleSeekOptimizedWide : ScriptBehaviour
{
    private const float LeastSpread = 8, MostSpread = 16;

    public Transform? target;
    public Transform? halfTarget;

    /// <summary>The speed that a particle gains in a second, in units a second.</summary>
    public float force = 10;

    private ParticleSystem? _system;
    private Particle[] _particles = [];

    /// <summary>How hard each place in the list is pushed aside.</summary>
    private float[] _perpForce = [];

    protected override void WhenStarted() => _system = SceneObject.Get<ParticleSystem>();

    protected override void AfterFrame()
    {
        if (_system is not { IsAlive: true } system || target is not { IsAlive: true } || halfTarget is not { IsAlive: true }) return;
        if (_particles.Length < system.MaxCount) MakeRoom(system.MaxCount);
        Vector3 goal = system.Space switch
        {
            ParticleSpace.Local => Transform.ToLocalPoint(target.Position),
            ParticleSpace.World => target.Position,
            ParticleSpace.Custom => system.CustomSpace?.ToLocalPoint(target.Position) ?? target.Position,
            _ => throw new NotSupportedException($"Unsupported simulation space '{system.Space}'."),
        };
        float half = halfTarget.Position.X, way = system.Transform.Position.X - half;
        Span<Particle> particles = _particles.AsSpan(0, system.CopyTo(_particles));
        for (int i = 0; i < particles.Length; i++)
        {
            ref Particle particle = ref particles[i];
            Vector3 pull = (goal - particle.Position).Normalized() * (force * Time.Delta);
            if (particle.Position.X <= half)
            {
                // Where the system stands at the half-way point itself, there is no way to measure.
                if (way == 0) continue;
                float share = (particle.Position.X - half) / way, squared = share * share;
                particle.Velocity.Z += squared * _perpForce[i] * Time.Delta;
                pull *= 1 - 0.5f * squared;
            }

            particle.Velocity += pull;
        }

        system.CopyFrom(particles);
    }

    private void MakeRoom(int count)
    {
        (_particles, _perpForce) = (new Particle[count], new float[count]);
        for (int i = 0; i < count; i++)
        {
            float push = SharedRandom.NextFloat(LeastSpread, MostSpread);
            _perpForce[i] = i % 3 == 0 ? 0 : i % 2 == 0 ? -push : push;
        }
    }
}

/// <summary>Marks a particle system, and does nothing else.</summary>
[Requires(typeof(ParticleSystem))]
public class ParticleSeekOptimized : ScriptBehaviour;
