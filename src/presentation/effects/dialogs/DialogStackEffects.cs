using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Opens a dialog in the place of all others.</summary>
public class GotoDialogEffect : BaseDialogStackEffect
{
    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("GotoDialogEffect.Execute is missing");
}

/// <summary>Opens a dialog above the others.</summary>
public class PushDialogEffect : BaseDialogStackEffect
{
    /// <summary>Only kept: nothing here depends on it.</summary>
    public bool _reportFailureToPush;

    /// <summary>What follows waits until the dialog has ended.</summary>
    public Expression? Block;

    /// <summary>The name of a field of the user interface's root.</summary>
    public Expression? OverrideDialogParent;

    /// <summary>The address of a template.</summary>
    public Expression? OverridePrefabPath;

    public static new readonly StoredMembers<PushDialogEffect> Stored = new(BaseDialogStackEffect.Stored)
    {
        { "_reportFailureToPush", effect => ref effect._reportFailureToPush },
        { "Block", effect => ref effect.Block },
        { "OverrideDialogParent", effect => ref effect.OverrideDialogParent },
        { "OverridePrefabPath", effect => ref effect.OverridePrefabPath },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("PushDialogEffect.Execute is missing");
}

/// <summary>Ends dialogs from the top down.</summary>
public class PopDialogEffect : BaseDialogStackEffect
{
    public Expression? Count;

    /// <summary>Ends those above a dialog.</summary>
    public Expression? ToType;

    public static new readonly StoredMembers<PopDialogEffect> Stored = new(BaseDialogStackEffect.Stored)
    {
        { "Count", effect => ref effect.Count },
        { "ToType", effect => ref effect.ToType },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotImplementedException("PopDialogEffect.Execute is missing");
}
