using CV.Core;

namespace CV.Ivra;

/// <summary>An object that lives in a simulation.</summary>
public class SimObject : StoredObject
{
    public static readonly StoredMembers<SimObject> Stored = new();

    /// <summary>Whether the object is left out of what is saved.</summary>
    public virtual bool Transient => false;

    protected override StoredMembers Members => Stored;
}
