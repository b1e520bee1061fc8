using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>An object that lives in a simulation, with a scope for its scripts, and perhaps with a parent and children.</summary>
public partial class SimObject : StoredObject, IDelayedRemovable, IEventScope, IScriptInspectable
{
    public const int InvalidSimObjectID = -1;

    private object?[]? _kept;
    private int _instanceID = InvalidSimObjectID;
    private Simulation? _sim;
    private SimObject? _parent;
    private CVLinkedList<SimObject>? _children;

    /// <summary>What the object was created with, as far as it can be saved.</summary>
    protected Dictionary<string, object?>? _persistedParams;

    /// <summary>Fires when the object is removed. It is saved with what was registered on it.</summary>
    public SerializableCallbackToken? Token;

    /// <summary>An object to be read.</summary>
    public SimObject()
    {
    }

    /// <summary>Registers the object. It is ready for use after <see cref="Initialize"/>.</summary>
    public SimObject(Simulation sim_, SimObject? parent_, ProtoSimObject? proto_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("SimObject is missing");

    public static SimObject Create(Simulation sim_, SimObject? parent_, ProtoSimObject? proto_, Dictionary<string, object?>? params_)
    {
        var created = new SimObject(sim_, parent_, proto_, params_);
        created.Initialize();
        return created;
    }

    /// <summary>Such an object has no id, is nobody's child and is left out of what is saved.</summary>
    public virtual bool Transient => false;

    /// <summary>Names the object in its simulation.</summary>
    public int InstanceID => _instanceID;

    /// <summary>Null when the object was removed.</summary>
    public Simulation? Sim => _sim;

    public SimObject? Parent
    {
        get => _parent;
        protected set => _parent = value;
    }

    public CVLinkedList<SimObject> Children => _children ??= new();

    /// <summary>Null also for an object that was read, until it is completed.</summary>
    public ProtoSimObject? Proto { get; private set; }

    /// <summary>What the object was created with, and the definition's defaults.</summary>
    public Dictionary<string, object?>? Params { get; protected set; }

    /// <summary>What the object's scripts see.</summary>
    public Context? Context { get; private set; }

    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public T? Param<T>(string name_, T? default_ = default) => Params.GetOrDefaultAs(name_, default_);

    /// <summary>Makes a new object ready for use, and its parent's child.</summary>
    public virtual void Initialize() => throw new NotSupportedException("SimObject.Initialize is missing");

    public virtual void AddChild(SimObject child_) => throw new NotSupportedException("SimObject.AddChild is missing");

    public virtual void RemoveChild(SimObject child_) => throw new NotSupportedException("SimObject.RemoveChild is missing");

    public bool IsAncestorOf(SimObject object_) => throw new NotSupportedException("SimObject.IsAncestorOf is missing");

    /// <summary>Removes the object with its children, after telling it.</summary>
    public void Remove() => throw new NotSupportedException("SimObject.Remove is missing");

    /// <param name="specificTime_">Comes before a delay.</param>
    public void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_) =>
        throw new NotSupportedException("SimObject.Remove is missing");

    /// <summary>Called before the object is removed. It is still there for its scripts.</summary>
    public virtual void OnPreRemove() => throw new NotSupportedException("SimObject.OnPreRemove is missing");

    /// <summary>Removes the object with its children at once.</summary>
    public void RemoveFromSim() => throw new NotSupportedException("SimObject.RemoveFromSim is missing");

    public void StartSession(object? sessionData_) => throw new NotSupportedException("SimObject.StartSession is missing");

    /// <summary>A copy with its children and an id of its own. It is the last child of the same parent.</summary>
    public SimObject? Clone(Simulation? newSim_) => throw new NotSupportedException("SimObject.Clone is missing");

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, ref _kept, key, out result) || ScriptFallback.ScriptTryGet(key, out result);

    public override string ToString()
    {
        string name = Proto is null ? $"<invalid {_deserializedProtoID}>" : Proto.Name ?? "<unnamed>";
        return $"{GetType().Name}:{_instanceID} {name}{(_sim is null ? "<removed>" : "")}";
    }

    /// <summary>Answers scripts that ask for none of the members.</summary>
    protected virtual object? ScriptFallback => null;

    /// <summary>Makes what isn't saved: in a new object, and again in one that was read.</summary>
    protected virtual void InitNonSerialized() => throw new NotSupportedException("SimObject.InitNonSerialized is missing");

    protected virtual void InitContext() => throw new NotSupportedException("SimObject.InitContext is missing");

    protected virtual void InitParams() => throw new NotSupportedException("SimObject.InitParams is missing");

    protected virtual void InitChildren()
    {
    }

    /// <summary>
    /// Begins to listen to events. A new object does so when its values exist. After a load the simulation calls this, when all objects are
    /// back, in the order of their ids: so events reach them as before.
    /// </summary>
    protected internal virtual void InitEventHandlers()
    {
    }

    protected virtual void OnChildAdded(SimObject child_)
    {
    }

    protected virtual void OnChildRemoved(SimObject child_)
    {
    }

    protected virtual void OnSessionStart(object? sessionData_)
    {
    }

    protected virtual void OnRemovedFromSim()
    {
    }

    /// <summary>Adds what a copy shares with the object.</summary>
    protected virtual List<object?> GetCloneExcludes(SimObject root_, List<object?>? excludes_) =>
        throw new NotSupportedException("SimObject.GetCloneExcludes is missing");

    protected virtual void OnPostCloned(SimObject clone_)
    {
    }
}

/// <summary>Something that can be removed now, at a time, or after a delay.</summary>
public interface IDelayedRemovable
{
    void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_);
}
