/*
 * Acts on controls that expressions find when an effect executes: clicks one, sets what a click or
 * a toggle's change does, or turns a SnapView one page on or back. OnClickEffect also has a later
 * part: Execute attaches a handler to the control's event, and the handler goes through Run, which
 * queues the effects.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.UI;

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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // The expression itself is required, and this is checked even where there is no UIManager
        // to do the click.
        if (Control is null) throw new InvalidOperationException("<click> needs a control");
        UIManager.Instance?.Click(Control.Evaluate(context));
    }
}

/// <summary>Says what a click on a control does.</summary>
public class OnClickEffect : Effect
{
    public Expression? Control;

    /// <summary>The effects of the click. A toggle gives them its "value".</summary>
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        bool replaces = Replace is null || Replace.Evaluate<bool>(context);
        // With nothing to drop and nothing to add, the control isn't even looked up, so a missing
        // one is no error here.
        if (!replaces && Effects is not { Count: > 0 }) return;
        object? control = Control is null ? context.ScriptGet("control") : Control.Evaluate(context);
        switch (ScriptConvert.ConvertOrDefault<IClickHandler>(control))
        {
            case Button button:
                // A new event drops all earlier handlers, whoever added them. With no Effects the
                // button is left with this empty event.
                if (replaces) button.OnClick = new SceneEvent();
                // The handler assigns to the captured parameter, so the second click starts from
                // the scope that WhenLate gave the first one, not from the one of Execute.
                if (Effects is { Count: > 0 }) button.OnClick.Add(() => Run(button, context = context.WhenLate()));
                break;
            case Toggle toggle:
                if (replaces) toggle.OnChange = new SceneEvent<bool>();
                // Only the late scope is kept between changes. The one with "value" is made anew
                // each time, so true and then false don't pile up as nested scopes.
                if (Effects is { Count: > 0 }) toggle.OnChange.Add(isOn => Run(toggle, (context = context.WhenLate()).With("value", isOn)));
                break;
            case { } other:
                throw new InvalidOperationException($"<on_click> doesn't support {other.GetType()}");
            // Also reached when Control is null and the scope has no "control". Only an optional
            // expression may find nothing, and the effect then does nothing.
            case null when Control is not OptionalExpression:
                throw new InvalidOperationException($"Unable to find control {Control}");
        }
    }

    /// <summary>A dialog that takes no input has no controls either.</summary>
    private void Run(Control control, IScriptInspectable? context)
    {
        // Input is checked at the time of the click, not when the handler is attached. A control
        // for which no dialog is found passes the test too.
        if (GuiHelper.GetDialog(control) is not { InputEnabled: false }) Effects.QueueAll(context);
    }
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // Without an expression, or if no SnapView comes of it, nothing happens.
        ScriptConvert.ConvertOrDefault<SnapView>(ScrollSnap?.Evaluate(context))?.Next();
    }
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ScriptConvert.ConvertOrDefault<SnapView>(ScrollSnap?.Evaluate(context))?.Previous();
    }
}
