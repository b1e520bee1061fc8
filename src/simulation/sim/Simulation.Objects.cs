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
    public IEnumerable<SimObject> Roots => _roots ?? (IEnumerable<SimObject>)[];

    public SimObject? GetSimObjectByID(int id_) => _simObjectsByID.GetOrDefault(id_);

    /// <summary>Null for an id that no object has. An object of another type is an error.</summary>
    public T? GetSimObjectByIDAs<T>(int id_) where T : SimObject => (T?)GetSimObjectByID(id_);

    public T? GetOrDefaultSimObjectByIDAs<T>(int id_, T? default_ = null) where T : SimObject => GetSimObjectByID(id_) as T ?? default_;

    /// <summary>Gives the object's id.</summary>
    public virtual int AddSimObject(SimObject object_) => throw new NotSupportedException("Simulation.AddSimObject is missing");

    public virtual void RemoveSimObject(SimObject object_) => throw new NotSupportedException("Simulation.RemoveSimObject is missing");

    /// <summary>Null for a lifetime that is over already.</summary>
    public SimObject? CreateSimObject(
        TimeSpan? lifetime_, ProtoSimObject proto_, SimObject? parent_ = null, Dictionary<string, object?>? params_ = null) =>
        throw new NotSupportedException("Simulation.CreateSimObject is missing");

    /// <inheritdoc cref="CreateSimObject(TimeSpan?, ProtoSimObject, SimObject, Dictionary{string, object})"/>
    public SimObject? CreateSimObject(
        TimeSpan? lifetime_, GeneratedScriptedObject generated_, SimObject? parent_ = null, Dictionary<string, object?>? params_ = null) =>
        throw new NotSupportedException("Simulation.CreateSimObject is missing");

    /// <summary>Null for an object that comes later.</summary>
    public SimObject? ScheduleSimObject(
        Schedule schedule_, ProtoSimObject proto_, SimObject? parent_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("Simulation.ScheduleSimObject is missing");

    /// <summary>Takes the place of an earlier lifetime. False when the object is gone at once.</summary>
    public bool SetSimObjectLifetime(SimObject? object_, TimeSpan lifetime_) =>
        throw new NotSupportedException("Simulation.SetSimObjectLifetime is missing");

    public DateTime? GetQueuedRemovalTime(SimObject object_) => _scheduledSimObjectRemoveCommands.GetOrDefault(object_)?.RemovalTime;

    public void UnregisterSimObjectRemovalCommand(SimObject object_) => _scheduledSimObjectRemoveCommands?.Remove(object_);

    /// <summary>For an object that loses its parent, or gets one.</summary>
    internal void SetIsRoot(SimObject object_, bool isRoot_) => throw new NotSupportedException("Simulation.SetIsRoot is missing");

    /// <summary>Tells who watches the simulation that an object came or went.</summary>
    internal void Announce(SimObject object_, bool isNew_) => (isNew_ ? OnSimObjectAdded : OnSimObjectRemoved)?.Invoke(object_);

    /// <summary>Whether the value must be converted before it can be saved. The result is the converted one, if asked for.</summary>
    public static bool SanitizeParam(object? value_, out object? sanitized_, bool modify_) =>
        throw new NotSupportedException("Simulation.SanitizeParam is missing");

    /// <summary>The same for all values of the map, which it changes.</summary>
    public static bool SanitizeParams(Dictionary<string, object?>? params_, bool modify_) =>
        params_ is null ? false : throw new NotSupportedException("Simulation.SanitizeParams is missing");

    /// <summary>What of the value can be saved.</summary>
    public static object? Sanitize(object? value_) => SanitizeParam(value_, out object? sanitized, true) ? sanitized : value_;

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
            { "_params", command => ref command._params },
            { "_parentID", command => ref command._parentID },
            { "_protoID", command => ref command._protoID },
            { "_state", command => ref command._state },
        };

        public CreateSimObjectCommand()
        {
        }

        public CreateSimObjectCommand(
            TimeSpan? lifetime_, ProtoSimObject proto_, SimObject? parent_, Dictionary<string, object?>? params_) =>
            throw new NotSupportedException("CreateSimObjectCommand is missing");

        public CreateSimObjectCommand(
            TimeSpan? lifetime_, GeneratedScriptedObject generated_, SimObject? parent_, Dictionary<string, object?>? params_) =>
            throw new NotSupportedException("CreateSimObjectCommand is missing");

        protected override StoredMembers Members => Stored;

        public override void OnProcess(ISimCommandQueue sim_) => throw new NotSupportedException("CreateSimObjectCommand.OnProcess is missing");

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

        public RemoveSimObjectCommand(SimObject object_, DateTime removalTime_) =>
            (_simObjectID, RemovalTime) = (object_.InstanceID, removalTime_);

        protected override StoredMembers Members => Stored;

        public override void OnProcess(ISimCommandQueue sim_) => throw new NotSupportedException("RemoveSimObjectCommand.OnProcess is missing");
    }
}

/// <summary>Published when a scripted object has been made.</summary>
public class SimObjectCreatedEvent(ScriptedObject scriptedObject_) : Event, IScriptInspectable
{
    private static readonly string[] _names = ["sim_object_created"];

    private static readonly ScriptMembers<SimObjectCreatedEvent> _members = new ScriptMembers<SimObjectCreatedEvent>()
        .Value("parent", created => created.Parent)
        .Value("scripted_object", created => created.ScriptedObject);

    public override string[] Names => _names;

    public ScriptedObject ScriptedObject { get; } = scriptedObject_;

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
}
