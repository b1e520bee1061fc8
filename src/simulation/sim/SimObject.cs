using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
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
    private bool _isLeaving;

    /// <summary>The parameters that the object was created with, as far as they can be saved.</summary>
    protected Dictionary<string, object?>? _persistedParams;

    /// <summary>Fires when the object is removed. It is saved with what was registered on it.</summary>
    public SerializableCallbackToken? Token;

    /// <summary>An object to be read.</summary>
    public SimObject() => _missing = [];

    /// <summary>Registers the object. It is ready for use after <see cref="Initialize"/>.</summary>
    public SimObject(Simulation sim_, SimObject? parent_, ProtoSimObject? proto, Dictionary<string, object?>? parameters)
    {
        ArgumentNullException.ThrowIfNull(sim_);
        if (!sim_.Processing) throw new InvalidOperationException("!sim_.Processing");
        if (parent_ is not null && parent_.Sim != sim_) throw new ArgumentException("parent_ is in a different sim_");
        (_sim, _parent, Proto, _persistedParams) = (sim_, parent_, proto, parameters.CopyOrNull());
        if (Transient) return;
        Simulation.SanitizeParams(_persistedParams, true);
        _instanceID = sim_.AddSimObject(this);
    }

    public static SimObject Create(Simulation sim, SimObject? parent, ProtoSimObject? proto, Dictionary<string, object?>? parameters)
    {
        var created = new SimObject(sim, parent, proto, parameters);
        created.Initialize();
        return created;
    }

    /// <summary>Whether the object has no id and no parent, and is left out of saves.</summary>
    public virtual bool Transient => false;

    /// <summary>Names the object in its simulation.</summary>
    public int InstanceID => _instanceID;

    /// <summary>Null when the object was removed.</summary>
    public Simulation? Sim => _sim;

    public bool IsAlive => _sim is not null;

    /// <summary>Whether the object is just leaving its simulation. Who hears of that can give it nothing new, which would stay behind.</summary>
    internal bool IsGoing => _sim is not null && !Transient && _sim.GetSimObjectByID(_instanceID) != this;

    /// <summary>Whether the object has left its simulation, or is just leaving it.</summary>
    internal bool HasGone => _sim is null || IsGoing;

    /// <summary>Whether the parent has the object among its children: not yet while it is new, and no more as it leaves.</summary>
    private protected bool IsInPlace => _parent is null || _parent._children?.Contains(this) == true;

    public SimObject? Parent
    {
        get => _parent;
        protected set => _parent = value;
    }

    public CVLinkedList<SimObject> Children => _children ??= new();

    /// <summary>Null also for an object that was read, until it is completed.</summary>
    public ProtoSimObject? Proto { get; private set; }

    /// <summary>The parameters that the object was created with, and the definition's defaults.</summary>
    public Dictionary<string, object?>? Params { get; protected set; }

    /// <summary>The scope of the object's scripts.</summary>
    public Context? Context { get; private set; }

    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public T? Param<T>(string name, T? fallback = default) => Params.GetOrDefaultAs(name, fallback);

    /// <summary>Makes a new object ready for use, and its parent's child.</summary>
    public virtual void Initialize()
    {
        Token ??= new SerializableCallbackToken();
        bool isReady = false;
        try
        {
            InitNonSerialized();
            InitEventHandlers();
            isReady = true;
        }
        finally
        {
            if (!isReady && !Transient) Discard();
        }
        try
        {
            if (!Transient) _sim!.Announce(this, true);
            InitChildren();
        }
        finally
        {
            // Listeners that were told of the object may have moved or removed it already, or its parent, with which it goes.
            if (!Transient && _parent is { HasGone: true }) Remove();
            else if (!Transient && _sim is not null && !IsInPlace) _parent!.AddChild(this);
        }
    }

    public virtual void AddChild(SimObject child_)
    {
        ArgumentNullException.ThrowIfNull(child_);
        if (_sim is null) throw new InvalidOperationException("Attempting to add child to an invalid parent.");
        if (child_.Transient) throw new InvalidOperationException("Attempting to add transient child to persistence hierarchy");
        if (child_.Parent != this) throw new InvalidOperationException("child_.Parent must be set correctly before calling Parent.AddChild");
        if (Children.Contains(child_)) throw new InvalidOperationException("Attempting to add child object twice.");
        Children.AddLast(child_);
        OnChildAdded(child_);
    }

    public virtual void RemoveChild(SimObject child)
    {
        if (_children?.Remove(child) != true) throw new InvalidOperationException("Attempting to remove object not in child list.");
        OnChildRemoved(child);
    }

    public bool IsAncestorOf(SimObject object_)
    {
        ArgumentNullException.ThrowIfNull(object_);
        SimObject? ancestor = object_._parent;
        while (ancestor is not null && ancestor != this) ancestor = ancestor._parent;
        return ancestor is not null;
    }

    /// <summary>Removes the object with its children, after telling it. Nothing happens if that is under way.</summary>
    public void Remove()
    {
        if (_isLeaving || _sim is null) return;
        _isLeaving = true;
        try
        {
            OnPreRemove();
            if (_sim is not null) RemoveFromSim();
        }
        finally
        {
            _isLeaving = false;
        }
    }

    /// <param name="specificTime">Comes before a delay.</param>
    public void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? lifetime)
    {
        if (_sim is null) return;
        if ((specificTime is null ? lifetime : specificTime - _sim.Now) is { } delay) _sim.SetSimObjectLifetime(this, delay);
        else Remove();
    }

    /// <summary>Called before the object is removed. It is still there for its scripts.</summary>
    public virtual void OnPreRemove() => FireToken();

    /// <summary>Removes the object with its children at once.</summary>
    public void RemoveFromSim()
    {
        if (_sim is null) throw new InvalidOperationException("Attempting to RemoveFromSim when _sim is null.");
        _sim.CheckRemoval(this);
        RuntimeHelpers.EnsureSufficientExecutionStack();
        bool isFirst = !_isLeaving;
        _isLeaving = true;
        Exception? failure = null;
        // A child that goes with its parent still holds what it gave to others.
        Try(FireToken);
        Try(() => _sim.RemoveSimObject(this));
        Try(OnRemovedFromSim);
        _children?.ForEach(child =>
        {
            // Who hears that a child goes may remove its parent.
            if (!child.IsGoing) Try(child.RemoveFromSim);
        });
        _children = null;
        if (!Transient && _parent is not null && IsInPlace) Try(() => _parent.RemoveChild(this));
        if (!Transient) _parent = null;
        _sim = null;
        if (isFirst) _isLeaving = false;
        if (failure is not null) ExceptionDispatchInfo.Throw(failure);

        // Scripts that run on the way may fail. The object goes all the same: a save can't hold half of it.
        void Try(Action step)
        {
            try
            {
                step();
            }
            catch (Exception error)
            {
                failure ??= error;
            }
        }
    }

    public void StartSession(object? sessionData)
    {
        OnSessionStart(sessionData);
        _children?.ForEach(child =>
        {
            if (child._sim is not null && child._parent == this) child.StartSession(sessionData);
        });
    }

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
    protected virtual void InitNonSerialized()
    {
        Params = _persistedParams.CopyOrNull() ?? [];
        InitContext();
        InitParams();
    }

    protected virtual void InitContext()
    {
        Context = Context.Create(_parent?.Context ?? (_sim ?? _formerSim)?.Context)
            .SetGetter("context_name", ToString)
            .Set("this", this)
            .Set("removal_token", Token);
        if (!string.IsNullOrEmpty(Proto?.Name)) Context.Set(Proto.Name, this);
    }

    /// <summary>Adds the definition's defaults. Each sees the parameters before it.</summary>
    protected virtual void InitParams()
    {
        if (Proto?.Params is not { Count: > 0 } defaults) return;
        Dictionary<string, object?> parameters = Params ??= [];
        Context? scope = null;
        foreach ((string name, Expression expression) in defaults)
        {
            if (parameters.ContainsKey(name)) continue;
            scope ??= Context.Create(Context, parameters).Set("params", parameters);
            long draws = SimRand.Draws, refusals = SimRand.Refusals;
            object? value;
            try
            {
                value = expression.Evaluate(scope);
            }
            catch (Exception error) when (_missing is not null)
            {
                _missing.Add(error);
                SimRand.Refusals = refusals;
                continue;
            }
            parameters.Add(name, value);
            // After a load there is no second draw.
            if (draws != SimRand.Draws && !Transient) (_persistedParams ??= [])[name] = Simulation.Sanitize(value);
        }
    }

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

    protected virtual void OnChildAdded(SimObject added)
    {
    }

    protected virtual void OnChildRemoved(SimObject removed)
    {
    }

    protected virtual void OnSessionStart(object? sessionData)
    {
    }

    protected virtual void OnRemovedFromSim()
    {
    }

    /// <summary>Adds what a copy shares with the object.</summary>
    protected virtual List<object?> GetCloneExcludes(SimObject root, List<object?>? excludes)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        excludes ??= [];
        excludes.Add(_sim);
        _children?.ForEach(child => child.GetCloneExcludes(root, excludes));
        return excludes;
    }

    protected virtual void OnPostCloned(SimObject copy)
    {
    }

    /// <summary>Takes back an object that can't be completed. Nothing has heard of it yet.</summary>
    private void Discard()
    {
        OnRemovedFromSim();
        _sim?.Forget(this);
        (_parent, _sim) = (null, null);
    }

    private void FireToken()
    {
        SerializableCallbackToken? token = Token;
        Token = null;
        token?.Invoke();
    }
}

/// <summary>Something that can be removed now, at a time, or after a delay.</summary>
public interface IDelayedRemovable
{
    /// <summary>False once it has been removed, for those that know.</summary>
    bool IsAlive => true;

    void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay);
}

public static class DelayedRemovableExtensions
{
    /// <summary>Whether there still is the object whose scripts see the scope.</summary>
    public static bool OwnerIsAlive(this IScriptInspectable? context) =>
        context.ScriptGetOrDefault<object>("this") is not IDelayedRemovable { IsAlive: false };
}
