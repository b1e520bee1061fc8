using System.Collections.Generic;
using CV.Core;

namespace Lyrra.Tests.Script;

/// <summary>Reads and calls members as scripts do. What comes out is printed, and messages are put in a line.</summary>
internal static class Members
{
    private static readonly Context _scope = Context.Create(ScriptFunctions.Context);

    /// <summary>The value of <c>it[key]</c>.</summary>
    public static string Read(object? it, object? key) => Outcome(Nodes.Member(Nodes.Name("it"), key!), it);

    /// <summary>The value of <c>it.name(args)</c>.</summary>
    public static string Call(object? it, string name, params object?[] args) =>
        Outcome(Nodes.Call(Nodes.Member(Nodes.Name("it"), name), args), it);

    /// <summary>The value of an expression about <c>it</c>.</summary>
    public static string Outcome(Expression expression, object? it)
    {
        var errors = new List<string>();
        return expression.TryEvaluateAs(_scope.With("it", it), out object? result, errors)
            ? ScriptFunctions.Print(result)
            : errors[^1].TrimEnd('\n');
    }
}
