using System;
using System.Numerics;

namespace Stage.Sound;

/// <summary>Ears in the scene, for sounds that don't reach everywhere. The first one becomes the default.</summary>
public sealed class SoundListener : Behaviour
{
    protected override void WhenEnabled() => Engine.Current.Sound.DefaultListener ??= this;

    /// <summary>How loud something is to the nearest of an object's listeners, and on which side. Without any it is everywhere.</summary>
    internal static (float Gain, float Side) Hear(SceneObject source, float reach)
    {
        (float Distance, float Side)? nearest = null;
        if (source.Get<SoundEmitter>() is { Listeners.Count: > 0 } emitter)
        {
            foreach (SoundListener listener in emitter.Listeners) Listen(listener);
        }
        else
        {
            Listen(Engine.Current.Sound.DefaultListener);
        }

        return nearest is not var (distance, side) ? (1, 0) : (MathF.Pow(Math.Max(0, 1 - distance / reach), 2), side);

        void Listen(SoundListener? listener)
        {
            if (listener is not { IsActiveAndEnabled: true }) return;
            Vector3 way = source.Transform.Position - listener.Transform.Position;
            float distance = way.Length();
            if (distance < (nearest?.Distance ?? float.PositiveInfinity))
                nearest = (distance, distance > 0 ? Vector3.Dot(way, listener.Transform.Right) / distance : 0);
        }
    }
}
