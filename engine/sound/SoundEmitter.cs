using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>Marks an object that makes sounds of its own, and says who hears them.</summary>
public sealed class SoundEmitter : Behaviour
{
    /// <summary>The default listener where there are none.</summary>
    public List<SoundListener> Listeners = [];
}
