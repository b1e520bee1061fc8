using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <remarks>The objects that live in the simulation: their ids, and how they come and go.</remarks>
public partial class Simulation
{
    private int _nextSimObjectID = 1;
    private Dictionary<int, SimObject>? _simObjectsByID;
    private CVLinkedList<SimObject>? _roots;
    private Dictionary<SimObject, RemoveSimObjectCommand>? _scheduledSimObjectRemoveCommands;

    /// <summary>Raised for each new object when its scope, parameters and values exist.</summary>
    public event Action<SimObject>? OnSimObjectAdded;

    public event Action<SimObject>? OnSimObjectRemoved;

    public IReadOnlyDictionary<int, SimObject>? SimObjectsByID => _simObjectsByID;

    /// <summary>The objects without a parent.</summary>
    public CVLinkedList<SimObject> Roots => _roots ??= new();

    public SimObject? GetSimObjectByID(int id) => _simObjectsByID.GetOrDefault(id);

    /// <summary>Null for an id that no object has. An object of another type is an error.</summary>
    public T? GetSimObjectByIDAs<T>(int id) where T : SimObject => (T?)GetSimObjectByID(id);

    public T? GetOrDefaultSimObjectByIDAs<T>(int id, T? fallback = null) where T : SimObject => GetSimObjectByID(id) as T ?? fallback;

    /// <summary>Gives the object's id.</summary>
    public virtual int AddSimObject(SimObject object_)
    {
        ArgumentNullException.ThrowIfNull(object_);
        if (!Processing) throw new InvalidOperationException($"Adding a SimObject ({object_}) while not processing!");
        if (object_.Transient) return SimObject.InvalidSimObjectID;
        int id = _nextSimObjectID++;
        (_simObjectsByID ??= []).Add(id, object_);
        if (object_.Parent is null) Roots.AddLast(object_);
        return id;
    }

    public virtual void RemoveSimObject(SimObject simObject)
    {
        CheckRemoval(simObject);
        Forget(simObject);
        Announce(simObject, false);
    }

    /// <summary>Null for a lifetime that is over already, and below a parent that is just going.</summary>
    public SimObject? CreateSimObject(
        TimeSpan? lifetime, ProtoSimObject proto_, SimObject? parent = null, Dictionary<string, object?>? parameters = null)
    {
        ArgumentNullException.ThrowIfNull(proto_);
        return CreateSimObject(lifetime, parent, proto_, () => proto_.Instantiate(parent, this, parameters));
    }

    /// <inheritdoc cref="CreateSimObject(TimeSpan?, ProtoSimObject, SimObject, Dictionary{string, object})"/>
    public SimObject? CreateSimObject(
        TimeSpan? lifetime, GeneratedScriptedObject generated_, SimObject? parent = null, Dictionary<string, object?>? parameters = null)
    {
        ArgumentNullException.ThrowIfNull(generated_);
        return CreateSimObject(lifetime, parent, generated_, () => generated_.Instantiate(parent, this, parameters));
    }

    /// <summary>Null for an object that comes later.</summary>
    public SimObject? ScheduleSimObject(
        Schedule schedule, ProtoSimObject proto, SimObject? parent, Dictionary<string, object?>? parameters)
    {
        if (!Processing) throw new InvalidOperationException($"Scheduling a SimObject ({proto}) while not processing!");
        TimeSpan? lifetime = schedule.Duration(Now);
        if (schedule.Start(Now) is not { } start || start <= Now) return CreateSimObject(lifetime, proto, parent, parameters);
        // The id of a parent that has gone may be another one's by then.
        if (parent is not { HasGone: true }) QueueCommand(new CreateSimObjectCommand(lifetime, proto, parent, parameters), start);
        return null;
    }

