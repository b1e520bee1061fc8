using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Plays an animation. Its length and its events make the sequence.</summary>
public class AnimationEffect : SequenceEffect
{
    /// <summary>Stands before the names of the events, if not the name of the animation.</summary>
    public Expression? SequenceName;

    public Expression? Target, Restart;

    /// <summary>How long the animation takes to replace the one before it. The animation says so where this doesn't.</summary>
    public Expression? Blend;

    /// <summary>Shows this one moment of the animation.</summary>
    public Expression? SpecificTime;

    public Expression? StartTime;

    public static new readonly StoredMembers<AnimationEffect> Stored = new(SequenceEffect.Stored)
    {
        { "Blend", effect => ref effect.Blend },
        { "Restart", effect => ref effect.Restart },
        { "SequenceName", effect => ref effect.SequenceName },
        { "SpecificTime", effect => ref effect.SpecificTime },
        { "StartTime", effect => ref effect.StartTime },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    protected override EventSequence? CreateSequence(IScriptInspectable? context)
    {
        string? name = Name.EvaluateAs<string>(context);
        FixedPointNumber start = StartTime.EvaluateAs<FixedPointNumber>(context);
        object? found = Target is null ? context.ScriptGet("this") : Target.Evaluate(context);
        if (ScriptConvert.ConvertOrDefault<ScriptableUXObject>(found) is not { } target)
        {
            if (Target is OptionalExpression) return null;
            throw new InvalidOperationException($"Unable to find Animation target: {Target}");
        }
        bool restarts = Restart.EvaluateAs<bool>(context);
        FixedPointNumber playOn = FixedPointNumber.Create(-1L);
        if (SpecificTime is not null)
        {
            target.PlayAnimation(name, FixedPointNumber.Zero, SpecificTime.EvaluateAs(context, playOn), restarts, FixedPointNumber.Zero);
            return null;
        }

        FixedPointNumber duration = FixedPointNumber.Max(FixedPointNumber.Zero, target.GetAnimationDuration(name ?? "") - start);
        FixedPointNumber blend = Blend.EvaluateAs(context, playOn);
        EventSequence sequence = CreateSequence(
            context, SequenceName.EvaluateAs(context, name), target, duration, FindTimes(context, target, name ?? "", start, duration));
        sequence.OnStart += () => target.PlayAnimation(name, blend, playOn, restarts, start);
        return sequence;
    }

    /// <summary>The events of the animation, and those of the effect that it doesn't have itself.</summary>
    private Dictionary<string, FixedPointNumber> FindTimes(
        IScriptInspectable? context, ScriptableUXObject target, string animation, FixedPointNumber start, FixedPointNumber duration)
    {
        var times = new Dictionary<string, FixedPointNumber>();
        foreach ((string name, FixedPointNumber time) in target.GetAnimationEvents(animation, start) ?? times)
            times[name] = start > FixedPointNumber.Zero ? FixedPointNumber.Max(FixedPointNumber.Zero, time - start) : time;
        if (Events is null) return times;
        Context scope = context.With(("duration", duration), ("events", times));
        foreach ((string name, Expression time) in Events)
        {
            if (!times.ContainsKey(name)) times.Add(name, time.EvaluateAs<FixedPointNumber>(scope));
        }
        return times;
    }
}
