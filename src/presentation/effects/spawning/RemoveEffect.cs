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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("RemoveEffect.Execute is missing");
}
