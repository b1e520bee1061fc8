using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A kind of script numbers. Scripts call it to convert a value, and read its limits.</summary>
public sealed class NumberKind<T>(params (string Key, T Value)[] limits) : IScriptInvokable, IScriptInspectable where T : struct
{
    public bool EvaluateArgs => true;

    public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        T number = default;
        bool converts = args.Length > 0 && ScriptConvert.TryConvert(args[0], out number);
        result = converts ? Boxed.Of(number) : null;
        return converts;
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        int index = Array.FindIndex(limits, limit => limit.Key == key?.ToString());
        result = index < 0 ? null : limits[index].Value;
        return index >= 0;
    }
}
