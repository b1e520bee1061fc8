using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Tells which step of a script failed, and in which scope; the error inside tells why. Steps within steps give errors within errors. Raise
/// it when the block that caught the inner error has ended: the stack of that error is freed only then, and content may nest deep.
/// </summary>
public class ExecutableException(IExecutable? executable, IScriptInspectable? context, Exception error)
    : InvalidOperationException(Describe(executable, context), error.ForNesting())
{
    private static string Describe(IExecutable? executable, IScriptInspectable? context) =>
        $"Failed to Execute: {(executable as IDebugDesc)?.DebugDesc() ?? executable?.ToString()}" +
        $" Context: {context.ScriptGetOrDefault("context_name", "???")}";
}

internal static class NestedErrors
{
    private const int MaxDepth = 100;

    /// <summary>
    /// The error as the inner one of a further level. At most a hundred levels are kept, the innermost ones and the outermost: more is
    /// never read, and the text of thousands would itself need too much stack.
    /// </summary>
    public static Exception ForNesting(this Exception error)
    {
        int depth = 1;
        for (Exception? inner = error.InnerException; inner is not null; inner = inner.InnerException) depth++;
        return depth < MaxDepth ? error : error.InnerException!;
    }
}
