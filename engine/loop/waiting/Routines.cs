using System.Collections;
using System.Collections.Generic;

namespace Stage;

/// <summary>The routines that run, in the order in which they began.</summary>
internal sealed class Routines
{
    private readonly List<Routine> _running = [];
    private bool _atEndOfFrame;

    public Routine Start(ScriptBehaviour owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        owner.RoutineCount++;
        if (!owner.SceneObject.IsActiveInHierarchy)
        {
            Log.Error($"'{routine.Method}' can't run: its object '{owner.Name}' isn't active.");
            routine.Stop();
            return routine;
        }

        _running.Add(routine);
        routine.Advance(_atEndOfFrame);
        return routine;
    }

    public void Stop(Routine? routine) => routine?.Stop();

    public void Stop(ScriptBehaviour owner, string? method = null)
    {
        for (int i = 0; i < _running.Count; i++)
        {
            Routine routine = _running[i];
            if (ReferenceEquals(routine.Owner, owner) && (method is null || routine.Method == method)) routine.Stop();
        }
    }

    /// <summary>Moves on the routines that are due. A routine that waited for one that ended meanwhile goes on in the same frame.</summary>
    public void Run(bool atEndOfFrame)
    {
        _atEndOfFrame = atEndOfFrame;
        bool ended = Pass(onlyFollowers: false);
        while (ended) ended = Pass(onlyFollowers: true);
        _running.RemoveAll(static routine => !routine.IsRunning);
        _atEndOfFrame = false;
    }

    private bool Pass(bool onlyFollowers)
    {
        bool ended = false;
        for (int i = 0, count = _running.Count; i < count; i++)
        {
            Routine routine = _running[i];
            if (!routine.IsRunning || routine.WaitsForEndOfFrame != _atEndOfFrame) continue;
            if (onlyFollowers && !routine.WaitsForRoutine) continue;
            routine.Advance(_atEndOfFrame);
            ended |= !routine.IsRunning;
        }

        return ended;
    }
}
