using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A list or a dictionary that is written out: <c>[a, b]</c>, <c>{k: v}</c>.</summary>
public sealed class ArrayExpression : Expression
{
    public static new readonly StoredMembers<ArrayExpression> Stored = new(Expression.Stored)
    {
        { "_expressions", node => ref node._expressions },
        { "_isDictionary", node => ref node._isDictionary },
    };

    private Expression[]? _expressions;
    private bool _isDictionary;

    public Expression[]? Expressions => _expressions;

    public bool IsDictionary => _isDictionary;

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        if (_isDictionary) return TryBuildDictionary(context, ref result, errors);
        var values = new object?[_expressions?.Length ?? 0];
        for (int i = 0; i < values.Length; i++)
        {
            if (!TryEvaluate(_expressions![i], "_expressions", context, out values[i], errors)) return false;
        }
        result = values;
        return true;
    }

    /// <summary>Elements that aren't pairs of expressions are literal entries. A key that comes twice is an error.</summary>
    private bool TryBuildDictionary(IScriptInspectable? context, ref object? result, List<string>? errors)
    {
        var dictionary = new Dictionary<object, object?>(_expressions?.Length ?? 0);
        foreach (Expression element in _expressions ?? [])
        {
            if (element is KeyValueExpression pair)
            {
                if (!pair.TryEvaluate(context, out object? key, out object? value, errors)) return false;
                dictionary.Add(key!, value);
            }
            else if (element is LiteralExpression { Value: DictionaryEntry entry })
            {
                dictionary.Add(entry.Key, entry.Value);
            }
            else
            {
                throw new InvalidCastException($"{element} is no entry of a dictionary");
            }
        }
        result = dictionary;
        return true;
    }
}
