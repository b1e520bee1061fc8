/*
 * Changes the stack of dialogs through the UIManager: replaces it, adds to it or takes from its
 * top. ResolveDialogType turns an expression into a class and perhaps a definition, and
 * BuildSetupState collects what a new dialog is opened with. A push that blocks puts a Hold on the
 * caller's queue, which is released when the dialog's state is cleaned up or when the push fails.
 */
using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Opens a dialog in the place of all others.</summary>
public class GotoDialogEffect : BaseDialogStackEffect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (ResolveDialogType(DialogType, context, out Type? type, out ProtoDialog? proto)) UI.GoToDialog(type!, BuildSetupState(context, proto));
    }
}

/// <summary>Opens a dialog above the others.</summary>
public class PushDialogEffect : BaseDialogStackEffect
{
    /// <summary>Only kept: nothing here depends on it.</summary>
    public bool _reportFailureToPush;

    /// <summary>Whether the effects after this one wait until the dialog has ended.</summary>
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (!ResolveDialogType(DialogType, context, out Type? type, out ProtoDialog? proto)) return;
        // Waiting needs a queue as well as a true Block. If either is missing, the dialog is
        // pushed and the effect is over at once.
        if (context.TaskManager() is not { } queue || !Block.EvaluateAs<bool>(context))
        {
            Push(type!, proto, context);
            return;
        }

        // The Hold's callback captures this variable before there is a dialog. Until the push sets
        // it, the callback answers Awaited.Nothing.
        UXDialog? shown = null;
        Hold hold = Hold.Host(
            queue, this.FindTimeProvider(context, null, queue), this, out ITaskManager answers, () => shown?.AwaitedNow ?? Awaited.Nothing);
        bool isPushed = false;
        try
        {
            // Callbacks of the dialog get the manager that the Hold gave out, since the caller's
            // queue is the one being held. Once that scheduler is discarded, they get null in its
            // place.
            Context later = context.ForLater(() => answers is TaskScheduler { IsDiscarded: true } ? null : answers);
            isPushed = Push(type!, proto, context, later, dialog => shown = dialog.UXDialog, hold.Release);
        }
        finally
        {
            // If Push returns false or throws, the release can't be left to the state's cleanup,
            // and the queue could stay held. After a successful push, CleanedUp does it.
            if (!isPushed) hold.Release();
        }
    }

    /// <summary>False where no dialog can be made of what the effect says.</summary>
    private bool Push(
        Type type, ProtoDialog? proto, IScriptInspectable? context, Context? answers = null, Action<DialogBase>? whenThere = null,
        Action? whenOver = null)
    {
        ScriptSetupState script = BuildSetupState(context, proto, answers);
        SetupStateBase? state = script;
        // A dialog with a definition uses the script state as it is. One known only by its class
        // must have a state made from it, and if that fails, the "push_failed" callback runs and
        // nothing is pushed.
        if (proto is null && !UI.TryCreateSetupState(type, script, out state))
        {
            script.Callback("push_failed")?.Invoke();
            return false;
        }

        // Attached before the push, so that a cleanup during PushDialog isn't missed.
        state!.CleanedUp += whenOver;
        // Delegates run in the order they are added, so the blocking caller knows its dialog
        // before the script's callback runs. FindPlace looks at dialog parameters only if the
        // state is a ScriptSetupState.
        UI.PushDialog(
            type, state, whenThere + script.Callback<DialogBase>("post_setup", "spawned_dialog"),
            FindPlace(OverridePrefabPath, "prefab", context, state), FindPlace(OverrideDialogParent, "parent", context, state));
        return true;
    }
}

/// <summary>Ends dialogs from the top down.</summary>
public class PopDialogEffect : BaseDialogStackEffect
{
    public Expression? Count;

    /// <summary>The class of the dialog down to which all above it end.</summary>
    public Expression? ToType;

    public static new readonly StoredMembers<PopDialogEffect> Stored = new(BaseDialogStackEffect.Stored)
    {
        { "Count", effect => ref effect.Count },
        { "ToType", effect => ref effect.ToType },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // The first that applies wins: DialogType, ToType, Count, then the scope's own dialog. An
        // optional DialogType that names no dialog falls through to ToType and Count, but not to
        // the scope's dialog, which needs both types unset.
        if (DialogType is not null && ResolveDialogType(DialogType, context, out Type? type, out _)) UI.PopDialog(type!);
        else if (ToType is not null && ResolveDialogType(ToType, context, out type, out _)) UI.PopTo(type!);
        else if (Count is not null)
        {
            // A count of 0 or -1 ends nothing, and the scope's dialog isn't ended in its stead.
            if (Count.Evaluate<int>(context) is > 0 and var count) UI.PopDialog(count);
        }
        else if (DialogType is null && ToType is null && AsDialog(context.ScriptGet("dialog")) is { } dialog) UI.PopDialog(dialog);
    }
}
