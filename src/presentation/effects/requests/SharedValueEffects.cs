using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Lets the server change values that players share.</summary>
public class ModifySharedValuesEffect : Effect
{
    /// <summary>Whether later actions depend on this one. They do unless told otherwise.</summary>
    public Expression? Dependent;

    public Dictionary<string, Expression>? Params;
    public ProtoSharedValueOperation? Operation;
    public ProtoEffect? OnSucceed, OnFail;

    public static new readonly StoredMembers<ModifySharedValuesEffect> Stored = new(Effect.Stored)
    {
        { "Dependent", effect => ref effect.Dependent },
        { "OnFail", effect => ref effect.OnFail },
        { "OnSucceed", effect => ref effect.OnSucceed },
        { "Operation", effect => ref effect.Operation },
        { "Params", effect => ref effect.Params },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ModifySharedValuesEffect.Execute is missing");
}

/// <summary>Asks the server for the present contents of values that players share.</summary>
public class RefreshSharedValuesEffect : RequestEffect
{
    public Expression? Values;

    public static new readonly StoredMembers<RefreshSharedValuesEffect> Stored = new(RequestEffect.Stored)
    {
        { "Values", effect => ref effect.Values },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("RefreshSharedValuesEffect.Execute is missing");
}
