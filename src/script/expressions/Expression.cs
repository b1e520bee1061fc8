using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// A node of a stored expression tree. Nodes never change once they are read, so a tree can be evaluated any number of times and in any
/// scopes. What goes wrong in a script makes an evaluation fail with messages. A node that puts them into context inserts its line before
/// those that its children added.
/// </summary>
public abstract class Expression : StoredObject, IEvaluatable
{
    public static readonly StoredMembers<Expression> Stored = new() { { "Source", node => ref node._source } };

    private string? _source;

    /// <summary>The text that the author wrote. Messages show it.</summary>
    public string? Source => _source;

    /// <summary>Raises the messages of an evaluation that fails, one a line.</summary>
    public virtual object? Evaluate(IScriptInspectable? context)
    {
        List<string> errors = MessageText.TakeList();
        try
        {
            return TryEvaluate(context, out object? result, errors)
                ? result
                : throw new InvalidOperationException($"Unable to evaluate expression: \"{this}\"\n{errors.JoinMessages()}");
        }
        finally
        {
            MessageText.GiveBack(errors);
        }
    }

    public virtual bool TryEvaluate(IScriptInspectable? context, out object? result, List<string>? errors = null)
    {
        // Trees can be nested in each other to any depth, and functions can call themselves.
        if (RuntimeHelpers.TryEnsureSufficientExecutionStack())
        {
            try
            {
                return TryEvaluateNode(context, out result, errors);
            }
            catch (Exception error) when (error.NoteExpression(this))
            {
                throw; // The note is all: the filter never catches.
            }
        }
        errors?.Add("Expressions are nested too deeply");
        result = null;
        return false;
    }

    public override string ToString() => Source ?? GetType().FullName!;

    /// <summary>The node's own work. On failure its result is null.</summary>
    protected abstract bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors);

    /// <summary>Evaluates a child that the node can't do without.</summary>
    protected bool TryEvaluate(
        Expression? child, string member, IScriptInspectable? context, out object? result, List<string>? errors)
    {
        if (child is not null) return child.TryEvaluate(context, out result, errors);
        errors?.Add($"{this} has no {member}");
        result = null;
        return false;
    }
}
