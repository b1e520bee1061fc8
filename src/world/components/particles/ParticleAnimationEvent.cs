using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>Lets the events of clips steer a particle system. Offered to stories.</summary>
public class ParticleAnimationEvent : ScriptBehaviour
{
    public ParticleSystem? Particle;
    public int DefaultEmitMin = 20;
    public int DefaultEmitMax = 30;

    private ParticleSystem? Steered => Particle is { IsAlive: true } ? Particle : null;

    /// <summary>Some particles, as many as the defaults say.</summary>
    public void Emit() => Steered?.Emit(SharedRandom.NextIncluding(DefaultEmitMin, DefaultEmitMax));

    public void Emit(int count) => Steered?.Emit(count);

    public void SetEmissionOverTime(float rate)
    {
        if (Steered is { } system) system.RateOverTime = rate;
    }

    public void SetEmissionOverDistnce(float rate)
    {
        if (Steered is { } system) system.RateOverDistance = rate;
    }

    public void Play() => Steered?.Play();

    public void Pause() => Steered?.Pause();

    public void Stop() => Steered?.Stop();

    public void Clear() => Steered?.StopAndClear();
}
