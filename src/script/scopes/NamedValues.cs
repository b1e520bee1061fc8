using System.Collections.Generic;

namespace CV.Core;

/// <summary>Makes small tables of named values.</summary>
public static class NamedValues
{
    /// <summary>Takes alternating names and values. Null when there are none.</summary>
    public static Dictionary<string, object?>? Create(params object?[]? params_) =>
        params_ is null or [] ? null : new Dictionary<string, object?>(params_.Length / 2).AddFromObjectArray(params_);
}
