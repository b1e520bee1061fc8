using System;
using System.Linq;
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

    /// <summary>The object's place at a waypoint. Those that know formations have one for each member.</summary>
    public static FTransform GetTransform(ITransform tx, int size, int index) => tx switch
    {
        WaypointInfo info => info.Formation.GetTransform(size, index),
        FormationTransform formation => formation.GetTransform(size, index),
        _ => tx.ToFTransform(),
    };

    /// <summary>The way is settled now: waypoints that move later change nothing.</summary>
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager taskManager = this.FindTaskManager(context, TaskManager.EvaluateAs<ITaskManager>(context));
        if ((Transform.EvaluateAs<ScriptTransform>(context) ?? UXObject.EvaluateAs<ScriptableUXObject>(context)?.Transform) is not { } moved)
        {
            if (Transform.NamesGone(context) || UXObject.NamesGone(context)) return;
            throw Invalid(nameof(Transform), Transform);
        }
        if (Path.EvaluateAsArray<ITransform?>(context) is not { Length: > 0 } path || path.Contains(null)) throw Invalid(nameof(Path), Path);
        if (FormationSize is null != FormationIndex is null)
            throw new InvalidOperationException("You must specify both formation_index and formation_size");
        int size = FormationSize.EvaluateAs(context, 1), index = FormationIndex.EvaluateAs(context, 0);
        FTransform[] places = [moved.Get(), .. path.Select(waypoint => GetTransform(waypoint!, size, index))];
        FixedPointNumber[] lengths = [.. places.Skip(1).Select((to, leg) => FVector3.Distance(places[leg].Position, to.Position))];
        FixedPointNumber way = lengths.Aggregate(FixedPointNumber.Zero, static (sum, length) => sum + length);
        FixedPointNumber speed = Duration is null
            ? Speed.EvaluateAs(context, FixedPointNumber.One)
            : way / Duration.EvaluateAs<TimeSpan>(context).ToFixedPointNumber();

        var legs = new SerialTaskScheduler(taskManager as ITimeProvider);
        Context scope = context.With("task_manager", legs);
        var lerp = context.ScriptGet("lerp") as IScriptInvokable;
        for (int leg = 0; leg < lengths.Length; leg++)
        {
            TweenEffect.TweenTask task = TweenEffect.TweenTask.Get(this, null);
            (task.Context, task.Value, task.From, task.To) = (scope, moved, places[leg], places[leg + 1]);
            // Where all waypoints are one place, a duration gives no speed.
            task.Duration = lengths[leg] == FixedPointNumber.Zero ? TimeSpan.Zero : (lengths[leg] / speed).ToTimeSpan();
            task.Func = (from, to, share) => lerp!.Invoke(from, to, share);
            legs.Add(task);
        }
        taskManager.Run(TaskManagerTask.Get(this, legs, false), context, NavID.EvaluateAs<string>(context));
    }

    private static InvalidOperationException Invalid(string member, Expression? expression) => new($"Invalid {member}: {expression}");

    /// <summary>A place for a group, with the name of the effect that leads there.</summary>
    public readonly struct WaypointInfo(string? navigationEffect, FormationTransform formation, FixedPointNumber formationScale)
        : ITransform, IGettable<FTransform>, IScriptInspectable
    {
        public readonly string? NavigationEffect = navigationEffect;
        public readonly FormationTransform Formation = formation;
        public readonly FixedPointNumber FormationScale = formationScale;

        public IVector3 Position => Formation.Position;

        public IVector3 Rotation => Formation.Rotation;

        public IVector3 Scale => Formation.Scale;

        public FTransform ToFTransform() => Formation.ToFTransform();

        FTransform IGettable<FTransform>.Get() => ToFTransform();

        object IGettable.Get() => ToFTransform();

        /// <summary>Beside its own members, those of the formation.</summary>
        public bool ScriptTryGet(object? key, out object? result)
        {
            result = key?.ToString() switch
            {
                "formation" => Formation,
                "formation_scale" => FormationScale,
                "navigation_effect" => NavigationEffect,
                _ => null,
            };
            return result is not null || Formation.ScriptTryGet(key, out result);
        }
    }
}
