/*
 * Shows or ends the title through the UIManager, and shows short messages through the
 * KelvarUIManager. A toast is built from a script state, which joins the scope, the callbacks and
 * the evaluated parameters, and is then converted to the message's own setup state.
 */
using System;
using System.Collections.Generic;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Shows the title, or ends it.</summary>
public class ShowTitleDialogEffect : Effect
{
    public Expression? TapToPlay;
    public bool HideAndUnload;

    public static new readonly StoredMembers<ShowTitleDialogEffect> Stored = new(Effect.Stored)
    {
        { "HideAndUnload", effect => ref effect.HideAndUnload },
        { "TapToPlay", effect => ref effect.TapToPlay },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // Evaluated even if the title is to end, so an expression that fails does so in both
        // cases.
        bool tapToPlay = TapToPlay.EvaluateAs<bool>(context);
        // Without a UIManager neither branch does anything, while a toast without its manager
        // throws.
        if (HideAndUnload) UIManager.Instance?.HideAndUnloadTitleDialog();
        else UIManager.Instance?.ShowTitleDialog(tapToPlay);
    }
}

/// <summary>Shows a short message. Only stories that are played without the hub have them: in the hub this is an error.</summary>
public class ToasterEffect : Effect
{
    public Dictionary<string, ProtoEffect>? Callbacks;
    public Dictionary<string, Expression>? Params;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public static new readonly StoredMembers<ToasterEffect> Stored = new(Effect.Stored)
    {
        { "Callbacks", effect => ref effect.Callbacks },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // Checked first, so no parameter is evaluated when there is nowhere to show the toast.
        if (KelvarUIManager.Instance is not { } ui) throw new InvalidOperationException("Only stories that are played without the hub have toasts");
        // Parameters are evaluated now, in the caller's scope, whereas the callbacks get the scope
        // from ForLater because they may run after this effect is over.
        ui.ShowToaster(ToasterMessage.SetupState.FromScriptSetupState(new ScriptSetupState
        {
            Context = context.ForLater(), Callbacks = Callbacks, Params = Params.Evaluate(context).Merge(ParamsExpression, context),
        }));
    }
}
