using System;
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("AnimationEffect.Execute is missing");
}
