using System;
using System.Numerics;

namespace Stage.Particles;

/// <summary>Starting, pausing and stopping a system, and the particles that it emits.</summary>
public sealed partial class ParticleSystem
{
    /// <summary>After a long halt particles go on, they don't jump.</summary>
    private const float LongestStep = 1 / 3f;

    /// <summary>Frame times are rounded: what is so near to a whole particle is one.</summary>
    private const double Tolerance = 1e-6;

    /// <summary>The system that has this one as a sub-emitter.</summary>
    private ParticleSystem? _driver;

    private RandomSequence _random;

    /// <summary>Seconds since the system began, or began anew; below 0 while it waits for that.</summary>
    private double _time;
    private bool _isAtBeginning;

    /// <summary>Whether the system was started in this frame: the frame's picture shows its beginning.</summary>
    private bool _stands;
    private bool _isEmitting;
    private bool _isPaused;

    /// <summary>Whether the system was started and hasn't told yet that everything is over.</summary>
    private bool _isRunOpen;

    /// <summary>Parts of a particle that are left from the last frame.</summary>
    private double _dueByTime;
    private double _dueByDistance;
    private Vector3 _lastPosition;

    /// <summary>Whether it emits, or waits for its start delay. Sub-emitters don't play by themselves.</summary>
    public bool IsPlaying => _isEmitting && !_isPaused;

    /// <summary>Whether it emits, waits or holds particles, or one of those below it does.</summary>
    public bool IsBusy(bool withChildren = true) => IsOn && (_isEmitting || _count > 0) || withChildren && IsAnyBusy(Transform);

    /// <summary>Begins, or goes on after a pause. Inactive ones don't play.</summary>
    public void Play(bool withChildren = true) => Tell(withChildren, static system => system.PlayAlone());

    /// <summary>Everything stands still, the particles too.</summary>
    public void Pause(bool withChildren = true) => Tell(withChildren, static system => system._isPaused = system.IsOn);

    /// <summary>Emits no more; what is there lives on.</summary>
    public void Stop(bool withChildren = true) => Tell(withChildren, static system => system._isEmitting = system._isPaused = false);

    /// <summary>Stops, and nothing is left.</summary>
    public void StopAndClear(bool withChildren = true) => Tell(withChildren, static system =>
    {
        system._isEmitting = system._isPaused = false;
        system._count = system._settled = 0;
    });

    /// <summary>Emits some more particles, whether the system plays or not.</summary>
    public void Emit(int count)
    {
        if (!IsOn) return;
        OpenRun();
        Emit(count, Around.Position, 0);
    }

    internal void Advance()
    {
        if (_isPaused) return;
        float seconds = Math.Min((UsesRealTime ? Time.RealDelta : Time.Delta) * SimulationSpeed, LongestStep);
        if (!(seconds > 0)) seconds = 0;
        Move(seconds);
        if (_driver == null && _isEmitting) GoOn(_stands ? 0 : seconds);
        else _isEmitting = false;
        _stands = false;
    }

    /// <summary>
    /// Ends the frame after all systems have moved, since they emit into each other. A system whose last particle is gone does what its
    /// stop action says.
    /// </summary>
    internal void Settle()
    {
        _settled = _count;
        if (!_isRunOpen || _isEmitting || HasParticles) return;
        _isRunOpen = false;
        switch (StopAction)
        {
            case StopAction.Disable: SceneObject.SetActive(false); break;
            case StopAction.Destroy: SceneObject.Destroy(); break;
            case StopAction.Callback: SceneObject.TellAlone(Hooks.WhenParticlesEnded); break;
        }
    }

    /// <summary>Emits along the way of another system's particle, whose age is this one's time.</summary>
    /// <param name="fromAge">Up to which it has done so; below 0 at the particle's birth.</param>
    private void EmitAlong(in Particle particle, Vector3 from, float fromAge, in Surroundings there)
    {
        if (!IsOn || !Emits) return;
        ref readonly Surroundings around = ref Around;
        Vector3 position = around.FromWorld(there.ToWorld(particle.Position)), way = around.FromWorld(there.ToWorld(from)) - position;
        float length = particle.Age - Math.Max(fromAge, 0);
        foreach (Burst burst in Bursts)
        {
            if (burst.Time > particle.Age || burst.Time <= fromAge) continue;
            float age = particle.Age - burst.Time;
            Emit(Count(burst), position + way * Share(age, length), age);
        }

        double rate = RateOverTime.At(particle.Age / particle.Lifetime, particle.Chance);
        double before = Math.Floor(Math.Max(fromAge, 0) * rate), now = Math.Floor(particle.Age * rate);
        for (int left = (int)Math.Min(now - before, MaxCount); left > 0; left--)
        {
            float age = (float)(particle.Age - (now - left + 1) / rate);
            Emit(1, position + way * Share(age, length), age);
        }
    }

