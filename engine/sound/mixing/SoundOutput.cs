using System;

namespace Stage.Sound;

/// <summary>Where the mix goes.</summary>
internal abstract class SoundOutput : IDisposable
{
    /// <summary>Whether nobody listens meanwhile, so that the mixer can take its time.</summary>
    public virtual bool CanWait => true;

    /// <summary>Comes before the frame's new sounds.</summary>
    public abstract void EachFrame();

    /// <summary>While the program is paused there are no frames.</summary>
    public abstract void Pause(bool paused);

    public virtual void Dispose()
    {
    }
}
