using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Makes small tables of named values.</summary>
public static class NamedValues
{
    /// <summary>Of equal names the last stays.</summary>
    public static Dictionary<string, object?> Create(params ReadOnlySpan<(string Name, object? Value)> pairs)
    {
        var values = new Dictionary<string, object?>(pairs.Length);
        foreach ((string name, object? value) in pairs) values[name] = value;
        return values;
    }

    /// <summary>Takes alternating names and values, and gathers the values of equal names in a list. Null when there are none.</summary>
    public static Dictionary<string, object?>? Create(params object?[]? parameters) =>
        parameters is null or [] ? null : new Dictionary<string, object?>(parameters.Length / 2).AddFromObjectArray(parameters);

    /// <inheritdoc cref="Create(object?[])"/>
    public static Dictionary<string, object?>? ToNamedValues(this object?[]? parameters) => Create(parameters);

    /// <inheritdoc cref="Create(ReadOnlySpan{ValueTuple{string, object}})"/>
    public static Dictionary<string, object?>? ToNamedValues(this (string Name, object? Value)[]? parameters) =>
        parameters is null ? null : Create(parameters.AsSpan());
}
