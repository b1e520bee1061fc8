using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Moves an object along a path.</summary>
public class NavigateEffect : Effect
{
    public Expression? UXObject, Transform, Path;

    /// <summary>In units a second, where no duration is given for the whole path.</summary>
    public Expression? Speed;

    public Expression? Duration, FormationSize;

    /// <summary>The object's place among those that walk together.</summary>
    public Expression? FormationIndex;

    public Expression? TaskManager, NavID;

    public static new readonly StoredMembers<NavigateEffect> Stored = new(Effect.Stored)
    {
        { "Duration", effect => ref effect.Duration },
        { "FormationIndex", effect => ref effect.FormationIndex },
        { "FormationSize", effect => ref effect.FormationSize },
        { "NavID", effect => ref effect.NavID },
        { "Path", effect => ref effect.Path },
        { "Speed", effect => ref effect.Speed },
        { "TaskManager", effect => ref effect.TaskManager },
        { "Transform", effect => ref effect.Transform },
        { "UXObject", effect => ref effect.UXObject },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("NavigateEffect.Execute is missing");
}
