using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Shows a dialog beside the others.</summary>
public class ShowDialogEffect : BaseDialogStackEffect
{
    private static readonly Dictionary<Type, Action<ScriptSetupState>> _handlers = [];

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

    /// <summary>From now on, dialogs of the class are shown by the handler.</summary>
    public static void Register<T>(Action<ScriptSetupState> handler) where T : DialogBase => _handlers[typeof(T)] = handler;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (!ResolveDialogType(DialogType, context, out Type? type, out ProtoDialog? proto)) return;
        ScriptSetupState state = BuildSetupState(context, proto);
        if (_handlers.TryGetValue(type!, out Action<ScriptSetupState>? handler))
        {
            handler(state);
            return;
        }

        UI.ShowDialog(
            type!, state, dialog => Effects.QueueAll(context.WhenLate().With("dialog", dialog)),
            FindPlace(OverridePrefabPath, "prefab", context, state), FindPlace(OverrideDialogParent, "parent", context, state));
    }
}

/// <summary>Hides a dialog.</summary>
public class HideDialogEffect : BaseDialogStackEffect
{
    private static readonly Dictionary<Type, Action<DialogBase>> _handlers = [];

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

    /// <summary>From now on, dialogs of exactly that class are hidden by the handler.</summary>
    public static void Register<T>(Action<DialogBase> handler) where T : DialogBase => _handlers[typeof(T)] = handler;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (FindDialog(context) is not { } dialog) return;
        if (_handlers.TryGetValue(dialog.GetType(), out Action<DialogBase>? handler))
        {
            handler(dialog);
            return;
        }

        dialog.Hide(closing: true, () =>
        {
            Effects.QueueAll(context.WhenLate().With("dialog", dialog));
            if (Release is null || Release.Evaluate<bool>(context)) UIManager.Instance?.ReleaseDialog(dialog, delete: true);
        });
    }

    /// <summary>Either the expression gives the dialog itself, or a definition: then it is the topmost dialog of that name.</summary>
    private DialogBase? FindDialog(IScriptInspectable? context)
    {
        if (DialogType is null) return null;
        if (DialogType.TryEvaluate(context, out object? given) && AsDialog(given) is { } dialog) return dialog;
        if (DialogType.NamesGone(context)) return null;
        if (!ResolveDialogType(DialogType, context, out _, out ProtoDialog? proto) || proto?.Name is not { } name || UIManager.Instance is not { } ui)
            return null;
        return ui.GetTopDialog(name) ?? ui.ShownDialogs.FindLast(shown => shown.Name == name);
    }
}
