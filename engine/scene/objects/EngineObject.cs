using System;
using System.Threading;

namespace Stage;

/// <summary>
/// Something that lives until it is destroyed, even if it is still referred to. A dead object equals null, reads as default values
/// and drops what is written to it.
/// </summary>
public abstract class EngineObject
{
    private static int _lastId;

    private string _name = "";
    private ObjectFlags _flags;

    /// <summary>Never given to another object.</summary>
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public bool IsAlive { get; private protected set; } = true;

    /// <summary>Whether the object's last hook runs: destroying it again changes nothing.</summary>
    private protected bool IsDying { get; set; }

    public virtual string Name
    {
        get => IsAlive ? _name : "";
        set
        {
            if (IsAlive) _name = value ?? "";
        }
    }

    public ObjectFlags Flags
    {
        get => IsAlive ? _flags : ObjectFlags.None;
        set
        {
            if (IsAlive) _flags = value;
        }
    }

    /// <summary>Takes effect near the end of the frame, after the late updates.</summary>
    public void Destroy()
    {
        if (!IsAlive) return;
        if (Engine.Running is { } engine) engine.Destruction.Add(this);
        else DestroyNow();
    }

    public void DestroyNow()
    {
        if (IsAlive && !IsDying) Die();
    }

    /// <summary>A new object of the same class with the same authored values.</summary>
    internal virtual EngineObject CopyAlone() => Copier.CopyAsset(this);

    /// <summary>Ends the object's life.</summary>
    private protected virtual void Die()
    {
        IsDying = true;
        Guarded.Run(WhenDestroyed);
        IsAlive = false;
    }

    /// <summary>The last call of an object's life: it still reads as alive. Frees textures, buffers and the like.</summary>
    protected virtual void WhenDestroyed()
    {
    }

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (a is null ? !b!.IsAlive : b is null && !a.IsAlive);

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>Identity, dead or alive, so that objects stay found as keys.</summary>
    public sealed override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public sealed override int GetHashCode() => Id;

    public override string ToString() => IsAlive ? $"{Name} ({GetType().Name})" : "null";
}

/// <summary>Marks that tools read; the engine itself only keeps them.</summary>
[Flags]
public enum ObjectFlags
{
    None = 0,
    Hidden = 0x01,
    NotSavedInEditor = 0x04,
    NotSavedInBuild = 0x10,
    NotUnloaded = 0x20,
    NotSavedOrUnloaded = NotSavedInEditor | NotSavedInBuild | NotUnloaded,
}
