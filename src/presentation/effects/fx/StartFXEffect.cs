using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Starts particles.</summary>
public class StartFXEffect : Effect
{
    public Expression? Target, ID;

    /// <summary>Looked up in the map of effects, where there is no path.</summary>
    public string? Name;

    public Expression? Path, FxMap;

    /// <summary>The part of the object where the particles start.</summary>
    public Expression? Attach;

    /// <summary>Where they start, in place of a part of the object.</summary>
    public Expression? Position;

    public Expression? Rotation;

    /// <summary>As the template has it, where this doesn't say.</summary>
    public Expression? Loop;

    public Expression? Duration;

    /// <summary>Stops the particles.</summary>
    public Expression? Token;

    /// <summary>Only kept: nothing here depends on it.</summary>
    public Expression? TaskManager;

    /// <summary>The caller waits for the end of the particles.</summary>
    public bool Wait = true;

    /// <summary>The particles follow the part of the object where they started.</summary>
    public bool Child = true;

    public Expression? RotateToTarget, ScaleToTarget, UseGenericScale;

    /// <summary>They know the object of the particles as "fx".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<StartFXEffect> Stored = new(Effect.Stored)
    {
        { "Attach", effect => ref effect.Attach },
        { "Child", effect => ref effect.Child, true },
        { "Duration", effect => ref effect.Duration },
        { "Effects", effect => ref effect.Effects },
        { "FxMap", effect => ref effect.FxMap },
        { "ID", effect => ref effect.ID },
        { "Loop", effect => ref effect.Loop },
        { "Name", effect => ref effect.Name },
        { "Path", effect => ref effect.Path },
        { "Position", effect => ref effect.Position },
        { "RotateToTarget", effect => ref effect.RotateToTarget },
        { "Rotation", effect => ref effect.Rotation },
        { "ScaleToTarget", effect => ref effect.ScaleToTarget },
        { "Target", effect => ref effect.Target },
        { "TaskManager", effect => ref effect.TaskManager },
        { "Token", effect => ref effect.Token },
        { "UseGenericScale", effect => ref effect.UseGenericScale },
        { "Wait", effect => ref effect.Wait, true },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("StartFXEffect.Execute is missing");
}

/// <summary>Stops the particles of an id, or all of an object.</summary>
public class StopFXEffect : Effect
{
    public Expression? Target, ID;

    /// <summary>The particles vanish at once.</summary>
    public Expression? Kill;

    public static new readonly StoredMembers<StopFXEffect> Stored = new(Effect.Stored)
    {
        { "ID", effect => ref effect.ID },
        { "Kill", effect => ref effect.Kill },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("StopFXEffect.Execute is missing");
}
