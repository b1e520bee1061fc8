using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Loads saved contents into a collection of values that players share.</summary>
public class LoadValuesEffect : Effect
{
    public Expression? Values;

    /// <summary>Gives further contents, as a map.</summary>
    public Expression? Payload;

    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<LoadValuesEffect> Stored = new(Effect.Stored)
    {
        { "Params", effect => ref effect.Params },
        { "Payload", effect => ref effect.Payload },
        { "Values", effect => ref effect.Values },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Values?.Evaluate<ISharedValue?>(context) is not { } values)
        {
            if (Values is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to evaluate values: {Values}");
        }
        if (Params.Evaluate(context).Merge(Payload, context) is { } payload) values.LoadSerializedValues(payload);
        else if (Payload is not (null or OptionalExpression)) throw new InvalidOperationException($"Unable to evaluate payload: {Payload}");
    }
}
