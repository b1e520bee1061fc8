using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Evaluates an expression for what it does.</summary>
public class InvokeEffect : Effect
{
    public Expression? Exp;

    public static new readonly StoredMembers<InvokeEffect> Stored = new(Effect.Stored)
    {
        { "Exp", effect => ref effect.Exp },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("InvokeEffect.Execute is missing");
}
