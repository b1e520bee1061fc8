using System.Collections.Generic;

namespace CV.Core;

/// <summary>What scripts call as "import": layers its arguments under a dictionary, one after another.</summary>
public class ScriptDictionaryImport(IScriptDictionary? source) : IScriptInvokable
{
    public readonly IScriptDictionary? Source = source;

    public bool EvaluateArgs => true;

    public bool TryInvoke(out object? result, List<string>? errors, object?[]? args)
    {
        result = null;
        if (args is null or [] || Source is not { } current) return false;
        foreach (object? import in args)
        {
            if (!current.TryImport(import, out IScriptDictionary? next)) return false;
            current = next;
        }
        result = current;
        return true;
    }
}
