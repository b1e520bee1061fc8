using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Names a dialog, and what it is opened with.</summary>
public class BaseDialogStackEffect : Effect
{
    /// <summary>Effects that the dialog's own scripts call.</summary>
    public Dictionary<string, ProtoEffect>? Callbacks;

    /// <summary>A class of dialogs, or the definition of one.</summary>
    public Expression? DialogType;

    public Dictionary<string, Expression>? Params;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public static new readonly StoredMembers<BaseDialogStackEffect> Stored = new(Effect.Stored)
    {
        { "Callbacks", effect => ref effect.Callbacks },
        { "DialogType", effect => ref effect.DialogType },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
    };

    public static Context DialogTypesContext => UIManager.DialogTypesContext;

    protected override StoredMembers Members => Stored;

    private protected static UIManager UI => UIManager.Instance ?? throw new InvalidOperationException("No scene has brought a user interface");

    /// <summary>False for an optional expression that names no dialog.</summary>
    /// <param name="proto">The definition, where content defines the dialog.</param>
    protected static bool ResolveDialogType(Expression? expression, IScriptInspectable? context, out Type? type, out ProtoDialog? proto)
    {
        GameProtoData? data = GameProtoData.LoadedData;
        object? project = UXManager.GameConfig?.GetValueOrDefault("project_name");
        Context names = Context.Create(DialogTypesContext, context, data.ScriptGet(project).ScriptGet("dialogs"), data.ScriptGet("dialogs"));
        object? found = null;
        if (expression?.TryEvaluate(names, out found) == true) found = found.UnwrapGettable();
        proto = found as ProtoDialog;
        type = proto?.DialogType ?? found as Type;
        if (typeof(DialogBase).IsAssignableFrom(type)) return true;
        if (expression is OptionalExpression) return false;
        throw new InvalidOperationException($"Unable to find dialog type: {expression}");
    }

    /// <summary>Scripts know a dialog that content defines by its <see cref="UXDialog"/>.</summary>
    private protected static DialogBase? AsDialog(object? value) =>
        value.UnwrapGettable() is UXDialog shown ? shown.Dialog : ScriptConvert.ConvertOrDefault<DialogBase>(value);

    /// <summary>A parameter sees those before it.</summary>
    /// <param name="answers">The scope of the callbacks, where it isn't that of the effect.</param>
    private protected ScriptSetupState BuildSetupState(IScriptInspectable? context, ProtoDialog? proto, Context? answers = null) => new()
    {
        Context = answers ?? context.ForLater(), Callbacks = Callbacks, Proto = proto, Params = Params.Evaluate(context).Merge(ParamsExpression, context),
    };

    /// <summary>The template or place that the effect names, or else the dialog's parameter of that name.</summary>
    private protected static string? FindPlace(Expression? given, string name, IScriptInspectable? context, SetupStateBase? state) =>
        given.EvaluateAs<string>(context)
        ?? (state as ScriptSetupState)?.Params.GetOrDefaultAs<string>(name)
        ?? (state as ScriptSetupState)?.Proto?.Params.GetOrDefault(name).EvaluateAs<string>(context);
}
