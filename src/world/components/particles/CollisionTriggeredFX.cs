using Stage;
using Stage.Particles;
using Stage.Physics;

namespace Quorrel.UX;

/// <summary>Plays an effect while something is in the volume of its object. Offered to stories.</summary>
public class CollisionTriggeredFX : ScriptBehaviour
{
    public ParticleSystem? triggeredFX;

    protected override void WhenStarted() => Stop();

    protected override void WhenTriggerEntered(Collider other)
    {
        if (triggeredFX is { IsAlive: true } effect) effect.Play();
    }

    protected override void WhenTriggerLeft(Collider other) => Stop();

    private void Stop()
    {
        if (triggeredFX is { IsAlive: true } effect) effect.Stop();
    }
}
