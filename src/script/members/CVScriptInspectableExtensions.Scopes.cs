using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <remarks>Child scopes: new ones in front of a scope, in which some names have values of their own.</remarks>
public static partial class CVScriptInspectableExtensions
{
    public static Context With(this IScriptInspectable? scope_, string name_, object? value_) => Context.Create(scope_).Set(name_, value_);

    public static Context With(this IScriptInspectable? scope_, params ReadOnlySpan<(string Name, object? Value)> values_)
    {
        Context context = Context.Create(scope_);
        foreach ((string name, object? value) in values_) context.Set(name, value);
        return context;
    }

    /// <summary>The scope itself when there are no values.</summary>
    public static IScriptInspectable? With(this IScriptInspectable? scope_, IReadOnlyDictionary<string, object?>? values_)
    {
        if (values_ is not { Count: > 0 }) return scope_;
        Context context = Context.Create(scope_);
        foreach ((string name, object? value) in values_) context.Set(name, value);
        return context;
    }

    /// <summary>Gives all these names the same value. The scope itself when there are none.</summary>
    public static IScriptInspectable? With(this IScriptInspectable? scope_, IEnumerable<string?>? names_, object? value_) =>
        names_ is null || !names_.Any() ? scope_ : Context.Create(scope_).Set(names_, value_);
}
