using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>An object that lives in a simulation.</summary>
public class SimObject : StoredObject
{
    public static readonly StoredMembers<SimObject> Stored = new();

    public static SimObject Create(Simulation sim_, SimObject? parent_, ProtoSimObject? proto_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("SimObject.Create is missing");

    /// <summary>Whether the object is left out of what is saved.</summary>
    public virtual bool Transient => false;

    protected override StoredMembers Members => Stored;
}

/// <summary>Something that can be removed now, at a time, or after a delay.</summary>
public interface IDelayedRemovable
{
    void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_);
}