    /// <summary>All bursts at once, where a particle of another system has died.</summary>
    private void EmitAt(Vector3 worldPosition)
    {
        if (!IsOn || !Emits) return;
        Vector3 position = Around.FromWorld(worldPosition);
        foreach (Burst burst in Bursts) Emit(Count(burst), position, 0);
    }

    protected override void WhenEnabled()
    {
        Engine.Current.Particles.Add(this);
        BeginChance();
        if (PlayOnEnable) PlayAlone();
    }

    /// <summary>Drops all particles without the stop action: code that hides an effect doesn't wait for its end.</summary>
    protected override void WhenDisabled()
    {
        Engine.Current.Particles.Remove(this);
        _isEmitting = _isPaused = _isRunOpen = false;
        _count = _settled = 0;
    }

    private static float Share(float part, float whole) => whole > 0 ? part / whole : 0;

    private static bool IsAnyBusy(Transform parent)
    {
        foreach (Transform child in parent.Children)
        {
            if (child.SceneObject.Get<ParticleSystem>() is { } system && system.IsBusy(withChildren: false) || IsAnyBusy(child)) return true;
        }

        return false;
    }

    private static void TellBelow(Transform parent, Action<ParticleSystem> change)
    {
        foreach (Transform child in parent.Children)
        {
            if (child.SceneObject.Get<ParticleSystem>() is { } system) change(system);
            TellBelow(child, change);
        }
    }

    private void Tell(bool withChildren, Action<ParticleSystem> change)
    {
        change(this);
        if (withChildren) TellBelow(Transform, change);
    }

    private void PlayAlone()
    {
        if (!IsOn) return;
        _isPaused = false;
        if (_isEmitting || _driver != null) return;
        OpenRun();
        (_isEmitting, _stands, _isAtBeginning, _dueByTime, _dueByDistance) = (true, true, true, 0, 0);
        _time = -Math.Max(StartDelay.At(0, _random.NextFloat()), 0);
    }

    private void OpenRun()
    {
        if (_isRunOpen) return;
        _isRunOpen = true;
        BeginChance();
    }

    private void BeginChance() => _random = new RandomSequence(Seed != 0 ? Seed : SharedRandom.Next(1, int.MaxValue));

    /// <summary>Emits what comes in the next seconds.</summary>
    private void GoOn(float seconds)
    {
        Vector3 position = Around.Position;
        if (_stands) _lastPosition = position;
        Vector3 way = _lastPosition - position;
        _lastPosition = position;
        if (Emits && _time >= 0)
        {
            double due = RateOverDistance.At(Progress, _random.NextFloat()) * way.Length();
            EmitEvenly(ref _dueByDistance, due, seconds, 0, way, seconds);
        }

        for (double left = seconds; ;)
        {
            double before = _time;
            _time = Math.Min(before + left, Math.Max(before, Duration));
            left = Math.Max(left - (_time - before), 0);
            if (_time < 0) return;
            if (Emits) EmitBetween(Math.Max(before, 0), left, way, seconds);
            _isAtBeginning = false;
            if (_time < Duration) return;
            if (!Loop)
            {
                _isEmitting = false;
                return;
            }

            (_time, _isAtBeginning) = (0, true);
        }
    }

    private void EmitBetween(double from, double after, Vector3 way, float seconds)
    {
        foreach (Burst burst in Bursts)
        {
            if (burst.Time > _time || burst.Time < from || burst.Time == from && !_isAtBeginning) continue;
            float age = (float)(_time - burst.Time + after);
            Emit(Count(burst), Around.Position + way * Share(age, seconds), age);
        }

        double length = _time - from, rate = RateOverTime.At(Progress, _random.NextFloat());
        EmitEvenly(ref _dueByTime, rate * length, length, after, way, seconds);
    }

    /// <summary>Emits each particle at its own moment, and where the system was then.</summary>
    private void EmitEvenly(ref double due, double more, double length, double after, Vector3 way, float seconds)
    {
        if (!(more > 0)) return;
        due = Math.Min(due + more, MaxCount);
        for (; due >= 1 - Tolerance && _count < MaxCount; due--)
        {
            float age = (float)(after + length * Math.Max(due - 1, 0) / more);
            Emit(1, Around.Position + way * Share(age, seconds), age);
        }

        due -= Math.Floor(due + Tolerance);
    }

    private int Count(in Burst burst) => (int)MathF.Round(burst.Count.At(Progress, _random.NextFloat()));
}
