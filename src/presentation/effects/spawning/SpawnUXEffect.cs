using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Shows an object, and runs effects when it has appeared.</summary>
public class SpawnUXEffect : Effect, IScriptInspectable
{
    /// <summary>The scope's name for the parent of objects that name none.</summary>
    public const string ParentKey = "spawn_ux_parent";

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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SpawnUXEffect.Execute is missing");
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SpawnUXSimEffect.Execute is missing");
}
