using System.Collections.Generic;

namespace CV.Core;

/// <summary>A value that may be missing: null where its expression fails.</summary>
public sealed class OptionalExpression : Expression
{
    public static new readonly StoredMembers<OptionalExpression> Stored = new(Expression.Stored)
    {
        { "_expression", node => ref node._expression },
    };

    private Expression? _expression;

    protected override StoredMembers Members => Stored;

    public override object? Evaluate(IScriptInspectable? context) => TryEvaluate(context, out object? result) ? result : null;

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        if (!TryEvaluate(_expression, "_expression", context, out result, null)) result = null;
        return true;
    }
}
