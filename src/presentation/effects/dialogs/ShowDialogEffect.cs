using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Shows a dialog beside the others.</summary>
public class ShowDialogEffect : BaseDialogStackEffect
{
    /// <summary>Run when it is shown. They know it as "dialog".</summary>
    public List<IExecutable>? Effects;

    /// <summary>The name of a field of the user interface's root.</summary>
    public Expression? OverrideDialogParent;

    /// <summary>The address of a template.</summary>
    public Expression? OverridePrefabPath;

    public static new readonly StoredMembers<ShowDialogEffect> Stored = new(BaseDialogStackEffect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "OverrideDialogParent", effect => ref effect.OverrideDialogParent },
        { "OverridePrefabPath", effect => ref effect.OverridePrefabPath },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("ShowDialogEffect.Execute is missing");
}

/// <summary>Hides a dialog.</summary>
public class HideDialogEffect : BaseDialogStackEffect
{
    /// <summary>Run when it is hidden. They know it as "dialog".</summary>
    public List<IExecutable>? Effects;

    /// <summary>Whether the dialog ends then. It does if this says nothing.</summary>
    public Expression? Release;

    public static new readonly StoredMembers<HideDialogEffect> Stored = new(BaseDialogStackEffect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Release", effect => ref effect.Release },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("HideDialogEffect.Execute is missing");
}
