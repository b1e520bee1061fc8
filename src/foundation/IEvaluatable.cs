using System.Collections.Generic;

namespace CV.Core;

/// <summary>Something that gives a value in a scope.</summary>
public interface IEvaluatable
{
    object? Evaluate(IScriptInspectable? context);

    /// <summary>False without raising, and with messages in the errors, where a list is given.</summary>
    bool TryEvaluate(IScriptInspectable? context, out object? result, List<string>? errors = null);
}
