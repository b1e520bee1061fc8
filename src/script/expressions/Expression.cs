using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A node of a stored expression tree. Nodes never change once they are read, so a tree can be evaluated any number of times and in any
/// scopes. What goes wrong in a script makes an evaluation fail with messages; a node that puts them into context inserts its line before
/// those that its children added.
/// </summary>
public abstract class Expression : StoredObject, IEvaluatable
{
    private string? _source;

    public static readonly StoredMembers<Expression> Stored = new() { { "Source", expression => ref expression._source } };

    /// <summary>The text that the author wrote. Messages show it.</summary>
    public string? Source => _source;

    /// <summary>Raises the messages of an evaluation that fails, one a line.</summary>
    public virtual object? Evaluate(IScriptInspectable? context_)
    {
        var errors = new List<string>();
        return TryEvaluate(context_, out object? result, errors)
            ? result
            : throw new InvalidOperationException($"Unable to evaluate expression: \"{this}\"\n{errors.Join("\n")}");
    }

    public abstract bool TryEvaluate(IScriptInspectable? context_, out object? result_, List<string>? errors_ = null);

    public override string ToString() => Source ?? GetType().FullName!;
}
