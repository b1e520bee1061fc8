using System;
using System.Numerics;

namespace Stage.Particles;

/// <summary>The particles that live. The oldest are the first, so that new ones are drawn above them.</summary>
public sealed partial class ParticleSystem
{
    private Particle[] _particles = [];
    private int _count;

    /// <summary>How many were there in the last frame: the others stand until the next.</summary>
    private int _settled;

    private Surroundings _around;
    private long _aroundAt = -1;

    public int ParticleCount => _count;

    internal ReadOnlySpan<Particle> Particles => _particles.AsSpan(0, _count);

    /// <summary>The object that the particles move with; none for the world.</summary>
    internal Transform? SpaceOfParticles => Space switch
    {
        ParticleSpace.Local => Transform,
        ParticleSpace.Custom => CustomSpace,
        _ => null,
    };

    private ref readonly Surroundings Around
    {
        get
        {
            if (_aroundAt == Transform.Moves) return ref _around;
            _around = new Surroundings(Transform, SpaceOfParticles, Gravity);
            _aroundAt = Transform.Moves;
            return ref _around;
        }
    }

    /// <summary>0 to 1. Sub-emitters have the time of the system that they belong to, so that all of a burst can look alike.</summary>
    private float Progress => _driver is { IsAlive: true } ? _driver.Progress : (float)Math.Clamp(_time / Duration, 0, 1);

    private bool HasParticles => _count > 0 || _subEmitters.Exists(static sub => sub.System is { HasParticles: true });

    /// <summary>Copies as many living particles as there is room for. Gives their number.</summary>
    public int CopyTo(Span<Particle> buffer)
    {
        int count = Math.Min(_count, buffer.Length);
        _particles.AsSpan(0, count).CopyTo(buffer);
        return count;
    }

    /// <summary>Puts these particles in the place of all others.</summary>
    public void CopyFrom(ReadOnlySpan<Particle> particles)
    {
        if (!IsOn) return;
        _count = _settled = Math.Min(particles.Length, MaxCount);
        if (_particles.Length < _count) _particles = new Particle[_count];
        particles[.._count].CopyTo(_particles);
    }

    private void Emit(int count, Vector3 position, float age)
    {
        if (count <= 0) return;
        var changes = new Changes(this);
        for (int i = 0; i < count && _count < MaxCount; i++)
        {
            if (_count == _particles.Length) Array.Resize(ref _particles, Math.Clamp(_count * 2, Math.Min(16, MaxCount), MaxCount));
            ref Particle particle = ref _particles[_count];
            particle = Make(position);
            if (Live(ref particle, age, changes, isNew: true)) _count++;
        }
    }

    private Particle Make(Vector3 position)
    {
        float time = Progress;
        (Vector3 way, Vector3 direction) = Shape.Next(ref _random);
        return new Particle
        {
            Position = position + Around.Way(way),
            Velocity = Around.Push(direction) * StartSpeed.At(time, _random.NextFloat()),
            Colour = StartColour.At(time, _random.NextFloat()),
            Size = StartSize.At(time, _random.NextFloat()) * Around.Scale,
            Rotation = StartRotation.At(time, _random.NextFloat()),
            Lifetime = StartLifetime.At(time, _random.NextFloat()),
            Chance = _random.NextFloat(),
        };
    }

    private void Move(float seconds)
    {
        _aroundAt = -1;
        var changes = new Changes(this);
        int kept = 0;
        for (int i = 0; i < _count; i++)
        {
            if (i < _settled && !Live(ref _particles[i], seconds, changes)) continue;
            if (kept < i) _particles[kept] = _particles[i];
            kept++;
        }

        _count = kept;
    }

    /// <summary>False at the end of its life.</summary>
    private bool Live(ref Particle particle, float seconds, in Changes changes, bool isNew = false)
    {
        Vector3 from = particle.Position;
        float age = particle.Age;
        bool lives = age + seconds < particle.Lifetime;
        changes.Apply(ref particle, lives ? seconds : particle.Lifetime - age);
        for (int i = 0; i < _subEmitters.Count; i++)
        {
            if (_subEmitters[i] is not { System: { } system } sub) continue;
            if (sub.When == SubEmitterMoment.Birth) system.EmitAlong(particle, from, isNew ? -1 : age, Around);
            else if (!lives) system.EmitAt(Around.ToWorld(particle.Position));
        }

        return lives;
    }

    /// <summary>The changes of particles while time goes by.</summary>
    private readonly struct Changes(ParticleSystem system)
    {
        private readonly Surroundings _around = system.Around;
        private readonly AmountVector _velocity = system.VelocityOverLifetime;
        private readonly AmountVector _force = system.ForceOverLifetime;
        private readonly Amount _rotation = system.RotationOverLifetime;
        private readonly bool _drifts = system.VelocityOverLifetime != default;
        private readonly bool _isPushed = system.ForceOverLifetime != default;
        private readonly bool _turns = system.RotationOverLifetime != default;

        public void Apply(ref Particle particle, float seconds)
        {
            particle.Age += seconds;
            float share = particle.Age / particle.Lifetime;
            Vector3 pull = _around.Pull;
            if (_isPushed) pull += _around.Push(_force.At(share, particle.Chance));
            particle.Position += (particle.Velocity + pull * (seconds / 2)) * seconds;
            particle.Velocity += pull * seconds;
            if (_drifts) particle.Position += _around.Push(_velocity.At(share, particle.Chance)) * seconds;
            if (_turns) particle.Rotation += _rotation.At(share, particle.Chance) * seconds;
        }
    }
}
