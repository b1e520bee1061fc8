using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <remarks>
/// Writes an object's saved part, and completes an object that was read, in three steps: what scripts of others read of it is made as soon as they
/// ask, all the rest at the object's turn, in the order of the ids, and what needs its children once these are complete.
/// </remarks>
public partial class SimObject
{
    private protected int _deserializedProtoID;
    private bool _hadTurn;

    /// <summary>
    /// In an object that was read: the errors of what its definition asks for only once. That may have gone since the object was made, and must
    /// not cost the save: the object does without. Null in a new object, which needs all of it.
    /// </summary>
    private protected readonly List<Exception>? _missing;

    /// <summary>The former simulation of an object that had been removed when it was saved. Others still remember the object.</summary>
    private Simulation? _formerSim;

    public static readonly StoredMembers<SimObject> Stored = new()
    {
        { "_children", "children", o => o._children is { Count: > 0 } children ? children : null, (o, children) => o._children = children },
        { "_instanceID", "id", o => ref o._instanceID },
        { "_parent", "parent", o => ref o._parent },
        { "_persistedParams", o => Simulation.GetStorable(o._persistedParams), (o, parameters) => o._persistedParams = parameters },
        { "_protoID", o => o.Proto?.ProtoID ?? o.MissingProtoID, (o, id) => o._deserializedProtoID = id },
        { "_sim", "sim", o => ref o._sim },
        { "Token", "token", o => ref o.Token },
        new ScriptMembers<SimObject>()
            .Value("children", o => o.Children)
            .Value("context", o => o.Context)
            .Value("params", o => o.Params)
            .Value("proto", o => o.Proto),
    };

    /// <summary>Whether an object that was read has been completed.</summary>
    public bool HasBeenPostDeserialized { get; private set; }

    /// <summary>
    /// Whether an object that couldn't be completed after a load only lacks some of its values, parameters or the like. Whoever reads them
    /// gets an error.
    /// </summary>
    internal virtual bool CanBePlayed => _missing is not null && Context is not null && _sim is { PostDeserializing: true };

    /// <summary>Whether scripts can read the object: it is in its simulation, or was.</summary>
    private protected bool IsKnown => (_sim ?? _formerSim) is not null;

    protected override StoredMembers Members => Stored;

    /// <summary>Of a definition that wasn't found, or not yet. It may be there again at the next load.</summary>
    private int MissingProtoID => _deserializedProtoID == 0 ? ProtoIDResolver.InvalidProtoID : _deserializedProtoID;

    public override void PreObjectSerialize()
    {
        if (Transient) throw new InvalidOperationException($"Attempting to serialize Transient SimObject: {this}");
        OnPreSerialize();
    }

    /// <summary>Completes an object that was read, and its children before itself.</summary>
    public void PostDeserialize()
    {
        if (HasBeenPostDeserialized) return;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        TakeTurn();
        _children?.ForEach(static child => child.PostDeserialize());
        OnPostChildrenDeserialized();
        HasBeenPostDeserialized = true;
    }

    /// <summary>
    /// Makes what isn't saved of an object that was read. After a load, the simulation calls this for all objects in the order of their ids:
    /// so values that listen to the same one hear of its changes as before.
    /// </summary>
    internal void TakeTurn()
    {
        if (_hadTurn) return;
        _hadTurn = true;
        Exception? failure = null;
        try
        {
            FindProto();
            if (Proto is null && _deserializedProtoID != ProtoIDResolver.InvalidProtoID)
                Proto = ProtoIDResolver.GetProtoByID<ProtoSimObject>(_deserializedProtoID);
            OnPostDeserialize();
        }
        catch (Exception error) when (_parent is not null || _sim is not null)
        {
            failure = error;
        }
        if (failure is null) return;
        if (_parent is not null) _parent.OnChildPostDeserializeFailure(this, failure.ForNesting());
        else _sim!.SimObjectPostDeserializeFailure(this, failure.ForNesting());
    }

    /// <summary>
    /// Removes an object that couldn't be completed after a load, and that its owner gives up. It goes even if its own actions fail for want
    /// of what it lacks.
    /// </summary>
    internal void GiveUp()
    {
        Stage.Guarded.Run(Remove);
        if (_sim is not null) Stage.Guarded.Run(RemoveFromSim);
    }

    /// <summary>Adds the object and all below it.</summary>
    internal void AddTo(List<SimObject> objects)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        objects.Add(this);
        _children?.ForEach(child => child.AddTo(objects));
    }

    protected virtual void OnPreSerialize()
    {
    }

    protected virtual void OnPostDeserialize()
    {
        InitNonSerialized();
        ReportMissing();
    }

    /// <summary>Raises what is missing as one error. Whoever owns the object decides whether it stays.</summary>
    private protected void ReportMissing()
    {
        if (_missing is not { Count: > 0 } missing) return;
        Exception cause = missing.Count == 1 ? missing[0] : new AggregateException(missing);
        missing.Clear();
        throw new InvalidOperationException($"{this} does without a part of its definition", cause);
    }

    protected virtual void OnPostChildrenDeserialized()
    {
    }

    /// <summary>Called for a child that can't be completed. Returning accepts that.</summary>
    protected virtual void OnChildPostDeserializeFailure(SimObject child, Exception error)
    {
        if (!child.CanBePlayed) throw new InvalidOperationException($"Failed to PostDeserialize: {child}", error);
        Stage.Log.Exception(error);
    }

    /// <summary>Lets scripts read an object that was removed. It is completed when they do.</summary>
    internal void Remember(Simulation formerSim)
    {
        _formerSim = formerSim;
        FindProto();
    }

    /// <summary>
    /// Finds the definition of an object that was read. Scripts of others may need it before its turn comes. One that is missing is an error
    /// of the object, then.
    /// </summary>
    internal void FindProto()
    {
        if (Proto is null && _deserializedProtoID != ProtoIDResolver.InvalidProtoID)
            Proto = ProtoIDResolver.GetOrDefaultProtoByID<IProtoIdentifiable>(_deserializedProtoID) as ProtoSimObject;
    }
}
