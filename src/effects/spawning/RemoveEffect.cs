using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Removes what is shown or simulated, now or later.</summary>
public class RemoveEffect : Effect
{
    /// <summary>One object or several.</summary>
    public Expression? Target;

    public Expression? At, In;

    public static new readonly StoredMembers<RemoveEffect> Stored = new(Effect.Stored)
    {
        { "At", effect => ref effect.At },
        { "In", effect => ref effect.In },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        DateTime? time = At is null ? null : At.EvaluateAs<DateTime>(context);
        TimeSpan? delay = In is null ? null : In.EvaluateAs<TimeSpan>(context);
        object? targets = Target is null ? context.ScriptGet("this") : Target.Evaluate(context);
        // What can be removed may hold something itself, such as a place in a list.
        if (ScriptConvert.ConvertOrDefault<IDelayedRemovable>(targets) is null) targets = targets.UnwrapGettable();
        foreach (object? target in ScriptConvert.ConvertToArray<object?>(targets))
        {
            if (ScriptConvert.ConvertOrDefault<IDelayedRemovable>(target) is { } removable) removable.Remove(context, time, delay);
            else SceneObjects.FindOrGone(target, Target)?.Destroy();
        }
    }
}