    /// <summary>Takes the place of an earlier lifetime. False when the object is gone at once.</summary>
    public bool SetSimObjectLifetime(SimObject? simObject, TimeSpan lifetime)
    {
        if (!Processing) throw new InvalidOperationException($"Setting the lifetime of a SimObject ({simObject}) while not Processing!");
        if (simObject?.Sim != this || simObject.IsGoing) return false;
        if (simObject.Transient) throw new InvalidOperationException($"Cannot set the lifetime of a Transient SimObject ({simObject})");
        CancelRemoval(simObject);
        if (lifetime <= TimeSpan.Zero)
        {
            simObject.Remove();
            return false;
        }
        var command = new RemoveSimObjectCommand(simObject, Now + lifetime);
        (_scheduledSimObjectRemoveCommands ??= [])[simObject] = command;
        QueueCommand(command, command.RemovalTime);
        return true;
    }

    public DateTime? GetQueuedRemovalTime(SimObject simObject) => _scheduledSimObjectRemoveCommands.GetOrDefault(simObject)?.RemovalTime;

    public void UnregisterSimObjectRemovalCommand(SimObject simObject) => _scheduledSimObjectRemoveCommands?.Remove(simObject);

    internal void CheckRemoval(SimObject object_)
    {
        ArgumentNullException.ThrowIfNull(object_);
        if (!Processing) throw new InvalidOperationException($"Removing a SimObject ({object_}) while not processing!");
        if (!object_.Transient && GetSimObjectByID(object_.InstanceID) != object_)
            throw new InvalidOperationException("Removing a SimObject that isn't in the Simulation");
    }

    internal void Forget(SimObject simObject)
    {
        if (simObject.Parent is null) _roots?.Remove(simObject);
        if (simObject.Transient) return;
        _simObjectsByID!.Remove(simObject.InstanceID);
        CancelRemoval(simObject);
        if (_simObjectsByID.Count == 0) RestartIDs();
    }

    /// <summary>Adds an object that has lost its parent to the roots, or removes one that has got a parent.</summary>
    internal void SetIsRoot(SimObject simObject, bool isRoot)
    {
        if (!isRoot) _roots?.Remove(simObject);
        else if (!Roots.Contains(simObject)) Roots.AddLast(simObject);
    }

    /// <summary>Tells who watches the simulation that an object came or went.</summary>
    internal void Announce(SimObject simObject, bool isNew) => (isNew ? OnSimObjectAdded : OnSimObjectRemoved)?.Invoke(simObject);

    private SimObject? CreateSimObject(TimeSpan? lifetime, SimObject? parent, object what, Func<SimObject?> create)
    {
        if (!Processing) throw new InvalidOperationException($"Attempting to Create a SimObject ({what}) while not processing!");
        if (lifetime <= TimeSpan.Zero || parent is { IsGoing: true }) return null;
        SimObject? created = create();
        if (lifetime is not null) SetSimObjectLifetime(created, lifetime.Value);
        return created;
    }

    private void CancelRemoval(SimObject simObject)
    {
        if (_scheduledSimObjectRemoveCommands?.Remove(simObject, out RemoveSimObjectCommand? command) == true) Withdraw(command);
    }

    /// <summary>
    /// Gives ids from 1 again. Objects that are still to come lose their parents, or they would find others that get the same ids now.
    /// </summary>
    private void RestartIDs()
    {
        _nextSimObjectID = 1;
        for (var node = _simCommands.First; node is not null; node = node.Next) (node.Value.Command as CreateSimObjectCommand)?.LoseParent();
    }

    public class CreateSimObjectCommand : SimCommand
    {
        private StateFlags _state;
        private TimeSpan _lifetime;
        private int _protoID;
        private GeneratedScriptedObject? _generated;
        private int _parentID;
        private Dictionary<string, object?>? _params;

        public static new readonly StoredMembers<CreateSimObjectCommand> Stored = new(SimCommand.Stored)
        {
            { "_generated", command => ref command._generated },
            { "_lifetime", command => ref command._lifetime },
            { "_params", command => GetStorable(command._params), (command, parameters) => command._params = parameters },
            { "_parentID", command => ref command._parentID },
            { "_protoID", command => ref command._protoID },
            { "_state", command => ref command._state },
        };

        public CreateSimObjectCommand()
        {
        }

