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

    public KeyValueExpression(Expression? key_, Expression? value_) => (Key, Value) = (key_, value_);

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context_, out object? result_, List<string>? errors_)
    {
        bool succeeds = TryEvaluate(context_, out object? key, out object? value, errors_);
        result_ = succeeds ? new DictionaryEntry(key!, value) : null;
        return succeeds;
    }

    /// <summary>The value isn't evaluated when the key fails.</summary>
    internal bool TryEvaluate(IScriptInspectable? context_, out object? key_, out object? value_, List<string>? errors_)
    {
        value_ = null;
        return TryEvaluate(Key, "Key", context_, out key_, errors_) && TryEvaluate(Value, "Value", context_, out value_, errors_);
    }
}
