using System;

namespace Stage.Sound;

/// <summary>An event that was posted, until everything is over that it has started.</summary>
internal sealed class PostedEvent
{
    public uint Id { get; set; }

    public SceneObject On { get; set; } = null!;

    public BankData Bank { get; set; } = null!;

    /// <summary>The settings of the time when the event was posted: sounds that fade out with their bank keep their loudness.</summary>
    public SoundValues Values { get; set; } = null!;

    public Action<uint>? Ended { get; set; }

    public long Frame { get; set; }

    /// <summary>How many of its players aren't over.</summary>
    public int Players { get; set; }

    /// <summary>Drops what the event refers to: while it waits to be used again, it keeps no bank in memory.</summary>
    public void Forget() => (On, Bank, Values, Ended) = (null!, null!, null!, null);
}
