using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Lyrra.Workshop;

namespace Lyrra.Tests.Script;

/// <summary>Reads and calls members as scripts do. What comes out is printed, and messages are put in a line.</summary>
internal static class Members
{
    private static readonly Context _scope = Context.Create(ScriptFunctions.Context);
    private static readonly Term _it = Terms.Name("it");

    /// <summary>The value of <c>it[key]</c>.</summary>
    public static string Read(object? it, object? key) => Outcome(_it[Terms.Value(key)], it);

    /// <summary>The value of <c>it.name(args)</c>. Arguments are terms or plain values.</summary>
    public static string Call(object? it, string name, params object?[] args) =>
        Outcome(_it[name].Call(args.Select(arg => (Term)Nodes.Of(arg)).ToArray()), it);

    /// <summary>The value of an expression about <c>it</c>.</summary>
    public static string Outcome(Expression expression, object? it)
    {
        var errors = new List<string>();
        return expression.TryEvaluateAs(_scope.With("it", it), out object? result, errors)
            ? ScriptFunctions.Print(result)
            : errors[^1].TrimEnd('\n');
    }
}
