using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A member of a value, or a name in the scope: <c>a.b</c>, <c>a[k]</c>, <c>b</c>.</summary>
public sealed class PropertyExpression : Expression
{
    public static new readonly StoredMembers<PropertyExpression> Stored = new(Expression.Stored)
    {
        { "_key", node => ref node._key },
        { "_root", node => ref node._root },
    };

    private Expression? _root;
    private Expression? _key;

    /// <summary>The hash of a literal key, made at its first use, together with the answer whether it names an operator.</summary>
    private int _hash;

    private bool _isOperator;

    /// <summary>The function of an operator, found last time. Operators are read more often than any other name, and hardly ever change.</summary>
    private KeptOperator? _operator;

    /// <summary>The value whose member is read; the scope itself where there is none.</summary>
    public Expression? Root => _root;

    public Expression? Key => _key;

    protected override StoredMembers Members => Stored;

    public override object? Evaluate(IScriptInspectable? context) =>
        TryFindName(context, out object? result) ? result : base.Evaluate(context);

    public override bool TryEvaluate(IScriptInspectable? context, out object? result, List<string>? errors = null) =>
        TryFindName(context, out result) || base.TryEvaluate(context, out result, errors);

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        object? root = context;
        if (_root is not null && !_root.TryEvaluate(context, out root, errors)) return false;
        if (!TryEvaluate(_key, "_key", context, out object? key, errors)) return false;
        if (root.ScriptTryGet(key, out result)) return true;
        errors?.Add($"{(root ?? context).ForMessage()} does not contain property {_key} ({(key ?? "null").ForMessage()})");
        return false;
    }

    /// <summary>The short way for a plain name, of which there are more than of anything else.</summary>
    private bool TryFindName(IScriptInspectable? context, out object? result)
    {
        if (_operator is { } kept && context is Context near && near.FindOperators(out int changes) is { } operators
            && kept.Holds(operators, changes))
        {
            result = kept.Function;
            return true;
        }
        result = null;
        return _root is null && _key is LiteralExpression { Value: string name } && TryFind(name, context, out result);
    }

    private bool TryFind(string name, IScriptInspectable? context, out object? result)
    {
        result = null;
        try
        {
            if (context is not Context scope) return context is not null && context.ScriptTryGet(name, out result);
            if (_hash == 0)
            {
                _isOperator = Context.IsOperator(name);
                _hash = NameTable.HashOf(name);
            }
            if (!scope.TryGet(name, _hash, out result)) return false;
            if (_isOperator && result is IScriptInvokable) KeepOperator(scope, result);
            return true;
        }
        catch (Exception error) when (error.NoteExpression(this))
        {
            throw;
        }
    }

    private void KeepOperator(Context scope, object function)
    {
        if (scope.FindOperators(out int changes) is { } operators) _operator = new KeptOperator(operators, changes, function);
    }

    private sealed class KeptOperator(Context lastScope, int lastChanges, object function)
    {
        public readonly object Function = function;

        public bool Holds(Context scope, int changes) => scope == lastScope && changes == lastChanges;
    }
}
