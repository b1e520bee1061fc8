using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>An object on the player's side, which scripts act on: with a scope, values, tasks and sounds of its own.</summary>
public partial class UXObject : IEventHandler, IEventScope, IDelayedRemovable, IScriptInspectable
{
    /// <summary>The layer of values that follow one of the simulation.</summary>
    public const string MIRROR_SCOPE = "Mirrored";

    /// <summary>A subclass gives it to the constructor of its own table.</summary>
    protected static readonly ScriptMembers<UXObject> UXMembers = new ScriptMembers<UXObject>()
        .Value("id", shown => shown.InstanceID)
        .Value("manager", shown => shown.Manager)
        .Settable("parent", shown => shown.Parent, (shown, parent) => shown.Parent = parent)
        .Value("children", shown => shown.Children)
        .Value("scripted_object", shown => shown.ScriptedObject)
        .Value("context", shown => shown.Context)
        .Value("params", shown => shown.Params)
        .Value("values", shown => shown.Values)
        .Value("async_tasks", shown => shown.AsyncTasks)
        .Value("serial_tasks", shown => shown.SerialTasks)
        .Value("time", shown => shown.Time)
        .Value("task_index", shown => shown.TaskIndex)
        .Value("sound_handler", shown => shown.SoundHandler)
        .Value("proto", shown => shown.Proto)
        .Value("offsets", shown => shown.Offsets)
        .Value("strings", shown => shown.Strings)
        .Value("destroyed", shown => shown.Destroyed)
        .Function("eval_req", shown => shown.ScriptEvaluateRequirement);

    private readonly ProtoUX? _proto;
    private UXObject? _parent;
    private object?[]? _kept;

    /// <summary>Belongs to no manager, and shows nothing.</summary>
    public UXObject()
    {
    }

    /// <summary>Registers the object. It is ready for use after <see cref="Initialize"/>, which also makes it its parent's child.</summary>
    public UXObject(
        UXManager? manager_, UXObject? parent, ProtoUX? proto, ScriptedObject? scriptedObject, Dictionary<string, object?>? parameters)
    {
        Manager = manager_ ?? parent?.Manager ?? throw new ArgumentNullException(nameof(manager_));
        if (parent is not null && parent.Manager != Manager) throw new InvalidOperationException("UXManager mismatch");
        (_parent, _proto, ScriptedObject) = (parent, proto, scriptedObject);
        // A view can come when its object is gone already: it plays what has happened.
        UXObject? maker = parent ?? Manager.Maker;
        ShownSimulation = scriptedObject?.Sim ?? scriptedObject?.Context.ScriptGetOrDefault<Simulation>("sim") ?? maker?.ShownSimulation;
        Episode = Manager.EpisodeOf(ShownSimulation) ?? maker?.Episode;
        Params = parameters.CopyOrNew();
        InstanceID = Manager.AddUXObject(this);
    }

    /// <summary>The number that the manager gave it, from 1.</summary>
    public int InstanceID { get; }

    public UXManager Manager { get; } = null!;

    public BindableList<UXObject> Children { get; } = [];

    /// <summary>The object of the simulation that this one shows.</summary>
    public ScriptedObject? ScriptedObject { get; }

    /// <summary>The scope of the object's scripts.</summary>
    public Context Context { get; } = Context.Create();

    /// <summary>The parameters that the object was created with, and the definition's defaults.</summary>
    public Dictionary<string, object?> Params { get; } = [];

    /// <summary>Null without a definition.</summary>
    public ValueCollection? Values { get; protected set; }

    // The object's own tasks and clock, where its parameters ask for them.
    public ITaskManager? AsyncTasks { get; protected set; }
    public ITaskManager? SerialTasks { get; protected set; }
    public ScaledTimeProvider? Time { get; protected set; }

    /// <summary>The object's tasks by their ids.</summary>
    public TaskCollection? TaskIndex { get; protected set; }

    public SoundEffectHandler? SoundHandler { get; protected set; }

    /// <summary>True from the beginning of its end on.</summary>
    public bool Destroyed { get; private set; }

    public bool IsAlive => !Destroyed;

    public ProtoUX? Proto => _proto ?? ScriptedObject?.ProtoScripted?.UX;

    /// <summary>Null for one at the top. Setting it moves the object with its scope.</summary>
    public UXObject? Parent
    {
        get => _parent;
        set => MoveTo(value);
    }

    /// <summary>The nearest object above it that has a body in the scene.</summary>
    public ScriptableUXObject? ClosestScriptableUXAncestor
    {
        get
        {
            UXObject? at = _parent;
            while (at is not null and not ScriptableUXObject) at = at._parent;
            return (ScriptableUXObject?)at;
        }
    }

    /// <summary>
    /// The simulation with which the object goes: the one that <see cref="ScriptedObject"/> belongs to, or belonged to, or that of its first
    /// parent, or else of the script that made it. What plays a simulation sets its own, so that all that scripts make below it goes too, also
    /// out of destroy effects.
    /// </summary>
    internal Simulation? ShownSimulation { get; private protected set; }

    /// <summary>
    /// The episode that the object belongs to, which ends all that the object's scripts have begun. Null for objects that the session
    /// itself shows.
    /// </summary>
    internal EpisodeScope? Episode { get; private protected set; }

    /// <summary>Describes the keys that scripts read, before the object's values.</summary>
    protected virtual ScriptMembers Members => UXMembers;

    public static UXObject Create(
        UXManager? manager, UXObject? parent, ProtoUX? proto, ScriptedObject? scriptedObject, Dictionary<string, object?>? parameters)
    {
        var created = new UXObject(manager, parent, proto, scriptedObject, parameters);
        created.InitializeOrDestroy();
        return created;
    }

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        Members.TryGet(this, ref _kept, key, out result) || Values is not null && Values.ScriptTryGet(key, out result);

    public override string ToString() => $"(UX:{InstanceID}){ScriptedObject?.ToString() ?? Proto?.ToString() ?? GetType().Name}";

    /// <summary>Events that are published to the object as a handler.</summary>
    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
    }
}

public static class UXObjectExtensions
{
    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public static T? Param<T>(this UXObject? uxObject, string name, T? fallback = default) =>
        uxObject is null ? fallback : uxObject.Params.GetOrDefaultAs(name, fallback);
}
