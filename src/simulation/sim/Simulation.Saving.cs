using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CommandNode = CV.Core.CVLinkedList<CV.Ivra.TimeStampedCommand<CV.Ivra.SimCommand>>.NodeImpl;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <remarks>The saved part of a simulation. Its scope, event handlers and timer callbacks are made anew after a load.</remarks>
public partial class Simulation : IContainerRoot
{
    private bool _postDeserializing;

    /// <summary>Objects that were read, but had been removed before. Values, parameters or queued actions remember them.</summary>
    private List<SimObject>? _removedObjects;

    public static new readonly StoredMembers<Simulation> Stored = new(EventDispatcher.Stored)
    {
        { "_blockingCommand", sim => ref sim._blockingCommand },
        { "_nextSimObjectID", sim => ref sim._nextSimObjectID },
        { "_now", sim => ref sim._now },
        { "_rand", Random? (sim) => sim._rand, (sim, rand) => sim._rand = sim.Own(rand) },
        { "_roots", sim => sim._roots is { Count: > 0 } roots ? roots : null, (sim, roots) => sim._roots = roots },
        {
            "_scheduledSimObjectRemoveCommands",
            sim => InOrder(sim._scheduledSimObjectRemoveCommands, entry => entry.Key.InstanceID),
            (sim, commands) => sim._scheduledSimObjectRemoveCommands = commands
        },
        { "_simCommands", sim => sim._simCommands.Count > 0 ? sim._simCommands : null, (sim, commands) => sim._simCommands = commands ?? new() },
        { "_simObjectsByID", sim => InOrder(sim._simObjectsByID, entry => entry.Key), (sim, objects) => sim._simObjectsByID = objects },
        new ScriptMembers<Simulation>()
            .Value("action_stack", sim => sim.ActionStack)
            .Value("now", sim => sim.Now)
            .Function("queued_removal_time", sim => sim.GetQueuedRemovalTime)
            .Value("roots", sim => sim.Roots),
    };

    /// <summary>Whether a simulation that was read is being completed.</summary>
    internal bool PostDeserializing => _postDeserializing;

    protected override StoredMembers Members => Stored;

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<BlockingCommand>();
        typeRegistry.RegisterObjectType<DelayedInvokeCommand>();
        typeRegistry.RegisterObjectType<CreateSimObjectCommand>();
        typeRegistry.RegisterObjectType<CreateSimObjectCommand.StateFlags>();
        typeRegistry.RegisterObjectType<RemoveSimObjectCommand>();
        typeRegistry.RegisterDictionaryType<SimObject, RemoveSimObjectCommand>();
    }

    public override void PreObjectSerialize()
    {
        if (Processing) throw new InvalidOperationException("Attempting to serialize EventDispatcher during event publish.");
    }

    void IContainerRoot.OnRead(IReadOnlyList<object?> objects)
    {
        foreach (object? one in objects)
        {
            if (one is SimObject { Sim: null } removed) (_removedObjects ??= []).Add(removed);
        }
    }

    /// <summary>Completes a simulation that was read. Its owner calls it when all is there.</summary>
    public virtual void PostDeserialize()
    {
        _postDeserializing = true;
        try
        {
            FindCommands();
            _roots ??= new(SimObjectsInOrder().Where(static one => one.Parent is null));
            RunProcessing(() =>
            {
                foreach (SimObject one in SimObjectsInOrder()) one.FindProto();
                _removedObjects?.ForEach(removed => removed.Remember(this));
                _removedObjects = null;
                // The simulation's own values may read all of these.
                InitContext();
                List<SimObject> objects = [];
                _roots.ForEach(root => root?.AddTo(objects));
                foreach (SimObject one in objects.OrderBy(static one => one.InstanceID)) one.TakeTurn();
                _roots.ForEach(static root => root?.PostDeserialize());
                OnPostRootsDeserialized();
                foreach (SimObject one in SimObjectsInOrder())
                {
                    if (one.HasBeenPostDeserialized && one.Sim is not null) one.InitEventHandlers();
                }
            });
            OnPostDeserialize();
        }
        finally
        {
            _postDeserializing = false;
        }
        // From here on all is as it was when the simulation was saved, and what was due then can run. If that was left over after an error, it
        // may fail in the same way.
        Stage.Guarded.Run(() => UpdateTo(_now));
    }

    /// <summary>Drops the objects that were read but belong nowhere.</summary>
    public void CleanupAbandonedSimObjects()
    {
        foreach (SimObject one in SimObjectsInOrder())
        {
            if (!one.HasBeenPostDeserialized) _simObjectsByID!.Remove(one.InstanceID);
        }
    }

    /// <summary>Called for a root that can't be completed. Returning accepts that.</summary>
    public virtual void SimObjectPostDeserializeFailure(SimObject simObject, Exception error)
    {
        if (!simObject.CanBePlayed) throw new InvalidOperationException($"Failed to find proto data for {simObject} {error}", error);
        Stage.Log.Exception(error);
    }

    protected virtual void OnPostRootsDeserialized()
    {
    }

    protected virtual void OnPostDeserialize()
    {
    }

    /// <summary>A snapshot, in the order in which the objects were made.</summary>
    private SimObject[] SimObjectsInOrder() => [.. (_simObjectsByID ?? []).OrderBy(static entry => entry.Key).Select(static entry => entry.Value)];

    private void FindCommands()
    {
        for (CommandNode? node = _simCommands.First; node is not null; node = node.Next)
        {
            node.Value.Command.TakePlace(node);
            if (node.Value.Command is DelayedInvokeCommand invoke) SkipKey(invoke.Key);
        }
    }

    /// <summary>Old saves hold a plain generator.</summary>
    private SimRand? Own(Random? rand) => rand as SimRand ?? (rand is null ? null : new SimRand(this, rand.CurrentSeed));

    /// <summary>A map keeps its entries in an order that depends on past removals. A save mustn't. Nothing for an empty one.</summary>
    private static Dictionary<TKey, TValue>? InOrder<TKey, TValue>(
        Dictionary<TKey, TValue>? map, Func<KeyValuePair<TKey, TValue>, int> id) where TKey : notnull =>
        map is { Count: > 0 } ? new Dictionary<TKey, TValue>(map.OrderBy(id)) : null;
}
