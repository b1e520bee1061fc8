using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Clicks on a control.</summary>
public class ClickEffect : Effect
{
    public Expression? Control;

    public static new readonly StoredMembers<ClickEffect> Stored = new(Effect.Stored)
    {
        { "Control", effect => ref effect.Control },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("ClickEffect.Execute is missing");
}

/// <summary>Says what a click on a control does.</summary>
public class OnClickEffect : Effect
{
    public Expression? Control;

    /// <summary>A toggle gives them its "value".</summary>
    public List<IExecutable>? Effects;

    /// <summary>Only kept: nothing here depends on it.</summary>
    public Expression? Publish;

    /// <summary>Whether what it did before is dropped. It is if this says nothing.</summary>
    public Expression? Replace;

    public static new readonly StoredMembers<OnClickEffect> Stored = new(Effect.Stored)
    {
        { "Control", effect => ref effect.Control },
        { "Effects", effect => ref effect.Effects },
        { "Publish", effect => ref effect.Publish },
        { "Replace", effect => ref effect.Replace },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("OnClickEffect.Execute is missing");
}

/// <summary>Turns the pages of a view.</summary>
public class NextScreenEffect : Effect
{
    public Expression? ScrollSnap;

    public static new readonly StoredMembers<NextScreenEffect> Stored = new(Effect.Stored)
    {
        { "ScrollSnap", effect => ref effect.ScrollSnap },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("NextScreenEffect.Execute is missing");
}

/// <summary>Turns the pages back.</summary>
public class PreviousScreenEffect : Effect
{
    public Expression? ScrollSnap;

    public static new readonly StoredMembers<PreviousScreenEffect> Stored = new(Effect.Stored)
    {
        { "ScrollSnap", effect => ref effect.ScrollSnap },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("PreviousScreenEffect.Execute is missing");
}
