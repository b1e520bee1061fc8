using System.Collections.Generic;
using CV.Core;
using Lyrra.Workshop;
using Xunit;

namespace Lyrra.Tests.Script;

/// <summary>Tables of scripts with what they give, as scripts print it. Of a failure, the last message stands behind "! ".</summary>
internal static class Scripts
{
    public static void Give(IScriptInspectable scope, params (Term Script, string Result)[] rows)
    {
        foreach ((Term script, string result) in rows) Assert.Equal($"{script} gives {result}", $"{script} gives {Outcome(script, scope)}");
    }

    /// <summary>For calls on a term that was written where it is used.</summary>
    public static Expression AsExpression(this Term term) => term;

    public static string Outcome(Expression script, IScriptInspectable scope)
    {
        var errors = new List<string>();
        return script.TryEvaluate(scope, out object? value, errors)
            ? ScriptFunctions.Print(value)
            : "! " + errors[^1].Trim().Replace('\n', ' ');
    }
}
