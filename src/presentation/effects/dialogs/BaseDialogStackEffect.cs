using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Names a dialog, and what it is opened with.</summary>
public class BaseDialogStackEffect : Effect
{
    /// <summary>What the dialog's own scripts call.</summary>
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

    protected override StoredMembers Members => Stored;

    /// <summary>False for an optional expression that names no dialog.</summary>
    /// <param name="proto">The definition, where content defines the dialog.</param>
    protected static bool ResolveDialogType(Expression? expression, IScriptInspectable? context, out Type? type, out ProtoDialog? proto) =>
        throw new NotImplementedException("BaseDialogStackEffect.ResolveDialogType is missing");
}
