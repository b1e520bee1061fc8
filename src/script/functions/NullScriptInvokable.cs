using System.Collections.Generic;

namespace CV.Core;

/// <summary>Fails at every call, without a message.</summary>
public sealed class NullScriptInvokable : IScriptInvokable
{
    public static readonly NullScriptInvokable Instance = new();

    private NullScriptInvokable()
    {
    }

    public bool EvaluateArgs => false;

    public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        result = null;
        return false;
    }
}