        public CreateSimObjectCommand(
            TimeSpan? lifetime, ProtoSimObject proto_, SimObject? parent, Dictionary<string, object?>? parameters)
            : this(lifetime, parent, parameters)
        {
            ArgumentNullException.ThrowIfNull(proto_);
            if (proto_.ProtoID is 0 or ProtoIDResolver.InvalidProtoID)
                throw new InvalidOperationException($"Unable to create {proto_.Name ?? "<unnamed>"} later: the definition has no id");
            _protoID = proto_.ProtoID;
        }

        public CreateSimObjectCommand(
            TimeSpan? lifetime, GeneratedScriptedObject generated_, SimObject? parent, Dictionary<string, object?>? parameters)
            : this(lifetime, parent, parameters)
        {
            ArgumentNullException.ThrowIfNull(generated_);
            _generated = generated_;
        }

        private CreateSimObjectCommand(TimeSpan? lifetime, SimObject? parent, Dictionary<string, object?>? parameters)
        {
            _lifetime = lifetime ?? default;
            _parentID = parent?.InstanceID ?? 0;
            _params = parameters.CopyOrNull();
            SanitizeParams(_params, true);
            if (lifetime is not null) _state |= StateFlags.LifetimeSpecified;
            if (parent is not null) _state |= StateFlags.ParentSpecified;
        }

        protected override StoredMembers Members => Stored;

        /// <summary>Creates the object, unless its parent or the definition has gone.</summary>
        public override void OnProcess(ISimCommandQueue queue)
        {
            var sim = (Simulation)queue;
            SimObject? parent = sim.GetSimObjectByID(_parentID);
            if (parent is null && _state.HasFlag(StateFlags.ParentSpecified)) return;
            TimeSpan? lifetime = _state.HasFlag(StateFlags.LifetimeSpecified) ? _lifetime : null;
            if (_generated is not null)
            {
                if (_generated.Proto is not null) sim.CreateSimObject(lifetime, _generated, parent, _params);
                return;
            }
            IProtoIDResolver protos = sim.Context.ScriptGetOrDefault<IProtoIDResolver>("proto_data")
                ?? throw new InvalidOperationException("The simulation's scope has no \"proto_data\"");
            if ((ProtoSimObject?)protos.GetOrDefaultProtoByID(_protoID) is { } proto) sim.CreateSimObject(lifetime, proto, parent, _params);
        }

        /// <summary>Cuts the command off from its parent. An object that was to have one won't be made.</summary>
        internal void LoseParent() => _parentID = 0;

        /// <summary>Which of the other members count.</summary>
        [Flags]
        public enum StateFlags
        {
            None = 0,
            LifetimeSpecified = 1,
            ParentSpecified = 2,
        }
    }

    public class RemoveSimObjectCommand : SimCommand
    {
        private int _simObjectID;

        public DateTime RemovalTime;

        public static new readonly StoredMembers<RemoveSimObjectCommand> Stored = new(SimCommand.Stored)
        {
            { "_simObjectID", command => ref command._simObjectID },
            { "RemovalTime", command => ref command.RemovalTime },
        };

        public RemoveSimObjectCommand()
        {
        }

        public RemoveSimObjectCommand(SimObject simObject, DateTime removalTime) =>
            (_simObjectID, RemovalTime) = (simObject.InstanceID, removalTime);

        protected override StoredMembers Members => Stored;

        public override void OnProcess(ISimCommandQueue queue)
        {
            var sim = (Simulation)queue;
            if (sim.GetSimObjectByID(_simObjectID) is not { } removed) return;
            sim.UnregisterSimObjectRemovalCommand(removed);
            removed.Remove();
        }
    }
}

/// <summary>Published when a scripted object has been made.</summary>
public class SimObjectCreatedEvent(ScriptedObject scriptedObject) : Event, IScriptInspectable
{
    private static readonly string[] _names = ["sim_object_created"];

    private static readonly ScriptMembers<SimObjectCreatedEvent> _members = new ScriptMembers<SimObjectCreatedEvent>()
        .Value("parent", created => created.Parent)
        .Value("scripted_object", created => created.ScriptedObject);

    public override string[] Names => _names;

    public ScriptedObject ScriptedObject { get; } = scriptedObject;

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
}
