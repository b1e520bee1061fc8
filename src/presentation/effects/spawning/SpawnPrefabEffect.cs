using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Puts a copy of a template into the scene.</summary>
public class SpawnPrefabEffect : Effect
{
    public Expression? Path;

    /// <summary>The template itself, in place of its path.</summary>
    public Expression? Prefab;

    /// <summary>Copies that are removed are used again.</summary>
    public Expression? Pool;

    public Expression? Parent, Position, Rotation, Scale;

    /// <summary>They know the copy as "spawned".</summary>
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<SpawnPrefabEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Parent", effect => ref effect.Parent },
        { "Path", effect => ref effect.Path },
        { "Pool", effect => ref effect.Pool },
        { "Position", effect => ref effect.Position },
        { "Prefab", effect => ref effect.Prefab },
        { "Rotation", effect => ref effect.Rotation },
        { "Scale", effect => ref effect.Scale },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SpawnPrefabEffect.Execute is missing");
}
