using System;

namespace Stage.Sound;

/// <summary>The receiver of the mix, such as a sound card.</summary>
internal abstract class SoundOutput : IDisposable
{
    /// <summary>Whether the mixer can take its time, because no sound card waits for it.</summary>
    public virtual bool CanWait => true;

    /// <summary>Comes before the frame's new sounds.</summary>
    public abstract void EachFrame();

    /// <summary>While the program is paused there are no frames.</summary>
    public abstract void Pause(bool paused);

    public virtual void Dispose()
    {
    }
}
