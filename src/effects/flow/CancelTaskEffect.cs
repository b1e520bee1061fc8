using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Ends what runs under an id, or under several.</summary>
public class CancelTaskEffect : Effect
{
    /// <summary>Where the ids are looked up, if not in the scope's own index.</summary>
    public Expression? TaskIndex;

    public Expression? TaskID;

    public static new readonly StoredMembers<CancelTaskEffect> Stored = new(Effect.Stored)
    {
        { "TaskID", effect => ref effect.TaskID },
        { "TaskIndex", effect => ref effect.TaskIndex },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (TaskIndex.FindOrGet<TaskCollection>(context, "task_index") is not { } index) return;
        foreach (string? id in TaskID.EvaluateAsArray<string?>(context) ?? [])
        {
            if (!string.IsNullOrEmpty(id)) index.Cancel(id);
        }
    }
}

/// <summary>Ends all that the player's side of the session is doing.</summary>
public class CancelAllTasksEffect : Effect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        GameManager.UX?.CancelAllTasks();
    }
}
