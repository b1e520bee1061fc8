using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Runs the first branch whose condition holds.</summary>
public class IfEffect : Effect
{
    public List<Branch>? Branches;

    public static new readonly StoredMembers<IfEffect> Stored = new(Effect.Stored)
    {
        { "Branches", effect => ref effect.Branches },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Branches?.Find(branch => branch.Condition?.Evaluate<bool>(context) ?? true)?.Effects.QueueAll(context);
    }

    public override string DebugDesc() =>
        Branches is [{ Condition: { } condition }, ..] ? $"(IfEffect (Br[0]: {condition}))" : "(IfEffect (No Conditions))";

    public class Branch : StoredObject
    {
        /// <summary>The condition of the branch. Without one, the branch takes all that comes to it.</summary>
        public Expression? Condition;

        public List<IExecutable>? Effects;

        public static readonly StoredMembers<Branch> Stored = new()
        {
            { "Condition", branch => ref branch.Condition },
            { "Effects", branch => ref branch.Effects },
        };

        protected override StoredMembers Members => Stored;
    }
}

/// <summary>Runs the effects that were chosen when the content was made.</summary>
public class IfDefEffect : Effect
{
    public List<Effect>? RuntimeEffects;

    public static new readonly StoredMembers<IfDefEffect> Stored = new(Effect.Stored)
    {
        { "RuntimeEffects", effect => ref effect.RuntimeEffects },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        RuntimeEffects.QueueAll(context);
    }
}

/// <summary>Runs the first case whose value equals that of an expression.</summary>
public class SwitchEffect : Effect
{
    public Expression? On;
    public List<Case>? Cases;
    public Case? Default;

    public static new readonly StoredMembers<SwitchEffect> Stored = new(Effect.Stored)
    {
        { "Cases", effect => ref effect.Cases },
        { "Default", effect => ref effect.Default },
        { "On", effect => ref effect.On },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Case? chosen = null;
        if (On is not null && Cases is not null)
        {
            object? value = On.Evaluate(context);
            chosen = Cases.Find(@case => @case.Exp is not null && ScriptFunctions.EqualTo(@case.Exp.Evaluate(context), value));
        }
        (chosen ?? Default)?.Effects.QueueAll(context);
    }

    public class Case : ProtoBase
    {
        public Expression? Exp;
        public List<IExecutable>? Effects;

        public static new readonly StoredMembers<Case> Stored = new(ProtoBase.Stored)
        {
            { "Effects", @case => ref @case.Effects },
            { "Exp", @case => ref @case.Exp },
        };

        protected override StoredMembers Members => Stored;
    }
}
