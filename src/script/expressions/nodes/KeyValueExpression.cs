using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>An entry of a dictionary: <c>key: value</c>.</summary>
public sealed class KeyValueExpression : Expression
{
    public static new readonly StoredMembers<KeyValueExpression> Stored = new(Expression.Stored)
    {
        { "Key", node => ref node.Key },
        { "Value", node => ref node.Value },
    };

    public Expression? Key;
    public Expression? Value;

    public KeyValueExpression()
    {
    }

    public KeyValueExpression(Expression? key, Expression? value) => (Key, Value) = (key, value);

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        bool succeeds = TryEvaluate(context, out object? key, out object? value, errors);
        result = succeeds ? new DictionaryEntry(key!, value) : null;
        return succeeds;
    }

    /// <summary>The key is what a gettable gives now, or nobody would find the entry. The value isn't evaluated when the key fails.</summary>
    internal bool TryEvaluate(IScriptInspectable? context, out object? key, out object? value, List<string>? errors)
    {
        value = null;
        if (!TryEvaluate(Key, "Key", context, out key, errors)) return false;
        key = key.UnwrapGettable();
        return TryEvaluate(Value, "Value", context, out value, errors);
    }
}
