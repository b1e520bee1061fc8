using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <remarks>Child scopes: new ones in front of a scope, in which some names have values of their own.</remarks>
public static partial class CVScriptInspectableExtensions
{
    public static Context With(this IScriptInspectable? scope, string name, object? value) => Context.Create(scope).Set(name, value);

    public static Context With(this IScriptInspectable? scope, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        Context context = Context.Create(scope);
        foreach ((string name, object? value) in values) context.Set(name, value);
        return context;
    }

    /// <summary>The scope itself when there are no values.</summary>
    public static IScriptInspectable? With(this IScriptInspectable? scope, IReadOnlyDictionary<string, object?>? values)
    {
        if (values is not { Count: > 0 }) return scope;
        Context context = Context.Create(scope);
        foreach ((string name, object? value) in values) context.Set(name, value);
        return context;
    }

    /// <summary>Gives all these names the same value. The scope itself when there are none.</summary>
    public static IScriptInspectable? With(this IScriptInspectable? scope, IEnumerable<string?>? names, object? value) =>
        names is null || !names.Any() ? scope : Context.Create(scope).Set(names, value);
}
