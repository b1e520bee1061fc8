using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A text with numbered places for values: <c>'{0} of {1}'</c>.</summary>
public sealed class StringExpression : Expression
{
    public static new readonly StoredMembers<StringExpression> Stored = new(Expression.Stored)
    {
        { "_args", node => ref node._args },
        { "_format", node => ref node._format },
    };

    private Expression[]? _args;
    private LiteralExpression? _format;

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        if (!TryEvaluate(_format, "_format", context, out object? format, errors)) return false;
        if (!_args.TryEvaluate(context, out object?[]? values, errors)) return false;
        try
        {
            result = ((string)format!).Fmt(values!);
            return true;
        }
        catch (Exception error)
        {
            errors?.Add(error.Message);
            return false;
        }
    }
}
