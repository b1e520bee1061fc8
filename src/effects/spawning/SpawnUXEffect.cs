using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>Shows an object, and runs effects when it has appeared.</summary>
public class SpawnUXEffect : Effect, IScriptInspectable
{
    /// <summary>The scope's name for the parent of objects that name none.</summary>
    public const string ParentKey = "spawn_ux_parent";

    /// <summary>Made for templates without a definition, by their paths.</summary>
    private static readonly ConcurrentDictionary<string, ProtoUX> _protoUXFromPrefabStr_ = [];

    public Expression? Parent;

    /// <summary>The object of the simulation that is shown.</summary>
    public Expression? ScriptedObject;

    public Expression? Proto;

    /// <summary>An object of a scene or a path, in place of a definition.</summary>
    public Expression? Prefab;

    public Expression? TransformParent;

    /// <summary>Whether the object stays where it is under its new parent. It does unless told otherwise.</summary>
    public Expression? MaintainsWorldPosition;

    public Expression? Transform, Position;

    /// <summary>How far the object stands in front of its position.</summary>
    public Expression? ForwardOffset;

    public Expression? Rotation, Scale, Visible;

    /// <summary>Only kept: nothing here depends on it.</summary>
    public Expression? TaskManager;

    public Expression? Name;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Expression? Layer;
    public Dictionary<string, Expression>? Params;

    /// <summary>Run when the object has appeared. They know it as "spawned".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<SpawnUXEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "ForwardOffset", effect => ref effect.ForwardOffset },
        { "Layer", effect => ref effect.Layer },
        { "MaintainsWorldPosition", effect => ref effect.MaintainsWorldPosition },
        { "Name", effect => ref effect.Name },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
        { "Parent", effect => ref effect.Parent },
        { "Position", effect => ref effect.Position },
        { "Prefab", effect => ref effect.Prefab },
        { "Proto", effect => ref effect.Proto },
        { "Rotation", effect => ref effect.Rotation },
        { "Scale", effect => ref effect.Scale },
        { "ScriptedObject", effect => ref effect.ScriptedObject },
        { "TaskManager", effect => ref effect.TaskManager },
        { "Transform", effect => ref effect.Transform },
        { "TransformParent", effect => ref effect.TransformParent },
        { "Visible", effect => ref effect.Visible },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        UXObject? parent = Parent?.Evaluate<UXObject?>(context) ?? context.ScriptGet(ParentKey) as UXObject;
        var given = ParamsExpression?.Evaluate<Dictionary<string, object?>?>(context);
        Dictionary<string, object?>? parameters = given.CopyOrNull().Merge(Params.Evaluate(context));
        ScriptedObject? scriptedObject = ScriptedObject?.Evaluate<ScriptedObject?>(context);
        ProtoUX? proto = FindProto(context, scriptedObject);
        object? prefab = Prefab?.Evaluate(context).UnwrapGettable();
        proto ??= _protoUXFromPrefabStr_.GetOrAdd(
            prefab as string ?? "", static path => new ProtoUX { Model = new ProtoModel { Prefab = path } });
        if (prefab is SceneObject) (parameters ??= [])["prefab_object"] = prefab;
        // Asked for before there is an object that nothing would wait for.
        ITaskManager? taskManager = proto.Model is null ? null : this.FindTaskManager(context, null);

        var manager = context.ScriptGet("ux_manager") as UXManager;
        UXObject Make() => proto.Instantiate(scriptedObject, parent, manager, parameters);
        if ((manager is null ? Make() : manager.MakeFor(context, Make)) is not { } spawned) return;
        Context scope = context.With("spawned", spawned);
        if (spawned is not ScriptableUXObject shown || taskManager is null)
        {
            Effects.QueueAll(scope);
            return;
        }
        Place(shown, context);
        string? name = Name?.Evaluate<string?>(context);
        var nested = new SerialTaskScheduler(taskManager as ITimeProvider);
        Hold hold = Hold.Start(nested, this);
        shown.OnStart += () =>
        {
            try
            {
                if (shown.GameObject is { IsAlive: true } body) PlaceBody(body, name, context);
            }
            finally
            {
                hold.Release();
            }
        };
        Effects.QueueAll(scope.Set("scriptable_ux", shown).Set("task_manager", nested), nested);
        taskManager.AddOrCancel(TaskManagerTask.Get(this, nested, false));
    }

    /// <summary>Null where only a template is given. What appears by itself can't be shown a second time.</summary>
    private ProtoUX? FindProto(IScriptInspectable? context, ScriptedObject? scriptedObject)
    {
        ProtoUX? proto = Proto?.Evaluate<ProtoUX?>(context) ?? scriptedObject?.ProtoScripted?.UX;
        if (proto?.AutoCreate is not { } appears) return proto;
        if (scriptedObject is null)
            throw new InvalidOperationException("Cannot <spawn_ux> with an auto_create unless a scripted_object is also provided.");
        if (appears.Evaluate<bool>(scriptedObject.Context)) throw new InvalidOperationException("Cannot <spawn_ux> if auto_create=\"true\"");
        return proto;
    }

    private void Place(ScriptableUXObject shown, IScriptInspectable? context)
    {
        Set("transform", Transform);
        Set("rotation", Rotation);
        if (ForwardOffset is null) Set("position", Position);
        else
        {
            FVector3 position = Position is null ? shown.Position.Get() : Position.EvaluateAs<FVector3>(context);
            shown.Position.Set(position + shown.ForwardOffset(ForwardOffset.EvaluateAs<FixedPointNumber>(context)));
        }
        Set("scale", Scale);
        Set("visible", Visible);
        Set("layer", Layer);

        void Set(string key, Expression? value)
        {
            if (value is not null) shown.ScriptSet(key, value.Evaluate(context));
        }
    }

    private void PlaceBody(SceneObject body, string? name, IScriptInspectable? context)
    {
        if (!string.IsNullOrEmpty(name)) body.Name = name;
        if (SceneObjects.Find(TransformParent?.Evaluate(context)) is { } parent)
            body.Transform.SetParent(parent.Transform, MaintainsWorldPosition?.Evaluate<bool>(context) ?? true);
    }
}

/// <summary>Starts a simulation of the player's side.</summary>
public class SpawnUXSimEffect : Effect, IScriptInspectable
{
    public Expression? Name, Proto;
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<SpawnUXSimEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Name", effect => ref effect.Name },
        { "Proto", effect => ref effect.Proto },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        GameUX ux = context.ScriptGet("ux") as GameUX ?? throw new InvalidOperationException("Unable to find ux.");
        if (Proto is null) return;
        if (Proto.Evaluate<ProtoUXSimulation?>(context) is not { } proto)
        {
            if (Proto is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to evaluate proto ({Proto})");
        }
        string name = Name?.Evaluate<string?>(context) ?? proto.Name ?? "";
        if (ux.Manager.MakeFor(context, () => ux.SpawnUXSim(name, proto)) is not { } spawned) return;
        Effects.QueueAll(context.With("spawned", spawned));
    }
}
