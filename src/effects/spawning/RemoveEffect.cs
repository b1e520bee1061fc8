using System;
using System.Collections.Generic;
using System.Linq;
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
        foreach (object? target in FindTargets(context))
        {
            IDelayedRemovable? removable = ScriptConvert.ConvertOrDefault<IDelayedRemovable>(target);
            if (removable is null) SceneObjects.FindOrGone(target, Target, context)?.Destroy();
            else if (removable.IsAlive) removable.Remove(context, time, delay);
        }
    }

    private IEnumerable<object?> FindTargets(IScriptInspectable? context)
    {
        // Of those that are written out, one that has gone keeps none of the others.
        if (Target is ArrayExpression { IsDictionary: false, Expressions: { } named })
        {
            var all = new List<object?>(named.Length);
            foreach (Expression target in named)
            {
                if (target.TryFind(context, out object? one)) all.Add(one);
            }
            // Items move up when one before them goes.
            return all.OrderByDescending(static target => (target as ListValue.ItemValue)?.Position ?? -1);
        }
        object? found = context.ScriptGet("this");
        if (Target is not null && !Target.TryFind(context, out found)) return [];
        // What can be removed may hold something itself, such as a place in a list.
        if (ScriptConvert.ConvertOrDefault<IDelayedRemovable>(found) is null) found = found.UnwrapGettable();
        return ScriptConvert.ConvertToArray<object?>(found);
    }
}
