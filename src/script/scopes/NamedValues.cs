using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Makes small tables of named values.</summary>
public static class NamedValues
{
    /// <summary>Of equal names the last stays.</summary>
    public static Dictionary<string, object?> Create(params ReadOnlySpan<(string Name, object? Value)> pairs_)
    {
        var values = new Dictionary<string, object?>(pairs_.Length);
        foreach ((string name, object? value) in pairs_) values[name] = value;
        return values;
    }

    /// <summary>Takes alternating names and values, and gathers the values of equal names in a list. Null when there are none.</summary>
    public static Dictionary<string, object?>? Create(params object?[]? params_) =>
        params_ is null or [] ? null : new Dictionary<string, object?>(params_.Length / 2).AddFromObjectArray(params_);

    /// <inheritdoc cref="Create(object?[])"/>
    public static Dictionary<string, object?>? ToNamedValues(this object?[]? params_) => Create(params_);

    /// <inheritdoc cref="Create(ReadOnlySpan{ValueTuple{string, object}})"/>
    public static Dictionary<string, object?>? ToNamedValues(this (string Name, object? Value)[]? params_) =>
        params_ is null ? null : Create(params_.AsSpan());
}
